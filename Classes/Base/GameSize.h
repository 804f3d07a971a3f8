#pragma once

#include "engine/base/geometry.h"

// Every screen is laid out for this size. A larger window shows a border around it, which belongs to no screen.
inline constexpr engine::Size kGameSize { 640, 960 };
inline constexpr engine::Point kGameMiddle { kGameSize.width / 2, kGameSize.height / 2 };
