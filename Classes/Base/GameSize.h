#pragma once

#include "engine/base/geometry.h"

// Every screen is laid out for this size. In a larger window, a border fills the space around the screen.
inline constexpr engine::Size kGameSize { 640, 960 };
inline constexpr engine::Point kGameMiddle { kGameSize.width / 2, kGameSize.height / 2 };
