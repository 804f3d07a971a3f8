#include "Extensions/SceneFileNode.h"

#include "engine/base/type_name.h"
#include "Extensions/ZQLoader.h"

using namespace engine;

Node* SceneFileNode::readSceneFile(const std::string& path)
{
    m_path = path;
    return ZQLoader::loadFromCCBReader(path, this, this);
}

Node* SceneFileNode::findQuietly(const std::string& name) const
{
    auto found = m_members.find(name);
    return found == m_members.end() ? nullptr : found->second.get();
}

void SceneFileNode::reportMember(const std::string& name, const std::type_info& wanted) const
{
    if (auto* other = findQuietly(name))
        flaw("%s: member \"%s\" is a %s, not a %s", m_path, name, typeName(typeid(*other)), typeName(wanted));
    else
        flaw("%s has no member \"%s\"", m_path, name);
}

Node& SceneFileNode::backstage()
{
    if (!m_backstage) {
        m_backstage = Node::create();
        m_backstage->setVisible(false);
        addChild(m_backstage);
    }
    return *m_backstage;
}

bool SceneFileNode::onAssignCCBMemberVariable(Object*, const std::string& name, Node* node)
{
    if (!name.empty())
        m_members[name] = node;
    return false;
}

void SceneFileNode::bind(Object* target, std::initializer_list<Handler> handlers)
{
    for (auto& handler : handlers)
        with<Control>(handler.member, [&](Control& control) {
            for (auto& old : m_bound)
                if (old.control == &control) {
                    control.removeTarget(old.press, old.events & handler.events);
                    old.events &= ~handler.events;
                }
            std::erase_if(m_bound, [](auto& old) { return old.events == 0; });
            m_bound.push_back({ &control, handler.action.on(target), handler.events });
            if (isRunning())
                control.addTarget(m_bound.back().press, handler.events);
        });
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
