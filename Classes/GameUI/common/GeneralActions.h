#pragma once

#include "ModelManager/FeatureIds.h"
#include "ModelManager/generals/GeneralChoices.h"

#include <string>

// Texts and actions that the rows of the generals' lists share with a general's detail. `general` is an id.
namespace GeneralActions {

bool isOffered(FeatureId feature); // if not, its button is hidden
bool isOpen(FeatureId feature); // if not, a tip says when it will be

std::string dutyText(int general); // his part in the confirmed formation; empty: none
std::string practiceText(int level); // "+3"; empty below 1

int soulsOwned(int general);
int soulsNeeded(int general); // to summon him, or for his next step of practice; 0: there's none
void summon(int general); // or a tip says that souls are short
bool mayPractise(int general); // if not, a tip says why

// Stores him in the GeneralManager for the next screen. Souls are stored by their place in a list that pushes change,
// so call this right before that screen opens.
void choose(int general, generalDetailType type, eGeneralDetailFrom from = kDetailFromList,
    generalDetailTab tab = kDetailAttributes);

}
