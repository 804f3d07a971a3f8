#include "Extensions/SceneFileNode.h"

#include "engine/base/log.h"

using namespace engine;

Node* SceneFileNode::FindNodeByName(const std::string& name) const
{
    auto found = m_members.find(name);
    return found == m_members.end() ? nullptr : found->second.get();
}

bool SceneFileNode::onAssignCCBMemberVariable(Object*, const std::string& name, Node* node)
{
    if (!name.empty())
        m_members[name] = node;
    return false;
}

void SceneFileNode::bind(Object* target, std::initializer_list<Handler> handlers)
{
    for (auto& handler : handlers) {
        bool found = with<Control>(handler.member, [&](Control& control) {
            m_bound.push_back({ &control, handler.on(target), handler.events });
            if (isRunning())
                control.addTarget(m_bound.back().press, handler.events);
        });
        if (!found)
            logOnce("The scene file has no button %s", handler.member);
    }
}

void SceneFileNode::onEnter()
{
    Node::onEnter();
    for (auto& bound : m_bound)
        if (bound.control)
            bound.control->addTarget(bound.press, bound.events);
}

void SceneFileNode::onExit()
{
    for (auto& bound : m_bound)
        if (bound.control)
            bound.control->removeTarget(bound.press, bound.events);
    Node::onExit();
}
