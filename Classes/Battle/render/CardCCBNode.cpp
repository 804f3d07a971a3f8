/*
 * Plays a scene file after a delay, then reports the end or removes itself. init() reads the file
 * immediately, so a missing one fails there, but playCCB() attaches the content later and starts
 * its timeline, whose completion leads to callBack().
 */
#include "Battle/render/CardCCBNode.h"

#include "engine/scene/particles.h"
#include "engine/scene/timelines.h"

using namespace engine;

bool CardCCBNode::init(const std::string& file, float delay)
{
    m_ccbNode = readSceneFile(file);
    if (!m_ccbNode)
        return false;
    scheduleOnce(&CardCCBNode::playCCB, delay);
    return true;
}

void CardCCBNode::attach()
{
    // playTimeLine() may have attached the content before the delay is over, and a node can have
    // only one parent.
    if (!m_ccbNode->getParent())
        addChild(m_ccbNode);
}

void CardCCBNode::playCCB(float)
{
    m_played = true;
    attach();
    if (auto* timelines = Timelines::of(m_ccbNode)) {
        timelines->setCompleted(Callback(this, &CardCCBNode::callBack));
        timelines->run("Default Timeline");
    }
}

void CardCCBNode::playTimeLine(const std::string& name)
{
    attach();
    if (auto* timelines = Timelines::of(m_ccbNode))
        timelines->run(name);
}

void CardCCBNode::callBack(Node*, const std::string&)
{
    unscheduleAll();
    // Calls a copy, because the callback may remove this node and so destroy m_finished while it
    // runs.
    if (auto finished = m_finished)
        finished(this);
    else
        freeMe();
}

void CardCCBNode::freeMe()
{
    m_ccbNode->removeFromParent();
    removeFromParent();
}

bool CardCCBNode::onAssignCCBMemberVariable(Object* target, const std::string& name, Node* node)
{
    if (target == this && (name == "particle01" || name == "particle02")) {
        if (auto* particles = as<Particles>(node))
            particles->setPositionType(Particles::Relative);
        // Both names count as handled even if the node holds no particles.
        return true;
    }
    return SceneFileNode::onAssignCCBMemberVariable(target, name, node);
}
