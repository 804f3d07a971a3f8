#pragma once

#include "ModelManager/pets/PetDetail.h"

class ZQCCBNode;

// How the screens about pets draw one. A card is any scene file with some of the members named in PetCard.cpp; what it
// lacks is left out, and a null card is left alone.
namespace PetCard {

constexpr const char* kStateSheet = "publish/pet/pet_01.plist"; // a screen that shows a pet's state holds it

void setPetShowInfoByID(ZQCCBNode* card, int petId, PETDETAILVIEWTYPE viewType, petDetailType type);
// The pet that PetManager is looking at already.
void setPetShowInfoByCache(ZQCCBNode* card, PETDETAILVIEWTYPE viewType, petDetailType type);

// The bar of one of the player's pets, whose percentage it gives. It rolls from `start`, with `levelUp` once through
// its end; below 0 it's just set.
int setPetExpProgress(ZQCCBNode* card, int petId, int start, PETDETAILVIEWTYPE viewType, bool levelUp);

// The figure in the frame of its class; null for a class that has none.
ZQCCBNode* createPinzhiCard2CCB(const std::string& model, int petClass, int element);
void setIconElement(ZQCCBNode* card, int element); // this card must have an "icon_element"

}
