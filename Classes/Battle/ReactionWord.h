#pragma once

#include "engine/base/geometry.h"

#include <string>

namespace engine {
class Sprite;
}

// Returns a word such as "Dodge". After the delay, the word swells, stays a moment, is squeezed flat and vanishes, all
// within a second. The caller positions the word and adds it to a parent. Null if no loaded sprite sheet has the frame.
engine::Sprite* makeReactionWord(const std::string& frame, float delay, float peakScale = 2);

// Returns the position nearest to `onField` where a text of this width is fully visible and below the HUD's bar.
engine::Point readablePlace(engine::Point onField, float width);
inline constexpr float kReactionWordWidth = 170;
inline constexpr float kSkillLabelWidth = 200;

// Like `readablePlace`, but for the name of a skill, which must also stay clear of the pets and buttons at the field's
// sides.
engine::Point titlePlace(engine::Point onField, float width);
