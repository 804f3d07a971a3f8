#pragma once

#include "GameUI/drawcard/DrawResultScreen.h"

// Shows the cards of a tenfold draw in full size, one on each page. Opens at the page of the card that was tapped.
class DrawCardDetailView : public DrawResultScreen {
public:
    bool init() override;
    void goBack() override; // to all ten cards
};
