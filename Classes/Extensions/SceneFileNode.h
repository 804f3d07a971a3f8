#pragma once

#include "engine/base/log.h"
#include "engine/node/node.h"
#include "engine/scene/scene_reader.h"
#include "Extensions/Handlers.h"

#include <initializer_list>
#include <map>
#include <string>
#include <typeindex>
#include <typeinfo>
#include <utility>
#include <vector>

// What all nodes made from a scene file share: members by name, and handlers for the buttons among them. A member that
// the file lacks, or of another kind, is a flaw, and disables only what uses it.
class SceneFileNode : public engine::Node, public engine::MemberAssigner {
public:
    const std::string& getFilePath() const { return m_path; }

    engine::Node* FindNodeByName(const std::string& name) const { return member(name); }
    template <class T = engine::Node>
    T* member(const std::string& name) const // null after a flaw
    {
        auto* found = engine::as<T>(findQuietly(name));
        if (!found)
            reportMember(name, typeid(T));
        return found;
    }
    // Does something with a member of that kind; false when there is none. Its flaws name the file and the member.
    template <class T, class F>
    bool with(const std::string& name, F what) const
    {
        auto* found = member<T>(name);
        engine::FlawScope scope(m_path, name);
        if (found)
            what(*found);
        return found != nullptr;
    }

    // The member, or what stands in for it: unseen, but on stage with this file and for as long as a member would be.
    // So whoever puts something there may keep a pointer to it, and what waits for its end doesn't wait for ever.
    template <class T = engine::Node>
    T& memberOrStandIn(const std::string& name)
    {
        if (auto* found = member<T>(name))
            return *found;
        auto& standIn = m_standIns[{ name, typeid(T) }];
        if (!standIn)
            backstage().addChild(standIn = engine::make<T>());
        return static_cast<T&>(*standIn);
    }

    // For members that only some files have. One of another kind is a flaw all the same.
    bool hasMember(const std::string& name) const { return findQuietly(name); }
    template <class T = engine::Node>
    T* optionalMember(const std::string& name) const
    {
        return hasMember(name) ? member<T>(name) : nullptr;
    }

    // The handlers hang on the members while this node is on stage. They lapse with their target, and each takes
    // the place of what was bound to its member and event before.
    void bind(engine::Object* target, std::initializer_list<Handler> handlers);

    void onEnter() override;
    void onExit() override;
    bool onAssignCCBMemberVariable(engine::Object* target, const std::string& name, engine::Node* node) override;

protected:
    engine::Node* readSceneFile(const std::string& path); // its root, which isn't added yet; null: not readable

private:
    engine::Node* findQuietly(const std::string& name) const;
    void reportMember(const std::string& name, const std::type_info& wanted) const;
    engine::Node& backstage();

    struct Bound {
        engine::WeakRef<engine::Control> control;
        Handler::Press press;
        int events;
    };

    std::string m_path;
    std::map<std::string, engine::Ref<engine::Node>, std::less<>> m_members;
    std::map<std::pair<std::string, std::type_index>, engine::Ref<engine::Node>> m_standIns; // for missing ones
    engine::Ref<engine::Node> m_backstage; // where they are
    std::vector<Bound> m_bound;
};
