#pragma once

#include "engine/base/geometry.h"

#include <vector>

enum BATTLE_ACTION_ID : int {
    kNoBattleAction = 0,
    kCardShowAction = 5, // the player's cards drop onto their bases
    kTitleShowAction = 6, // shows the first enemy close up, then the title, then the HUD
    kSneakAttackAction = 7,
    kBlackScreenAction = 8,
    kChainAttackAction = 9,
    kJointAttackAction = 10,
};

// What happens to a card that is hit.
struct BattleScriptHurt {
    enum Direction { kDown, kUp, kDownRight, kDownLeft, kUpRight, kUpLeft };

    int cardIndex = 0;
    int actorSlot = -1; // slot of the actor that cries out; -1: none
    float delay = 0;
    Direction direction = kDown; // the direction in which the card is knocked
    int damage = 0;
    // Health after the hit, in percent. If this is 0, the health bar loses a fifth of its current length.
    int hpPercent = 0;

    void setAttackDirection(engine::Point fromAttacker);
};

// One clash in a joint attack of both sides.
struct BattleScriptJoint {
    std::vector<int> attackers;
    std::vector<int> victims;
    int firstRate = 0; // value of the upper side's gauge after the clash
    int secondRate = 0;
};

// What a section asks the scene to show. Cards are given by their index in the scene; -1 is none.
//
//     m_script = scene->addScript({ .actionId = kCardShowAction, .attackIndices = ownCards });
struct BattleScript {
    BATTLE_ACTION_ID actionId = kNoBattleAction;
    float delay = 0;
    std::vector<int> attackIndices = {};
    std::vector<BattleScriptHurt> hurtScripts = {};
    std::vector<BattleScriptJoint> joints = {};

    int getFirstAttackIndex() const { return attackIndices.empty() ? -1 : attackIndices.front(); }
    int getFirstHurtIndex() const { return hurtScripts.empty() ? -1 : hurtScripts.front().cardIndex; }
};

// Identifies a script in the scene's queue.
using ScriptTicket = unsigned;
inline constexpr ScriptTicket kNoScript = 0;
