#pragma once

#include "engine/ui/table_view.h"

#include <functional>
#include <span>

// Four of the generals who live at a place, side by side. A general who is away is grey and can't be tapped.
class VisitPageCell : public engine::TableCell {
public:
    static constexpr int kSeats = 4;
    static constexpr engine::Size kSize { 550, 110 };

    // Shows the first four of `generals`. A tap on one of them calls `visit`.
    void setVisitInfos(std::span<const int> generals, const std::function<void(int general)>& visit);
};
