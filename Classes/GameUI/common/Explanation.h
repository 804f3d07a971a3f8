#pragma once

#include "engine/base/geometry.h"

#include <functional>
#include <string>

// A bubble that explains something for as long as a finger is on it. Its middle is at a place of the top view.
//
//     bind({ { "hint", explanation(kTextAttributesExplained, { 320, 384 }), kTouchDown },
//         { "hint", closeExplanation, kTouchUp } });
void explain(const std::string& text, engine::Point place); // in place of one that is open
std::function<void()> explanation(int textId, engine::Point place);
void closeExplanation();
