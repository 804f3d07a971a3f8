#pragma once

#include "ModelManager/pets/PetDetail.h"

class ZQCCBNode;

// How screens draw a pet. A card is any scene file with some of the members named in PetCard.cpp; what it lacks is left
// out, and a null card is left alone.
namespace PetCard {

// A screen that shows a pet's state must hold this sheet.
constexpr const char* kStateSheet = "publish/pet/pet_01.plist";

void setPetShowInfoByID(ZQCCBNode* card, int petId, PETDETAILVIEWTYPE viewType, petDetailType type);
// The same for the pet whose details PetManager holds already.
void setPetShowInfoByCache(ZQCCBNode* card, PETDETAILVIEWTYPE viewType, petDetailType type);

// Sets the experience bar of one of the player's pets, and returns its percentage. The bar rolls from `start`, with
// `levelUp` once past its end. If `start` is below 0, the bar doesn't roll.
int setPetExpProgress(ZQCCBNode* card, int petId, int start, PETDETAILVIEWTYPE viewType, bool levelUp);

// The figure in the frame of its class; null for a class that has none.
ZQCCBNode* createPinzhiCard2CCB(const std::string& model, int petClass, int element);
void setIconElement(ZQCCBNode* card, int element); // this card must have an "icon_element"

}
