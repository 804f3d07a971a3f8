#pragma once

#include "engine/base/object.h"

// Notified when a layer of a particle effect has ended.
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

    // During a skip these two functions are called repeatedly. `DoSkip` is also called for sections that were never
    // played.
    virtual void DoEnd() { DoClearParticles(); } // called when the section stops being the current one
    virtual void DoSkip() { } // called when the battle is over; cancels everything that is pending

    // Called once if the viewer is on the record's second side; mirrors slots and swaps the sides.
    virtual void HandleForPVP() { }
    virtual void DoClearParticles() { }
    void HandleParticleFinish(engine::Node*) override { }

    // Shared by all sections of a battle.
    static void Init(); // called when the playback begins
    static inline bool isFirstAttack = true; // true until the first attack has ended
    static inline int ownBattleMapId = 0, eneBattleMapId = 0; // ids of the formation maps in the current wave

protected:
    bool m_finished = false;
};
