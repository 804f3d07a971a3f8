#pragma once

#include "network/protocol/BattleResultMessages.h"

#include <vector>

namespace standin {

class Player;
class World;

// The rewards of a fight in any game mode.
//
//     auto battle = fight(world, sideOf(player), sideOfStage(world, id), { .type = eBattleType::tower, .stage = id });
//     payOut(player, battle.won() ? fightRewardsOf(world, row.award_id(), firstTime) : FightRewards {}, battle.result);
//     battle.tell(client);
struct FightRewards {
    int exp = 0, generalExp = 0, silver = 0; // each general of the formation gets the whole `generalExp`
    std::vector<CProto::DropItem> drops = {};

    FightRewards& operator+=(const FightRewards& more); // merges equal drops
};

// Returns the rewards for an award's id in the stage table, without gold, energy and spirit. Throws if the id is
// unknown.
FightRewards fightRewardsOf(World& world, int award, bool firstTime);

// Gives the player the rewards. Writes them into the result, with the new levels and experience bars of the player and
// the generals. Call it with empty rewards after a defeat, because the result needs the bars then, too.
void payOut(Player& player, const FightRewards& rewards, CProto::BattleOutcome& result);

}
