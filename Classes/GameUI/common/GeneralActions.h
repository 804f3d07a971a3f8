#pragma once

#include "ModelManager/FeatureIds.h"
#include "ModelManager/generals/GeneralChoices.h"

#include <string>

// What the rows in lists of generals have in common with the screen of a general's details. `general` is the general's
// id.
namespace GeneralActions {

bool isOffered(FeatureId feature); // if false, hide the feature's button
bool isOpen(FeatureId feature); // if false, also shows a tip that says at which level it opens

// Says whether the general fights or assists in the saved formation; empty if neither.
std::string dutyText(int general);
std::string practiceText(int level); // for example "+3"; empty if the level is less than 1

int soulsOwned(int general);
// Returns how many souls it takes to summon the general. If the player has the general already, returns how many the
// next practice level takes, or 0 if there's no next level.
int soulsNeeded(int general);
void summon(int general); // shows a tip instead if there are too few souls
bool mayPractise(int general); // if false, also shows a tip that says why

// Stores the general in the GeneralManager for the next screen. Souls are stored as an index into a list that the
// server can change at any time. So call this right before that screen opens.
void choose(int general, generalDetailType type, eGeneralDetailFrom from = kDetailFromList,
    generalDetailTab tab = kDetailAttributes);

}
