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

    FightRewards& operator+=(const FightRewards& more); // adds up the counts of equal drops
};

// Returns the rewards that the stage table lists under the id `award`, without gold, energy and spirit. Throws if the
// id is unknown.
FightRewards fightRewardsOf(World& world, int award, bool firstTime);

// Gives the player the rewards. Writes the rewards, the new levels and the experience bars of the player and the
// generals into `result`. After a defeat, call this function with empty rewards, because the client shows the bars.
void payOut(Player& player, const FightRewards& rewards, CProto::BattleOutcome& result);

}
