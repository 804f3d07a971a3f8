#pragma once

#include <string>

namespace engine {
class Node;
}
class ZQCCBNode;

// A general's card: the figure in the frame of its class, with its element and its pedestal. It's 304 x 440, and stands
// with its middle on its holder; a screen with less room scales the holder. "btn_element" is a button over the element,
// and "elementBling" a holder there.
//
//     GeneralCard::show(*scene(), "generalModelNode", id);
namespace GeneralCard {

inline constexpr int kNobody = -1; // a silhouette in the plainest frame

ZQCCBNode* create(int generalId); // null: the table lacks the general, or its class has no frame
ZQCCBNode* show(ZQCCBNode& file, const std::string& holder, int generalId); // replaces the holder's content
// For the screens of cultivation: its rating in the card's corner, and the pedestal that its practice has earned by
// now.
void showGrowth(ZQCCBNode& card, int generalId);

// The card of a general who has just been won, with its name, and with the souls that came of it if there are any. Its
// timeline "mov" brings it in; "node_particles" is where the souls fly to. Null as above.
ZQCCBNode* createWon(int generalId, int souls = 0);
// Four lights fly from the right to the node's origin, one after the other.
void flySouls(engine::Node& target, float distance, float delay);

// A general's head on a formation's map ("buzhen_touxiang.ccbi"), or an empty place.
void showHead(ZQCCBNode& head, int generalId);

}
