/*
 * Connects the engine's nodes with the transforms and emitters of the particle library. In each
 * update, a node first waits for its delay to pass, then copies its pose into its particle
 * transform, and then either reports its end or advances its emitter. Particle children are in the
 * node tree, in the transform tree and in m_particleChildren, through which play, stop and
 * isFinished reach them.
 */
#include "ParticleSystem/ZQParticleNode.h"

#include "engine/draw/gl.h"

#include <algorithm>

using namespace engine;
using namespace Q5NParticles;

bool ZQParticleNode::init()
{
    setAnchorPoint({ 0.5f, 0.5f });
    scheduleUpdate();
    return true;
}

ZQParticleNode::~ZQParticleNode()
{
    // Children can outlive this node if others hold references to them, so their transforms must
    // not keep pointing to it.
    for (auto& child : m_particleChildren)
        child->setParentTransform(nullptr);
}

void ZQParticleNode::setEmitter(std::unique_ptr<Q5NEmitter> emitter)
{
    m_emitter = std::move(emitter);
    if (m_emitter)
        m_emitter->getTransform().setParentTransform(this);
}

void ZQParticleNode::addParticleNode(ZQParticleNode* child)
{
    addChild(child);
    child->setParentTransform(this);
    m_particleChildren.push_back(child);
}

void ZQParticleNode::play(float delay)
{
    m_delay = delay;
    if (m_emitter)
        m_emitter->active();
    for (auto& child : m_particleChildren)
        child->play(delay);
}

void ZQParticleNode::stop()
{
    if (m_emitter)
        m_emitter->stop();
    for (auto& child : m_particleChildren)
        child->stop();
}

bool ZQParticleNode::isFinished() const
{
    // A node with neither an emitter nor particle children counts as finished.
    return !(m_emitter && m_emitter->isActive())
        && std::all_of(
            m_particleChildren.begin(), m_particleChildren.end(), [](auto& child) { return child->isFinished(); });
}

void ZQParticleNode::onExit()
{
    unscheduleUpdate();
    Node::onExit();
}

void ZQParticleNode::update(float dt)
{
    // With a delay of 0.5 and frames of 0.25 seconds, two updates only count down, and the third
    // moves the emitter.
    if (m_delay > 0) {
        m_delay -= dt;
        return;
    }
    updateQ5Transform();
    if (isFinished()) {
        stop();
        // This comes last because the callback may remove this node.
        m_finished(this);
    } else if (m_emitter)
        m_emitter->update(dt);
}

// The particle library counts rotations counter-clockwise, and so does this node. The rotations of its parents count
// clockwise, so they're subtracted.
void ZQParticleNode::updateQ5Transform()
{
    Q5Pose pose { { getPositionX(), getPositionY() }, { getScaleX(), getScaleY() }, getRotation() };
    // With a parent transform, the local pose is enough. Otherwise the scales and rotations of the
    // engine's parents are collected here: a rotation of 90 below a parent with 30 gives 60, and a
    // scale of 2 below 0.5 gives 1.
    if (!getParentTransform()) {
        for (auto* above = getParent(); above; above = above->getParent()) {
            pose.scale = pose.scale * Q5Vector2 { above->getScaleX(), above->getScaleY() };
            pose.rotation -= above->getRotation();
        }
        auto origin = toWorldSpace({});
        pose.position = { origin.x, origin.y };
    }
    setLocal(pose);
}

// Particles have world positions, so the node's own transform isn't applied.
void ZQParticleNode::visit()
{
    if (!isVisible())
        return;
    drawChildren(true);
    draw();
    drawChildren(false);
}

void ZQParticleNode::draw()
{
    if (!m_emitter)
        return;
    gl::TransformScope world { {} };
    m_emitter->draw();
}
