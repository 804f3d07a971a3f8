#pragma once

#include "engine/base/callback.h"

#include <cstdint>
#include <string>

namespace engine {
class Action;
}
class ZQCCBNode;

// Experience on a ZQProgressView. The style "bar" makes one in its track.
namespace ExpBar {

int percent(int64_t part, int64_t whole); // 0 to 100, rounded down; 0 if `whole` is 0
void show(ZQCCBNode& file, const std::string& bar, const std::string& label, int64_t exp, int64_t needed); // "30/120"

// An action for the bar, in percent. On a level-up the bar fills in half the time, calls `onLevelUp`, and starts again
// from 0.
//
//     bar.runAction(ExpBar::roll({ 90, 20, true }, 0.5f, Callback(this, &GeneralItem::onLevelUp)));
struct Gain {
    int from, to;
    bool levelUp = false;
};
engine::Action* roll(Gain gain, float seconds, const engine::Callback<void()>& onLevelUp = {});

}
