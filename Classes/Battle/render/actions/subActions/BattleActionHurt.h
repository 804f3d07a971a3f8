#pragma once

#include "Battle/render/BattleScript.h"

class BattleScene;

// Shows that a card is hit: it's knocked aside and flashes red, the damage pops up, and the health bar shrinks.
namespace BattleActionHurt {
float play(BattleScene& scene, const BattleScriptHurt& hurt); // returns how many seconds the knock lasts
// Shows all hits after `delay` seconds. The cards are knocked away from the point `source`. If there's no card for a
// hit, that hit is left out.
void playAll(BattleScene& scene, std::vector<BattleScriptHurt> hurts, engine::Point source, float delay);
}
