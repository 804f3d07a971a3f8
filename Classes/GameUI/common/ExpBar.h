#pragma once

#include "engine/base/callback.h"

#include <cstdint>
#include <string>

namespace engine {
class Action;
}
class ZQCCBNode;

// Shows experience on a ZQProgressView. In scene files, the style "bar" creates such a bar with its background.
namespace ExpBar {

int percent(int64_t part, int64_t whole); // from 0 to 100, rounded down; 0 if `whole` is 0
// The label reads like "30/120".
void show(ZQCCBNode& file, const std::string& bar, const std::string& label, int64_t exp, int64_t needed);

// The bar's percentages before and after the player gained experience.
struct Gain {
    int from, to;
    bool levelUp = false;
};
// Creates an action that moves the bar. For a new level, the bar fills up in the first half of the time. Then the
// action calls `onLevelUp`, and the bar starts again from 0.
//
//     bar.runAction(ExpBar::roll({ 90, 20, true }, 0.5f, Callback(this, &GeneralItem::onLevelUp)));
engine::Action* roll(Gain gain, float seconds, const engine::Callback<void()>& onLevelUp = {});

}
