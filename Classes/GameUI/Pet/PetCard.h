#pragma once

#include "ModelManager/pets/PetDetail.h"

class ZQCCBNode;

// Shows a pet on a card. A card can be any scene file that has some of the nodes which PetCard.cpp fills in. All
// functions accept null.
namespace PetCard {

// The sprite sheet of the pets' states, such as resting or fighting. Screens that show a state must keep it loaded.
constexpr const char* kStateSheet = "publish/pet/pet_01.plist";

void setPetShowInfoByID(ZQCCBNode* card, int petId, PETDETAILVIEWTYPE viewType, petDetailType type);
// Like setPetShowInfoByID, for the pet whose details the PetManager already holds.
void setPetShowInfoByCache(ZQCCBNode* card, PETDETAILVIEWTYPE viewType, petDetailType type);

// Sets the experience bar of one of the player's pets and returns its percentage. The bar is animated from `start` to
// the new value. With `levelUp`, it first fills up, then starts again from empty. If `start` is negative, there's no
// animation.
int setPetExpProgress(ZQCCBNode* card, int petId, int start, PETDETAILVIEWTYPE viewType, bool levelUp);

// The pet's picture in a frame for its class. Returns null if there's no frame for the class.
ZQCCBNode* createPinzhiCard2CCB(const std::string& model, int petClass, int element);
void setIconElement(ZQCCBNode* card, int element); // the card needs a member "icon_element"

}
