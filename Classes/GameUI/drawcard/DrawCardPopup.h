#pragma once

#include "GameUI/common/CCBCommonView.h"

// One draw or ten? Of the premium ones, or of those at the event of the divine generals, whichever kind was set.
class DrawCardPopup : public CCBCommonView {
public:
    bool init() override;
};
