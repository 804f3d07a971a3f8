#pragma once

#include "ModelManager/FeatureHooks.h"

// The league's home screen calls these functions when the player taps a god's shrine or the trial. addLeaguePrayer and
// addLeagueTrial set them when the game starts.
struct LeagueHooks {
    Hook<void(int godType)> chooseGod; // tells the prayer hall which god to show
    Hook<void()> askForTrial; // sends a request; its reply opens the trial
};

LeagueHooks& leagueHooks();
