#pragma once

#include "GameUI/common/CCBCommonView.h"
#include "ModelManager/cards/DrawCardManager.h"

// One draw or ten? Of the premium ones, or of those at the event of the divine generals, whichever kind was set.
class DrawCardPopup : public CCBCommonView {
public:
    bool init() override;
    void refresh() override;

private:
    DRAW_CARD_TYPE m_kind = kDrawGodGold;
};
