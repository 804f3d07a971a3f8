#pragma once

#include "ModelManager/FeatureHooks.h"

// Functions of the prayer hall and the trial that the league's home screen calls. Both features set them when the game
// starts, in their functions in features.def.
struct LeagueHooks {
    Hook<void(int godType)> chooseGod; // called before the prayer hall opens, with the god whose building was tapped
    Hook<void()> askForTrial; // sends a request; its reply opens the trial
};

LeagueHooks& leagueHooks();
