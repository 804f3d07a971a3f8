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

int percent(int64_t part, int64_t whole); // 0 to 100, rounded down; 0 of a whole that is nothing
void show(ZQCCBNode& file, const std::string& bar, const std::string& label, int64_t exp, int64_t needed); // "30/120"

// For the bar to run, in percent. Over a level-up it fills in half the time, tells, and begins anew.
//
//     bar.runAction(ExpBar::roll({ 90, 20, true }, 0.5f, Callback(this, &GeneralItem::onLevelUp)));
struct Gain {
    int from, to;
    bool levelUp = false;
};
engine::Action* roll(Gain gain, float seconds, const engine::Callback<void()>& onLevelUp = {});

}
