#pragma once

#include "Battle/render/BattleScript.h"

class BattleScene;

// A card is hit: it's knocked aside and flashes red, the damage pops up on it, and its bar runs down.
namespace BattleActionHurt {
float play(BattleScene& scene, const BattleScriptHurt& hurt); // returns how long the knock lasts, in seconds
// Plays all hurts whose cards exist, and knocks each away from `source`, a position among the cards.
void playAll(BattleScene& scene, std::vector<BattleScriptHurt> hurts, engine::Point source, float delay);
}
