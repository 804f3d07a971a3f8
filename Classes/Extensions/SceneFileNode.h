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

// The base of all nodes that are loaded from a scene file. It finds the file's members by name and binds handlers to
// its buttons. A member that is missing or has the wrong type is reported as a flaw, and only the feature that needs it
// stops working.
class SceneFileNode : public engine::Node, public engine::MemberAssigner {
public:
    const std::string& getFilePath() const { return m_path; }

    engine::Node* FindNodeByName(const std::string& name) const { return member(name); }
    template <class T = engine::Node>
    T* member(const std::string& name) const // null if missing or of another type, which is reported as a flaw
    {
        auto* found = engine::as<T>(findQuietly(name));
        if (!found)
            reportMember(name, typeid(T));
        return found;
    }
    // Calls `what` with the member and returns true, or returns false if the member is missing or has another type.
    // Flaws that are reported during the call name the file and the member.
    template <class T, class F>
    bool with(const std::string& name, F what) const
    {
        auto* found = member<T>(name);
        engine::FlawScope scope(m_path, name);
        if (found)
            what(*found);
        return found != nullptr;
    }

    // Returns the member. If the member is missing, returns an invisible node that exists as long as this node. Callers
    // can add children to the invisible node as usual, and even the children's animations run to their end.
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

    // For members that only some files have. If the member exists but has the wrong type, that is still reported as a
    // flaw.
    bool hasMember(const std::string& name) const { return findQuietly(name); }
    template <class T = engine::Node>
    T* optionalMember(const std::string& name) const
    {
        return hasMember(name) ? member<T>(name) : nullptr;
    }

    // Binds handlers to members. The handlers are called only while this node is on stage and `target` exists. A new
    // handler replaces the earlier one for the same member and event.
    void bind(engine::Object* target, std::initializer_list<Handler> handlers);

    void onEnter() override;
    void onExit() override;
    bool onAssignCCBMemberVariable(engine::Object* target, const std::string& name, engine::Node* node) override;

protected:
    // Returns the file's root node, which isn't added to this node yet, or null if the file can't be read.
    engine::Node* readSceneFile(const std::string& path);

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
    // Invisible nodes that replace missing members.
    std::map<std::pair<std::string, std::type_index>, engine::Ref<engine::Node>> m_standIns;
    engine::Ref<engine::Node> m_backstage; // the invisible parent of m_standIns
    std::vector<Bound> m_bound;
};
