#pragma once

#include "ModelManager/cards/DrawCardManager.h"

#include <optional>

class Screen;
class ZQCCBNode;

// The present price of a kind of draw, and the number of draws until a legendary card is guaranteed.
struct DrawTerms {
    static DrawTerms of(DRAW_CARD_TYPE kind);

    int price = 300, priceOfTen = 0; // in gold
    bool isFree = false; // the next single draw is free
    std::optional<int> counter = {}; // draws until the guaranteed card

    // Shows "node_one" if the next draw is the guaranteed one, otherwise "node_more" with the number in "label_times".
    // Without a counter, both are hidden.
    void showCounter(ZQCCBNode& file) const;
};

int drawTickets(); // the number of tickets in the player's bag
void drawTen(DRAW_CARD_TYPE kind); // does nothing for kinds that have no tenfold draw
// Makes the popup refresh itself after each draw. If the reply to a draw was lost, the popup closes.
void followDraws(Screen& popup);
