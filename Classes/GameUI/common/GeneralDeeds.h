#pragma once

#include "ModelManager/FeatureIds.h"
#include "ModelManager/generals/GeneralChoices.h"

#include <string>

// What the rows of the generals' lists and a general's detail both tell and do. Generals go by their ids.
namespace GeneralDeeds {

bool isOffered(FeatureId feature); // else its button is hidden
bool isOpen(FeatureId feature); // else a tip tells when it will be

std::string dutyText(int general); // his part in the confirmed formation; empty: none
std::string practiceText(int level); // "+3"; empty below 1

int soulsOwned(int general);
int soulsNeeded(int general); // to summon him, or for his next step of practice; 0: there's none
void summon(int general); // or a tip tells that souls are short
bool mayPractise(int general); // else a tip tells why not

// Leaves him in the GeneralManager for the next screen. Souls go there by their place in a list that pushes change, so
// this is done right before that screen opens.
void choose(int general, generalDetailType type, eGeneralDetailFrom from = kDetailFromList,
    generalDetailTab tab = kDetailAttributes);

}
