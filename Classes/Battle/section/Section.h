#pragma once

#include "engine/base/object.h"

// Notified of each layer of a particle effect that has played to its end.
class MParticleFinishHandler : public engine::Delegate {
public:
    virtual void HandleParticleFinish(engine::Node* layer) = 0;
};

// One step of a battle: a wave enters, a turn starts, a blow is struck. The movie plays them one after the other.
//
// A section starts all that it shows in `Prepare`, as actions and delayed calls, and only checks in `Update` whether
// that's over. A replay prepares the same section again, so it must not change what it took from the record.
class Section : public MParticleFinishHandler {
public:
    Section() = default;
    Section(const Section&) = delete;
    Section& operator=(const Section&) = delete;

    virtual void Prepare() { m_finished = false; } // called when the section becomes the current one
    virtual bool Update() { return IsFinished(); } // called at once, then on each logic tick, until it returns true
    virtual bool IsFinished() const { return m_finished; }

    // While a skip is under way these two are called repeatedly, and `DoSkip` also for sections that never played.
    virtual void DoEnd() { DoClearParticles(); } // called when the section stops being the current one
    virtual void DoSkip() { } // the battle is over: cancels everything that is pending

    virtual void HandleForPVP() { } // called once for a viewer on the record's second side: mirrors slots, swaps sides
    virtual void DoClearParticles() { }
    void HandleParticleFinish(engine::Node*) override { }

    // What the sections of one battle share
    static void Init(); // called when the playback begins
    static inline bool isFirstAttack = true; // true until an attack has ended
    static inline int ownBattleMapId = 0, eneBattleMapId = 0; // the formations of the current wave

protected:
    bool m_finished = false;
};
