#pragma once

#include "engine/base/callback.h"
#include "engine/node/node.h"
#include "ParticleSystem/particles/Q5NEmitter.h"

// A node of a particle effect: an emitter, and child nodes that move with it. `ZQParticleSystem` loads them from files.
//
//     auto* effect = ZQParticleSystem::Instance()->Load("particles/heal.ptx");
//     effect->setFinishedCallback(Callback(this, &Fight::onHealed));
//     card->addChild(effect);
//     effect->play(0.5f);
//
// An effect that was removed from the stage never runs again.
class ZQParticleNode : public engine::Node, public Q5NParticles::Q5NTransform {
public:
    using Finished = engine::Callback<void(engine::Node*)>;

    static ZQParticleNode* create() { return engine::make<ZQParticleNode>(); }
    ~ZQParticleNode() override;

    void setEmitter(std::unique_ptr<Q5NParticles::Q5NEmitter> emitter);
    Q5NParticles::Q5NEmitter* getEmitter() const { return m_emitter.get(); }
    void addParticleNode(ZQParticleNode* child);

    // These three functions also apply to all child nodes with particles.
    void play(float delay); // seconds
    void stop();
    bool isFinished() const;
    // When the effect has ended, the callback gets this node and should remove it. Until the node is removed, the
    // callback is called again in each frame.
    void setFinishedCallback(const Finished& callback) { m_finished = callback; }

    std::string fileName; // the effect file that contains this node; set by ParticleManager

    bool init() override;
    void onExit() override;
    void update(float dt) override;
    void visit() override;
    void draw() override;

private:
    void updateQ5Transform();

    std::unique_ptr<Q5NParticles::Q5NEmitter> m_emitter;
    std::vector<engine::Ref<ZQParticleNode>> m_particleChildren;
    Finished m_finished;
    float m_delay = 0;
};
