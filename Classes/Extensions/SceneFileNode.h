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

// The base of all nodes made from a scene file: finds members by name, and binds handlers to the buttons among them. A
// member that is missing or has the wrong type is a flaw, and disables only what uses it.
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
    // Calls `what` with the member if it has that type, else returns false. Flaws reported by `what` name the file and
    // the member.
    template <class T, class F>
    bool with(const std::string& name, F what) const
    {
        auto* found = member<T>(name);
        engine::FlawScope scope(m_path, name);
        if (found)
            what(*found);
        return found != nullptr;
    }

    // The member, or an invisible stand-in that is on stage and lives as long as the member would. So callers may keep
    // pointers to what they add to it, and animations there come to their end.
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

    // For members that only some files have. One of the wrong type is still a flaw.
    bool hasMember(const std::string& name) const { return findQuietly(name); }
    template <class T = engine::Node>
    T* optionalMember(const std::string& name) const
    {
        return hasMember(name) ? member<T>(name) : nullptr;
    }

    // Binds handlers to members. They are active while this node is on stage and their target exists. Each replaces the
    // earlier handler of its member and event.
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
    std::map<std::pair<std::string, std::type_index>, engine::Ref<engine::Node>> m_standIns; // for missing members
    engine::Ref<engine::Node> m_backstage; // the stand-ins' parent
    std::vector<Bound> m_bound;
};
