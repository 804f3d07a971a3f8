#pragma once

#include "ModelManager/cards/DrawCardManager.h"

#include <optional>

class Screen;
class ZQCCBNode;

// What a kind of draw costs just now, and how far it is from a sure legend.
struct DrawTerms {
    static DrawTerms of(DRAW_CARD_TYPE kind);

    int price = 300, priceOfTen = 0; // in gold
    bool isFree = false; // the next single one
    std::optional<int> counter = {}; // draws before the sure one

    // "node_one" when the next draw is the sure one, else "node_more" with "label_times"; neither without a counter.
    void showCounter(ZQCCBNode& file) const;
};

int drawTickets(); // in the player's bag
void drawTen(DRAW_CARD_TYPE kind); // nothing for kinds that are only drawn singly
// For popups from which cards are drawn: they show what a draw has left, and whoever has drawn from one comes back to
// the store, though he saw no cards.
void followDraws(Screen& popup);
