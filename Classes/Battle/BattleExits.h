#pragma once

#include <cstdint>
#include <functional>

namespace CProto {
enum class eBattleType : uint16_t;
}

// How the player gets from a battle back to the feature that started it. `leave` is set for every type. A feature adds
// what its manager must do, in the function that features.def names:
//
//     battleExit(eBattleType::arena).tell = [](bool won) { PinjianManager::Instance()->battleComplete(won); };
struct BattleExit {
    std::function<void()> leave = {}; // changes the screens
    std::function<void(bool won)> tell = {}; // called after `leave`: what the feature's manager must do
    std::function<void()> again = {}; // called after `leave`: requests the same fight; if empty, the player must
};

BattleExit& battleExit(CProto::eBattleType type); // a type without its own entry leads to the campaign's map
void addBattleExits();
