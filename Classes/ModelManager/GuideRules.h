#pragma once

#include "Framework/ViewIds.h"
#include "ModelManager/GuideManager.h"

#include <array>
#include <climits>

// Which step of which newbie guide belongs on which screen. For GuideManager.cpp alone.
namespace GuideRules {

constexpr int kNext = 0; // the step after the last one, or the one that the screen asks for
constexpr int kAllForced = kForcedGuides + 1;

// The road that all new players go: which step each screen shows.
struct ForcedStep {
    int guide;
    unsigned view;
    int step;
    int last = INT_MAX; // later ones aren't shown there
};
constexpr ForcedStep kForcedSteps[] = {
    { 1, kCampaignMapView, 1 },
    { 1, kStageView, 4 },
    { 2, kCampaignMapView, kNext },
    { 2, kStageView, 3 },
    { 3, kCampaignMapView, 1 },
    { 3, kStageView, 2 },
    { 4, kCampaignMapView, 1 },
    { 4, kStageView, 2 },
    { 5, kCampaignMapView, 1 },
    { 5, kFormationView, kNext },
    { 5, kChapterView, 4 },
    { 6, kCampaignMapView, 1 },
    { 6, kStageView, 2 },
    { 7, kCampaignMapView, 1 },
    { 7, kStageView, 2 },
    { 8, kCampaignMapView, 1 },
    { 8, kStageView, 2 },
    { 9, kLevelUpView, 1 },
    { 9, kHomeView, 2 },
    { 9, kGeneralsView, 3 },
    { 9, kPractiseView, kNext },
    { 10, kCampaignMapView, kNext, 2 },
    { 10, kStageView, 3 },
    { 11, kCampaignMapView, 1 },
    { 11, kStageView, 2 },
    { 12, kCampaignMapView, 1 },
    { 12, kStageView, 2 },
    { 13, kCampaignMapView, kNext },
    { 14, kCampaignMapView, 1 },
    { 14, kCardDrawView, kNext },
    { 15, kCardDrawResultView, 1 },
    { 15, kHomeView, 2 },
    { 15, kFormationView, kNext },
    { 15, kGeneralView, 4 },
    { 15, kGeneralsView, 5 },
    { 16, kChapterView, 1 },
    { 16, kCampaignMapView, 2 },
    { 16, kStageView, 3 },
};
// These go on to their end though the server counts them as done before.
constexpr int kOutlast[] = { 5, 9, 15 };

// Where a player finds the forced guide that is next. On other maps it doesn't speak. With a stage, the map opens at
// it.
struct Resume {
    int guide;
    unsigned view;
    int map = -1, stage = -1;
};
constexpr Resume kResume[] = { { 1, kCampaignMapView }, { 2, kCampaignMapView, 0, 1 }, { 3, kCampaignMapView, 0, 2 },
    { 4, kCampaignMapView, 0, 3 }, { 5, kCampaignMapView }, { 6, kCampaignMapView, 0, 4 },
    { 7, kCampaignMapView, 0, 5 }, { 8, kCampaignMapView, 0, 6 }, { 9, kHomeView }, { 10, kCampaignMapView, 0, 7 },
    { 11, kCampaignMapView, 0, 8 }, { 12, kCampaignMapView, 0, 9 }, { 13, kCampaignMapView, 0 },
    { 14, kCampaignMapView }, { 15, kHomeView }, { 16, kCampaignMapView, 1, 0 } };

// What each of the other guides explains. It can start once that feature is open.
struct Subject {
    int guide;
    int feature; // -1: none
    int sex = -1; // only for players of this one
    int level = 0;
};
constexpr Subject kSubjects[] = { { 18, 1 }, { 19, 22 }, { 20, 44, 0 }, { 21, 44, 1 }, { 22, 20 }, { 23, 45 },
    { 24, 14 }, { 25, 37 }, { 26, -1 }, { 28, 49 }, { 29, 30 }, { 30, 15 }, { 31, -1 }, { 32, -1 }, { 33, 19 },
    { 36, 32 }, { 37, 42 }, { 40, 29 }, { 41, 27 }, { 42, 31 }, { 43, 26 }, { 44, 34 }, { 45, 47 }, { 46, 46 },
    { 47, -1, -1, 10 }, { 50, 53 }, { 51, 55 } };

enum When {
    Fresh, // the player's new level has just opened the feature
    Open, // the guide may start
    Running,
    Called, // the server has asked for the guide
};
// Which step of which guide a screen shows after the forced ones. The last row that fits wins.
struct IndividualStep {
    int guide;
    When when;
    std::array<unsigned, 6> views; // filled up with 0
    int step;
    int until = INT_MAX; // only up to this current step
};
constexpr IndividualStep kIndividualSteps[] = {
    { 26, Open, { kTransmitView }, 1 },

    { 18, Fresh, { kLevelUpView }, 1 },
    { 18, Open, { kFormationView }, 2 },
    { 18, Running, { kFormationView, kFormationMapView }, kNext },
    { 18, Running, { kChapterView }, 8 },

    { 19, Fresh, { kLevelUpView }, 1 },
    { 19, Open, { kHomeView }, 2 },
    { 19, Running, { kHomeView }, 2, 2 },
    { 19, Running, { kGeneralsView, kGalleryView, kGallerySeriesView }, kNext },

    { 47, Fresh, { kLevelUpView }, 1 },
    { 47, Fresh, { kHomeView }, 2 },
    { 47, Running, { kHomeView }, 2 },
    { 47, Running, { kRewardsView }, kNext },

    { 22, Fresh, { kLevelUpView }, 1 },
    { 22, Open, { kBagView }, 2 },
    { 22, Running, { kBagView, kStrengthenView }, kNext },

    { 25, Fresh, { kLevelUpView }, 1 },
    { 25, Open, { kFormationView }, 2 },
    { 25, Running, { kFormationView, kFormationMapView }, kNext },

    { 24, Open, { kArtificeView }, kNext },
    { 23, Open, { kWardsView }, kNext },

    { 29, Open, { kSkillView }, 1 },
    { 29, Running, { kSkillView }, 2 },

    { 28, Fresh, { kLevelUpView }, 1 },
    { 28, Open, { kHomeView }, 2 },
    { 28, Running, { kHomeView, kFormationView, kAdventureView, kBattleResultView, kRobberyView, kFragmentView },
        kNext },

    { 32, Running, { kWorldMapView }, 6 },
    { 32, Running, { kAffectionPlaceView, kAffectionView }, kNext },
    { 32, Running, { kEngageView }, 3 },

    { 36, Fresh, { kLevelUpView }, 1 },
    { 36, Open, { kAdventureView }, 2 },
    { 36, Running, { kAdventureView, kTowerExchangeView }, kNext },

    { 30, Open, { kComposeView }, 1 },

    { 45, Fresh, { kLevelUpView }, 1 },
    { 45, Open, { kFormationView }, 2 },
    { 45, Running, { kFormationView }, 2 },
    { 45, Running, { kFormationMapView }, kNext },

    { 41, Open, { kTrainingView }, 1 },

    { 42, Fresh, { kLevelUpView }, 1 },
    { 42, Open, { kAdventureView }, 2 },
    { 42, Running, { kAdventureView }, kNext },

    { 44, Fresh, { kLevelUpView }, 1 },
    { 44, Open, { kHomeView }, 2 },
    { 44, Running, { kHomeView, kFormationView, kRewardsView }, kNext },

    { 21, Fresh, { kLevelUpView }, 1 },
    { 21, Open, { kHomeView }, 2 },
    { 21, Running, { kHomeView }, 2 },
    { 21, Running, { kWorldMapView, kAffectionPlaceView, kAffectionView, kGiftView, kAdmireView }, kNext },
    { 20, Fresh, { kLevelUpView }, 1 },
    { 20, Open, { kHomeView }, 2 },
    { 20, Running, { kHomeView }, 2 },
    { 20, Running, { kWorldMapView, kAffectionPlaceView, kAffectionView, kGiftView, kAdmireView }, kNext },

    { 37, Fresh, { kLevelUpView }, 1 },
    { 37, Open, { kMysticShopView }, 2 },
    { 37, Running, { kMysticShopView }, kNext },

    { 46, Fresh, { kLevelUpView }, 1 },
    { 46, Open, { kAdventureView }, 2 },
    { 46, Running, { kAdventureView }, kNext },

    { 43, Fresh, { kLevelUpView }, 1 },
    { 43, Open, { kHomeView }, 2 },
    { 43, Running, { kHomeView, kGeneralsView, kGeneralView, kFateView }, kNext },

    { 33, Open, { kRefineView }, 1 },

    { 50, Fresh, { kLevelUpView }, 1 },
    { 50, Open, { kAdventureView }, 2 },
    { 50, Running, { kAdventureView }, kNext },

    { 51, Fresh, { kLevelUpView }, 1 },
    { 51, Open, { kHomeView }, 2 },
    { 51, Running, { kHomeView, kActivityView }, kNext },

    { 40, Open, { kAssistView }, 1 },

    { 48, Called, { kCampaignMapView }, 1 },
    { 48, Called, { kHomeView }, 2 },
    { 48, Called, { kGeneralsView }, kNext },
    { 48, Running, { kHomeView }, 2 },
    { 48, Running, { kGeneralsView }, kNext },

    { 52, Called, { kFormationView }, 1 },
};

}
