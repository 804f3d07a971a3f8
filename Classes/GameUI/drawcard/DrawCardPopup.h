#pragma once

#include "GameUI/common/CCBCommonView.h"
#include "ModelManager/cards/DrawCardManager.h"

// Asks whether to draw one card or ten. The draw can be a premium one or belong to the divine generals' event.
class DrawCardPopup : public CCBCommonView {
public:
    bool init() override;
    void refresh() override;

private:
    DRAW_CARD_TYPE m_kind = kDrawGodGold;
};
