#pragma once

#include "Extensions/ButtonFile.h"
#include "Extensions/ListSpec.h"
#include "Extensions/ZQCCBNode.h"
#include "network/commands/DataReceiveHandler.h"

#include <map>
#include <source_location>
#include <vector>

enum ServerCommand : unsigned; // network/protocol/ServerCommand.h

// What screens, rows and bars have in common: one scene file, what its buttons do, and the replies that it listens to.
// Screen.h has an example.
//
// Nothing here returns null. Whatever a file lacks is a flaw, and an invisible node stands in for it.
class SceneOwnerBase : public MDataReceiveHandler {
public:
    ZQCCBNode* scene() const { return m_scene; } // its setters take the names of members

    // A member of the scene file, for what the setters can't do. Don't store it: call this again.
    template <class T = engine::Node>
    T& node(const std::string& name) const
    {
        return m_scene->memberOrStandIn<T>(name);
    }

    // Sets what buttons do while this is on stage. Binding a button's event again replaces the old action.
    void bind(std::initializer_list<Handler> handlers) { m_scene->bind(&m_self, handlers); }
    void bind(const std::string& button, const Handler::OnPress& action, int events = engine::kTouchUpInside)
    {
        bind({ { button, action, events } });
    }
    // Sets how many characters can be typed into an edit box, and what happens when the typing ends. The action may
    // take the text.
    void bindInput(const std::string& box, int longest, const UiAction<const std::string&>& typed);

    // Shows another scene file, centred on a holder's origin. A holder has one at a time: placing the same file again
    // keeps it as it is, another file replaces it.
    ZQCCBNode& place(const std::string& holder, const std::string& file, std::initializer_list<Handler> handlers = {});
    ZQCCBNode& placeButton(const std::string& holder, const ButtonFile& file, const DisplayText& caption,
        const Handler::OnPress& action, ButtonLook look = ButtonLook::Jade);

    // Lists and pagers: ListSpec.h.
    template <class Cell>
    void showList(const std::string& table, const ListSpec<Cell>& list)
    {
        ::showList(m_scene->member<engine::TableView>(table), list);
    }
    void reloadList(const std::string& table); // keeps its position, its movement and a press
    void reloadListFromStart(const std::string& table);

    // Listens to replies and pushes by their commands, while this is on stage. The action may take the command.
    // `listenDebounced` acts once, a frame later, however many messages came together. When the same line of code runs
    // again, as in a row's `fill`, the new action replaces the old one.
    using Line = std::source_location;
    void listen(
        std::initializer_list<ServerCommand> commands, const UiAction<unsigned>& action, Line line = Line::current());
    void listenDebounced(
        std::initializer_list<ServerCommand> commands, const UiAction<>& action, Line line = Line::current());
    int HandelDataReceive(unsigned command) override;

    static void tip(const DisplayText& text); // in the middle of the screen, for three seconds

    engine::Node& asOwner() const { return m_self; } // the node that actions belong to

protected:
    explicit SceneOwnerBase(engine::Node& self);
    bool addScene(const std::string& path);
    void startListening();
    void stopListening();

private:
    struct Interest {
        std::vector<ServerCommand> commands;
        engine::Callback<void(unsigned)> heard;
        Line line;
    };

    engine::Node& m_self;
    engine::Ref<ZQCCBNode> m_scene;
    std::map<std::string, engine::Ref<ZQCCBNode>> m_placed; // by holder
    std::vector<Interest> m_interests;
};

// A node of class T that shows one scene file.
template <class T>
class SceneOwner : public T, public SceneOwnerBase {
public:
    SceneOwner()
        : SceneOwnerBase(static_cast<T&>(*this))
    {
    }

    // Every `init` begins with this: it calls that of T and loads the file, with its lower-left corner on this node's.
    bool loadScene(const std::string& path) { return T::init() && addScene(path); }

    void onEnter() override
    {
        T::onEnter();
        startListening();
    }
    void onExit() override
    {
        stopListening();
        T::onExit();
    }
};

// A row of a list, or a page. A simple one is just this class with the `file` of its ListSpec; others derive from it
// and load their file in an `init()` of their own.
class SceneCell : public SceneOwner<engine::TableCell> {
public:
    using TableCell::init;
    bool init(const std::string& file) { return loadScene(file); }
};
