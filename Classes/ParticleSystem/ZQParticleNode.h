#pragma once

#include "engine/base/callback.h"
#include "engine/node/node.h"
#include "ParticleSystem/particles/Q5NEmitter.h"

// Part of an effect on the stage: an emitter, and nodes that follow this one. `ZQParticleSystem` makes them from files.
//
//     auto* effect = ZQParticleSystem::Instance()->Load("particles/heal.ptx");
//     effect->setFinishedCallback(Callback(this, &Fight::onHealed));
//     card->addChild(effect);
//     effect->play(0.5f);
//
// An effect that has left the stage stands still for good. Nothing in the game uses getEmitter.
class ZQParticleNode : public engine::Node, public Q5NParticles::Q5NTransform {
public:
    using Finished = engine::Callback<void(engine::Node*)>;

    static ZQParticleNode* create() { return engine::make<ZQParticleNode>(); }
    ~ZQParticleNode() override;

    void setEmitter(std::unique_ptr<Q5NParticles::Q5NEmitter> emitter);
    Q5NParticles::Q5NEmitter* getEmitter() const { return m_emitter.get(); }
    void addParticleNode(ZQParticleNode* child);

    // These reach all particle nodes below, too.
    void play(float delay); // seconds
    void stop();
    bool isFinished() const;
    // Called in each frame from the end of the effect on, with this node: it's expected to take it off the stage.
    void setFinishedCallback(const Finished& callback) { m_finished = callback; }

    std::string fileName; // free for whoever plays the effect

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
