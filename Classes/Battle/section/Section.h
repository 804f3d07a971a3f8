#pragma once

#include "engine/base/object.h"

// Notified when a layer of a particle effect has ended.
class MParticleFinishHandler : public engine::Delegate {
public:
    virtual void HandleParticleFinish(engine::Node* layer) = 0;
};

// One step of a battle: a wave enters, a turn starts, a blow is struck. The movie plays them one after the other.
//
// In `Prepare`, a section starts everything that it shows, as actions and delayed calls. `Update` only checks whether
// all of this has ended. A replay calls `Prepare` again, so a section must never change the values that it took from
// the record.
class Section : public MParticleFinishHandler {
public:
    Section() = default;
    Section(const Section&) = delete;
    Section& operator=(const Section&) = delete;

    virtual void Prepare() { m_finished = false; } // called when the section becomes the current one
    virtual bool Update() { return IsFinished(); } // called on each logic tick until it returns true
    virtual bool IsFinished() const { return m_finished; }

    // While a battle is skipped, these two functions are called again on each logic tick. `DoSkip` is also called for
    // sections that were never played.
    virtual void DoEnd() { DoClearParticles(); } // called when the section stops being the current one
    virtual void DoSkip() { } // called when the battle ends or is skipped; must cancel all that is pending

    // Called once if the player who watches the battle is on the record's second side. Must mirror the slots and swap
    // the two sides.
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
