/*
 * Plays a sound from a timer of a temporary child node.
 */
#include "Extensions/ZQSoundNode.h"

#include "Base/AudioManager.h"

void ZQSoundNode::PlaySoundDelay(engine::Node* parent, const std::string& name, float delay)
{
    auto* node = create();
    node->PlaySound(name, delay);
    parent->addChild(node);
}

void ZQSoundNode::PlaySound(const std::string& name, float delay)
{
    m_name = name;
    scheduleOnce(&ZQSoundNode::DoPlaySound, delay);
}

void ZQSoundNode::DoPlaySound(float)
{
    AudioManager::Instance()->PlayEffect(m_name);
    // This comes last, because the parent may hold the last reference to this node.
    removeFromParent();
}
