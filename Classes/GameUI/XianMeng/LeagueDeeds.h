#pragma once

#include "ModelManager/FeatureAnswers.h"

// What the league's home needs from the prayer hall and from the trial. Both assign their functions here when the game
// starts, in the function that features.def names.
struct LeagueDeeds {
    Answer<void(int godType)> chooseGod; // called before the prayer hall opens
    Answer<void()> askForTrial; // the reply opens its screen
};

LeagueDeeds& leagueDeeds();
