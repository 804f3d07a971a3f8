#pragma once

#include "Base/StringManager.h"

#include <initializer_list>

class ZQCCBNode;

// Shows what something costs and how much the player owns. Every price in the game is written by priceText or
// shortPriceText, so only these two decide how prices look. Labels are red while the player owns too little. Otherwise
// they have the colour from their scene file.
namespace Cost {

std::string priceText(int64_t price);
std::string shortPriceText(int price); // shortened like the amounts that the player owns, for example "120k"

void showPrice(ZQCCBNode& file, const std::string& label, int64_t price);
// The label is red if the player can't afford the price.
void showPrice(ZQCCBNode& file, const std::string& label, int64_t owned, int64_t price);
// For a label whose price is written in the scene file as a plain number. Gives it the same look as all other prices.
void showFixedPrice(ZQCCBNode& file, const std::string& label);

// Formats a text that contains prices: textWith(kTextGoldPrice, { priceText(offer.price) }).
std::string textWith(STR_CONST text, std::initializer_list<DisplayText> values);

void markShort(ZQCCBNode& file, const std::string& label, bool isShort); // accepts a Label or a BitmapLabel
void show(ZQCCBNode& file, const std::string& label, int64_t owned, int64_t needed); // for example "12/30"

// The labels for showApart: the owned amount to the left of a slash, the needed amount to the right. Both are in the
// node `group`, which is moved to keep them centred.
struct Labels {
    std::string needed, owned;
    std::string group = {};
};
void showApart(ZQCCBNode& file, const Labels& labels, int64_t owned, int64_t needed);

}
