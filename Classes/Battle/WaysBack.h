#pragma once

#include <cstdint>
#include <functional>

namespace CProto {
enum class eBattleType : uint16_t;
}

// How the player gets from a battle back to the feature that started it. The screens of all types are filled in; a
// feature adds what its manager must do, in the function that features.def names:
//
//     wayBack(eBattleType::arena).tell = [](bool won) { PinjianManager::Instance()->battleComplete(won); };
struct WayBack {
    std::function<void()> leave = {}; // changes the screens
    std::function<void(bool won)> tell = {}; // after that
    std::function<void()> again = {}; // after `leave`, asks for the same fight; none: the player does
};

WayBack& wayBack(CProto::eBattleType type); // a type without one of its own leads to the campaign's map
void addWaysBack();
