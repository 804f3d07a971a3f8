#pragma once

#include "network/protocol/BattleResultMessages.h"

#include <vector>

namespace standin {

class Player;
class World;

// What a fight brings, in any mode.
//
//     auto battle = fight(world, sideOf(player), sideOfStage(world, id), { .type = eBattleType::tower, .stage = id });
//     payOut(player, battle.won() ? fightRewardsOf(world, row.award_id(), firstTime) : FightRewards {}, battle.result);
//     battle.tell(client);
struct FightRewards {
    int exp = 0, generalExp = 0, silver = 0; // each general of the formation gets the whole `generalExp`
    std::vector<CProto::DropItem> drops = {};

    FightRewards& operator+=(const FightRewards& more); // merges equal drops
};

// The rewards of an award, by its id in the stage table, without gold, energy and spirit. Throws for an unknown id.
FightRewards fightRewardsOf(World& world, int award, bool firstTime);

// Gives the player the rewards, and writes them into the result, with everybody's level and experience bar. Results
// need those after a defeat, too: then the rewards are empty.
void payOut(Player& player, const FightRewards& rewards, CProto::BattleOutcome& result);

}
