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
// For a price that is written in the scene file and not set by code.
void showFixedPrice(ZQCCBNode& file, const std::string& label);

// Formats a text that contains prices: textWith(kTextGoldPrice, { priceText(offer.price) }).
std::string textWith(STR_CONST text, std::initializer_list<DisplayText> values);

void markShort(ZQCCBNode& file, const std::string& label, bool isShort); // accepts a Label or a BitmapLabel
void show(ZQCCBNode& file, const std::string& label, int64_t owned, int64_t needed); // for example "12/30"

// For showApart, which shows two numbers on either side of a slash: the owned amount on the left, the needed one on the
// right. Both labels are in `group`, which is moved to keep them centred.
struct Labels {
    std::string needed, owned;
    std::string group = {};
};
void showApart(ZQCCBNode& file, const Labels& labels, int64_t owned, int64_t needed);

}
