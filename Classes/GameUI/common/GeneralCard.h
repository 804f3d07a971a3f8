#pragma once

#include <string>

class ZQCCBNode;

// A general's card: the figure in the frame of its class, with its element and its pedestal. It's 304 x 440, and stands
// with its middle on its holder; a screen with less room scales that. "btn_element" is a button over the element, and
// "elementBling" a holder there.
//
//     GeneralCard::show(*scene(), "generalModelNode", id);
namespace GeneralCard {

inline constexpr int kNobody = -1; // a silhouette in the plainest frame

ZQCCBNode* create(int generalId); // null: the table lacks the general, or its class has no frame
ZQCCBNode* show(ZQCCBNode& file, const std::string& holder, int generalId); // in place of what the holder held

}
