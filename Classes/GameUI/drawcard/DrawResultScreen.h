#pragma once

#include "GameUI/common/CCBCommonView.h"

inline constexpr int kEpicClass = 4, kLegendClass = 5;

int classOfDrawn(int generalId); // from 1 to 5; 0 if there's no card to show
int bestClassDrawn(); // the best class in the last draw, whether of one card or ten

// The base of the screens that show drawn cards. Their content depends on the kind of draw.
class DrawResultScreen : public CCBCommonView {
public:
    void refresh() override;

protected:
    void celebrate(); // chooses the headline, the sparks and the sound by the class of the best card
    // For a second, the buttons that draw more cards don't react. Many players tap to skip the announcement or to see
    // the cards sooner, and mustn't pay by that. Ten cards call this again as each of them is turned over.
    void holdMoreDraws();
    void offerSharing();
    // Shows two buttons: one draws another card, the other draws ten more. The arguments are the names of the labels
    // for the two prices.
    void offerMoreDraws(const char* priceOfOne, const char* priceOfTen);

    static void leave(); // returns to the screen on which the player started the draw
};
