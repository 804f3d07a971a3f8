#pragma once

#include "GameUI/common/CCBCommonView.h"
#include "ModelManager/cards/DrawCardManager.h"

// Asks whether to draw one card or ten. The draws are premium ones or those of the divine generals' event, as was set.
class DrawCardPopup : public CCBCommonView {
public:
    bool init() override;
    void refresh() override;

private:
    DRAW_CARD_TYPE m_kind = kDrawGodGold;
};
