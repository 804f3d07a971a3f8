#pragma once

#include "Framework/SceneOwner.h"

#include <functional>

struct ZQRewardItemInfo;

// The first four rewards for a day or a level, with a button to claim them.
class GiftEventCell : public engine::TableCell {
public:
    static constexpr engine::Size kSize { 604, 187 };

    void setEventInfo(const ZQRewardItemInfo& row, const std::function<void()>& claim);
};
