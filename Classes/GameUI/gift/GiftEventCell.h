#pragma once

#include "Framework/SceneOwner.h"

#include <functional>

struct ZQRewardItemInfo;

// The rewards of a day or a level, the first four of them, and the button that claims them.
class GiftEventCell : public engine::TableCell {
public:
    static constexpr engine::Size kSize { 604, 187 };

    void setEventInfo(const ZQRewardItemInfo& row, const std::function<void()>& claim);
};
