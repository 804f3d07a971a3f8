#pragma once

#include "engine/base/geometry.h"

#include <functional>
#include <string>

// A bubble that explains something for as long as a finger is down. `place` is its middle, in the top view.
//
//     bind({ { "hint", tooltip(kTextAttributesExplained, { 320, 384 }), kTouchDown },
//         { "hint", closeTooltip, kTouchUp } });
void showTooltip(const std::string& text, engine::Point place); // replaces an open one
std::function<void()> tooltip(int textId, engine::Point place);
void closeTooltip();
