#pragma once

#include <cstdint>
#include <functional>

namespace CProto {
enum class eBattleType : uint16_t;
}

// How the player gets from a battle back to the feature that started it. Every type of battle has a `leave`. If the
// feature's manager must be notified when the battle ends, the feature also sets `tell` while the game launches:
//
//     battleExit(eBattleType::arena).tell = [](bool won) { PinjianManager::Instance()->battleComplete(won); };
struct BattleExit {
    std::function<void()> leave = {}; // closes the battle's screens, and usually opens the feature's screen
    std::function<void(bool won)> tell = {}; // called after `leave`, to notify the feature's manager
    // Called after `leave`, to request the same fight once more. If `again` is empty, the player has to start the fight
    // from the screen that `leave` opens.
    std::function<void()> again = {};
};

BattleExit& battleExit(CProto::eBattleType type); // by default, its `leave` opens the campaign's map
void addBattleExits();
