#pragma once

#include "ModelManager/FeatureHooks.h"

// What the league's home needs from the prayer hall and from the trial. Both assign their functions here when the game
// starts, in the function that features.def names.
struct LeagueHooks {
    Hook<void(int godType)> chooseGod; // called before the prayer hall opens
    Hook<void()> askForTrial; // the reply opens its screen
};

LeagueHooks& leagueHooks();
