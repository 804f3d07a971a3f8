#pragma once

#include "ModelManager/FeatureAnswers.h"

// What the league's home asks of the places where its members pray and fight. They give their answers in the function
// that features.def names.
struct LeagueDeeds {
    Answer<void(int godType)> chooseGod; // before the prayer hall opens
    Answer<void()> askForTrial; // the reply opens its screen
};

LeagueDeeds& leagueDeeds();
