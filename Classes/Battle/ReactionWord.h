#pragma once

#include "engine/base/geometry.h"

#include <string>

namespace engine {
class Sprite;
}

// A word such as "Dodge" that swells over a card, stays a moment, is squeezed flat and vanishes, one second after its
// delay. The caller places and adds it. Null when no sheet has the frame.
engine::Sprite* makeReactionWord(const std::string& frame, float delay, float peakScale = 2);

// The nearest place where a text of that width is fully visible, and below the HUD's bar.
engine::Point readablePlace(engine::Point onField, float width);
inline constexpr float kReactionWordWidth = 170;
inline constexpr float kSkillLabelWidth = 200;

// The same for a skill's name, which also keeps clear of the pets and buttons at the field's sides.
engine::Point titlePlace(engine::Point onField, float width);
