#pragma once

#include "engine/node/node.h"
#include "engine/scene/scene_reader.h"
#include "Extensions/Handlers.h"

#include <initializer_list>
#include <map>
#include <string>
#include <vector>

// What all nodes made from a scene file share: members by name, and handlers for the buttons among them. A member that
// the file lacks, or of another kind, disables only what uses it.
class SceneFileNode : public engine::Node, public engine::MemberAssigner {
public:
    engine::Node* FindNodeByName(const std::string& name) const; // null: none
    template <class T = engine::Node>
    T* member(const std::string& name) const
    {
        return engine::as<T>(FindNodeByName(name));
    }
    // Does something with a member of that kind; false when there is none.
    template <class T, class F>
    bool with(const std::string& name, F what) const
    {
        auto* found = member<T>(name);
        if (found)
            what(*found);
        return found != nullptr;
    }

    // The handlers hang on the members while this node is on stage. The target outlives this node or is its parent.
    void bind(engine::Object* target, std::initializer_list<Handler> handlers);

    void onEnter() override;
    void onExit() override;
    bool onAssignCCBMemberVariable(engine::Object* target, const std::string& name, engine::Node* node) override;

private:
    struct Bound {
        engine::WeakRef<engine::Control> control;
        Handler::Press press;
        int events;
    };

    std::map<std::string, engine::Ref<engine::Node>, std::less<>> m_members;
    std::vector<Bound> m_bound;
};
