#pragma once

#include <cstdint>
#include <functional>

namespace CProto {
enum class eBattleType : uint16_t;
}

// How the player gets from a battle back to the feature that started it. Every type of battle has a `leave`. A feature
// whose manager must know of the battle's end sets `tell`, in the function that features.def names:
//
//     battleExit(eBattleType::arena).tell = [](bool won) { PinjianManager::Instance()->battleComplete(won); };
struct BattleExit {
    std::function<void()> leave = {}; // changes the screens
    std::function<void(bool won)> tell = {}; // called after `leave`, to notify the feature's manager
    // Called after `leave`, to request the same fight once more. If `again` is empty, the player has to start the fight
    // from the screen that `leave` opens.
    std::function<void()> again = {};
};

BattleExit& battleExit(CProto::eBattleType type); // types without an entry of their own lead to the campaign's map
void addBattleExits();
