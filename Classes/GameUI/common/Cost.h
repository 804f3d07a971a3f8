#pragma once

#include <cstdint>
#include <string>

class ZQCCBNode;

// What something needs against what the player owns. A label is red while there's too little, and else has the colour
// of its scene file.
namespace Cost {

void markShort(ZQCCBNode& file, const std::string& label, bool isShort); // of either kind of label

void show(ZQCCBNode& file, const std::string& label, int64_t owned, int64_t needed); // "12/30"
void showPrice(ZQCCBNode& file, const std::string& label, int64_t owned, int64_t price); // the price alone

// Two labels on either side of a stroke, owned at the left. Their group moves so that the whole stays in the middle.
struct Labels {
    std::string needed, owned;
    std::string group = {};
};
void showApart(ZQCCBNode& file, const Labels& labels, int64_t owned, int64_t needed);

}
