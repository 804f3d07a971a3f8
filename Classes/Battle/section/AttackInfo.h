#pragma once

#include "Battle/BattleActor.h"

#include <string>

// How a skill is shown: its row of the table and, for some skills, the client's own corrections. Times are seconds. An
// empty name is none. Nothing in the game uses HasAttackerParticle, HasDefenderParticle or HasFullParticle.
struct AttackInfo {
    enum PlayType { kPlainBlow, kChanted, kSuper, kTitledBlow, kNothing };
    enum AttackType { kClose, kThrown, kInPlace, kBySide };

    void Init(int skillId); // a skill that the table lacks plays nothing

    bool HasAttackerParticle() const { return !m_emitName.empty(); }
    bool HasDefenderParticle() const { return !m_hurtName.empty(); }
    bool HasFullParticle() const { return !m_fullName.empty(); }
    bool HasSoundEffect() const { return !m_soundName.empty(); }
    bool HasHurtSoundEffect() const { return !m_hurtSoundName.empty(); }
    bool HasShake() const { return m_shakeTime > 0; }

    int m_skillId = 0;
    PlayType m_playType = kNothing;
    int m_attackType = kClose;

    std::string m_emitName; // a close blow's timeline, a dart's scene file, or the effect on a chanting attacker
    EMIT_TYPE m_emitType = kOneDart;
    std::string m_soundName;
    std::string m_throwName;
    float m_throwDuration = 0.1f; // as the table has it

    std::string m_hurtName; // the target's timeline or, after a chant, the effect on it
    std::string m_hurtSoundName;
    float m_hurtParticleDelay = 0;
    float m_hurtDelay = 0; // until the hit
    float m_hurtTime = 0;
    bool m_isMany = false; // the damage counts up in several numbers

    std::string m_fullName; // an effect on the field
    float m_fullDelay = 0;
    int m_fullPos = 0; // 0: the field's middle, 1: the caster's half, 2: the other half
    float m_shakeDelay = 0;
    float m_shakeTime = 0;
};
