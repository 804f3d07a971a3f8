#pragma once

#include "Battle/render/BattleScript.h"

class BattleScene;

// Shows that a card is hit: it's knocked aside and flashes red, the damage pops up, and the health bar shrinks.
namespace BattleActionHurt {
float play(BattleScene& scene, const BattleScriptHurt& hurt); // returns how many seconds the card is knocked aside
// Shows all hits whose cards exist. Each card is knocked away from `source`, a position among the cards.
void playAll(BattleScene& scene, std::vector<BattleScriptHurt> hurts, engine::Point source, float delay);
}
