#pragma once

#include <string>

namespace engine {
class Node;
}
class ZQCCBNode;

// A general's card. It shows the general in a frame for the general's class, with element and pedestal. The card has
// 304 x 440 points and is centred on its holder. A screen with less room scales the holder. The card's member
// "btn_element" is a button on the element, and "elementBling" is a holder at the same place.
//
//     GeneralCard::show(*scene(), "generalModelNode", id);
namespace GeneralCard {

inline constexpr int kNobody = -1; // the id for a card with a silhouette in the simplest frame

ZQCCBNode* create(int generalId); // null if the table lacks the general, or if the general's class has no frame
ZQCCBNode* show(ZQCCBNode& file, const std::string& holder, int generalId); // replaces the holder's content
// Adds the general's rating to the corner of the card, and updates the pedestal, which depends on the general's
// practice level.
void showGrowth(ZQCCBNode& card, int generalId);

// Creates the card of a general whom the player has just won, with the name and the number of souls, if there are any.
// The timeline "mov" moves the card onto the screen. The souls fly to the member "node_particles". Returns null in the
// same cases as `create`.
ZQCCBNode* createWon(int generalId, int souls = 0);
// Four lights fly from the right to the target's origin, one after the other.
void flySouls(engine::Node& target, float distance, float delay);

// Shows a general's portrait, or an empty place, in the scene file "buzhen_touxiang.ccbi" for formation maps.
void showHead(ZQCCBNode& head, int generalId);

}
