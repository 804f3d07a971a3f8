#pragma once

#include "engine/base/geometry.h"

#include <functional>
#include <string>

// Shows an explanation while the player holds a button. `place` is the centre of the text's bubble, in the coordinates
// of the top view.
//
//     bind({ { "hint", tooltip(kTextAttributesExplained, { 320, 384 }), kTouchDown },
//         { "hint", closeTooltip, kTouchUp } });
void showTooltip(const std::string& text, engine::Point place); // replaces a bubble that is already open
std::function<void()> tooltip(int textId, engine::Point place);
void closeTooltip();
