#pragma once

#include "Battle/BattleActor.h"

#include <string>

// How a battle shows a skill: the values of the skill table, some of which the client corrects. Times are in seconds.
// An empty name means that there is no such effect or sound.
struct AttackInfo {
    enum PlayType { kPlainBlow, kChanted, kSuper, kTitledBlow, kNothing };
    enum AttackType { kClose, kThrown, kInPlace, kBySide };

    void Init(int skillId); // if the table doesn't have the skill, nothing is shown

    bool HasAttackerParticle() const { return !m_emitName.empty(); }
    bool HasDefenderParticle() const { return !m_hurtName.empty(); }
    bool HasFullParticle() const { return !m_fullName.empty(); }
    bool HasSoundEffect() const { return !m_soundName.empty(); }
    bool HasHurtSoundEffect() const { return !m_hurtSoundName.empty(); }
    bool HasShake() const { return m_shakeTime > 0; }

    int m_skillId = 0;
    PlayType m_playType = kNothing;
    int m_attackType = kClose;

    // For a close attack, the attacker's timeline. For a thrown weapon, its scene file. For a chanted skill, the effect
    // that is shown on the attacker.
    std::string m_emitName;
    EMIT_TYPE m_emitType = kOneDart;
    std::string m_soundName;
    std::string m_throwName;
    float m_throwDuration = 0.1f; // unused; in milliseconds, unlike the other times

    std::string m_hurtName; // the target's timeline or, if the skill is chanted, the effect shown on the target
    std::string m_hurtSoundName;
    float m_hurtParticleDelay = 0;
    float m_hurtDelay = 0; // seconds until the hit
    float m_hurtTime = 0;
    bool m_isMany = false; // whether the damage is shown as several numbers that count up

    std::string m_fullName; // name of an effect on the whole field
    float m_fullDelay = 0;
    int m_fullPos = 0; // 0: the middle of the field, 1: the attacker's half, 2: the other half
    float m_shakeDelay = 0;
    float m_shakeTime = 0;
};
