#pragma once

#include "Extensions/ButtonFile.h"
#include "Extensions/ListSpec.h"
#include "Extensions/ZQCCBNode.h"
#include "network/commands/DataReceiveHandler.h"

#include <map>
#include <source_location>
#include <vector>

enum ServerCommand : unsigned; // defined in network/protocol/ServerCommand.h

// The common base of screens, rows and bars: a node that shows a scene file, handles its buttons and listens to the
// server's messages. Screen.h has an example.
//
// Nothing here returns null. If a member is missing in the file, a flaw is logged, and an invisible node takes the
// member's place.
class SceneOwnerBase : public MDataReceiveHandler {
public:
    ZQCCBNode* scene() const { return m_scene; } // the scene file's node; its setters take the names of members

    // Returns a member of the scene file, for changes that the setters of `scene()` don't offer. Don't store the
    // reference, but call this function again.
    template <class T = engine::Node>
    T& node(const std::string& name) const
    {
        return m_scene->memberOrStandIn<T>(name);
    }

    // Sets what buttons do while this node is on stage. If an event of a button already has an action, the new action
    // replaces the old one.
    void bind(std::initializer_list<Handler> handlers) { m_scene->bind(&m_self, handlers); }
    void bind(const std::string& button, const Handler::OnPress& action, int events = engine::kTouchUpInside)
    {
        bind({ { button, action, events } });
    }
    // Sets up an edit box: the text can have at most `longest` characters, and `typed` is called with the text when the
    // player has finished typing.
    void bindInput(const std::string& box, int longest, const UiAction<const std::string&>& typed);

    // Shows another scene file inside the holder, which is a member of this node's own file. A holder shows one file at
    // a time. If the holder already shows `file`, the existing node is kept.
    ZQCCBNode& place(const std::string& holder, const std::string& file, std::initializer_list<Handler> handlers = {});
    ZQCCBNode& placeButton(const std::string& holder, const ButtonFile& file, const DisplayText& caption,
        const Handler::OnPress& action, ButtonLook look = ButtonLook::Jade);

    // Lists and pagers, which ListSpec.h explains.
    template <class Cell>
    void showList(const std::string& table, const ListSpec<Cell>& list)
    {
        ::showList(m_scene->member<engine::TableView>(table), list);
    }
    void reloadList(const std::string& table); // keeps the scroll position, and pressed buttons stay pressed
    void reloadListFromStart(const std::string& table);

    // Calls an action when one of these messages arrives while this node is on stage. The action may take the command's
    // number. `listenDebounced` calls it only once for all messages of a frame, one frame later. If the same line of
    // code calls `listen` again, as in the `fill` of a list, the new action replaces the old one.
    using Line = std::source_location;
    void listen(
        std::initializer_list<ServerCommand> commands, const UiAction<unsigned>& action, Line line = Line::current());
    void listenDebounced(
        std::initializer_list<ServerCommand> commands, const UiAction<>& action, Line line = Line::current());
    int HandelDataReceive(unsigned command) override;

    static void tip(const DisplayText& text); // shows a text for three seconds in the middle of the screen

    engine::Node& asOwner() const { return m_self; } // this object as a node, which `UiAction::on` needs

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
    std::map<std::string, engine::Ref<ZQCCBNode>> m_placed; // the files that `place` has shown; the key is the holder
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

    // Every `init` must call this function first. It calls `T::init()`, and shows the scene file with its lower-left
    // corner at this node's lower-left corner.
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

// A row of a list, or a page of a pager. Simple rows use this class as it is, with the `file` of their ListSpec. Others
// derive from it and load the file in their own `init()`.
class SceneCell : public SceneOwner<engine::TableCell> {
public:
    using TableCell::init;
    bool init(const std::string& file) { return loadScene(file); }
};
