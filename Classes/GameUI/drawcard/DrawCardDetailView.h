#pragma once

#include "GameUI/drawcard/DrawResultScreen.h"

// The cards of a tenfold draw, one on each page. It opens at the card that was tapped.
class DrawCardDetailView : public DrawResultScreen {
public:
    bool init() override;
};
