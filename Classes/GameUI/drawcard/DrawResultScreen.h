#pragma once

#include "GameUI/common/CCBCommonView.h"

inline constexpr int kEpicClass = 4, kLegendClass = 5;

int classOfDrawn(int generalId); // 1 to 5; 0: there's no card to show
int bestClassDrawn(); // by the last draw, of one or of ten

// What the screens that show drawn cards have in common. All depend on the kind of the draw.
class DrawResultScreen : public CCBCommonView {
public:
    void refresh() override;

protected:
    void celebrate(); // the best card's headline, sound and shower of sparks
    void offerSharing();
    // After ten cards: buttons for one and for ten more. These labels show their prices.
    void offerMoreDraws(const char* priceOfOne, const char* priceOfTen);

    static void leave(); // to where the draw began
};
