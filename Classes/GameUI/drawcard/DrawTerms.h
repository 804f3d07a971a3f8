#pragma once

#include "ModelManager/cards/DrawCardManager.h"

#include <optional>

class Screen;
class ZQCCBNode;

// What a kind of draw costs at the moment, and how far it is from a guaranteed legend.
struct DrawTerms {
    static DrawTerms of(DRAW_CARD_TYPE kind);

    int price = 300, priceOfTen = 0; // in gold
    bool isFree = false; // whether the next single draw is free
    std::optional<int> counter = {}; // draws before the guaranteed one

    // "node_one" when the next draw is the guaranteed one, else "node_more" with "label_times"; neither without a
    // counter.
    void showCounter(ZQCCBNode& file) const;
};

int drawTickets(); // in the player's bag
void drawTen(DRAW_CARD_TYPE kind); // does nothing for kinds that are only drawn singly
// For popups from which cards are drawn: refreshes them after each draw, and closes them if the reply to a draw was
// lost.
void followDraws(Screen& popup);
