#pragma once

#include "GameUI/drawcard/DrawResultScreen.h"

// The cards of a draw of ten, one a page, beginning at the selected one.
class DrawCardDetailView : public DrawResultScreen {
public:
    bool init() override;
};
