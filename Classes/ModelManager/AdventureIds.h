#pragma once

// The adventures that the adventure hub shows. The values are ids of the activity table.
enum AdventureId : int {
    kTowerAdventure = 0,
    kArenaAdventure = 1,
    kRobberyAdventure = 2,
    kEarthVeinsAdventure = 4,
    kTrialCaveAdventure = 5,
    kTreasureBowlAdventure = 28,
    kWanderingAdventure = 36,
    kWorldBossAdventure = 37,
};
