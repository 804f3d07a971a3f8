/*
 * Starts a scene file's timeline under a parent and arranges for the node's removal at the end.
 * The node is removed before `then` runs, so `then` can already start whatever follows.
 */
#include "Battle/OneShot.h"

#include "Extensions/ZQCCBNode.h"

ZQCCBNode* playOnce(const OneShot& shot, const engine::Callback<void()>& then)
{
    auto* node = shot.parent ? ZQCCBNode::create(shot.file) : nullptr;
    if (!node || node->runAnimationByName(shot.timeline) < 0) {
        then();
        return nullptr;
    }
    node->setPosition(shot.position);
    node->setAnimationCompletedCallback([then](ZQCCBNode* played, const std::string&) {
        played->removeFromParent();
        then();
    });
    shot.parent->addChild(node, shot.z);
    return node;
}
