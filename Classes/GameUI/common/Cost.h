#pragma once

#include "Base/StringManager.h"

#include <initializer_list>

class ZQCCBNode;

// Shows what something costs, and what the player owns. Every price in the game passes through one of the first two
// functions, so rules for writing prices belong there. A label is red while the player owns too little; otherwise it
// has its scene file's colour.
namespace Cost {

std::string priceText(int64_t price);
std::string shortPriceText(int price); // written like the amounts that the player owns: "120k"

void showPrice(ZQCCBNode& file, const std::string& label, int64_t price);
void showPrice(ZQCCBNode& file, const std::string& label, int64_t owned, int64_t price); // red if unaffordable
void showFixedPrice(ZQCCBNode& file, const std::string& label); // a price that is only written in the scene file

// A text of the table that has prices among its values: textWith(kTextGoldPrice, { priceText(offer.price) }).
std::string textWith(STR_CONST text, std::initializer_list<DisplayText> values);

void markShort(ZQCCBNode& file, const std::string& label, bool isShort); // of either kind of label
void show(ZQCCBNode& file, const std::string& label, int64_t owned, int64_t needed); // "12/30"

// Two labels on either side of a stroke, owned at the left. Their group moves so that the whole stays in the middle.
struct Labels {
    std::string needed, owned;
    std::string group = {};
};
void showApart(ZQCCBNode& file, const Labels& labels, int64_t owned, int64_t needed);

}
