#pragma once

#include "Framework/ViewIds.h"
#include "ModelManager/EventIds.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"

#include <array>
#include <climits>

// Which step of which newbie guide belongs on which screen. Only GuideManager.cpp uses this.
namespace GuideRules {

// As the `step` of a row: the step that the screen asks for or, if the screen asks for none, the guide's next step.
constexpr int kNext = 0;
constexpr int kAllForced = kLastForcedGuide + 1;

// Which step of a forced guide each screen shows.
struct ForcedStep {
    int guide;
    unsigned view;
    int step;
    int last = INT_MAX; // the last step that this screen shows
};
constexpr ForcedStep kForcedSteps[] = {
    { kFirstFightGuide, kCampaignMapView, 1 },
    { kFirstFightGuide, kStageView, 4 },
    { kSecondFightGuide, kCampaignMapView, kNext },
    { kSecondFightGuide, kStageView, 3 },
    { kThirdFightGuide, kCampaignMapView, 1 },
    { kThirdFightGuide, kStageView, 2 },
    { kFourthFightGuide, kCampaignMapView, 1 },
    { kFourthFightGuide, kStageView, 2 },
    { kDressingGuide, kCampaignMapView, 1 },
    { kDressingGuide, kFormationView, kNext },
    { kDressingGuide, kChapterView, 4 },
    { kFifthFightGuide, kCampaignMapView, 1 },
    { kFifthFightGuide, kStageView, 2 },
    { kSixthFightGuide, kCampaignMapView, 1 },
    { kSixthFightGuide, kStageView, 2 },
    { kSeventhFightGuide, kCampaignMapView, 1 },
    { kSeventhFightGuide, kStageView, 2 },
    { kPracticeGuide, kLevelUpView, 1 },
    { kPracticeGuide, kHomeView, 2 },
    { kPracticeGuide, kGeneralsView, 3 },
    { kPracticeGuide, kPracticeView, kNext },
    { kEighthFightGuide, kCampaignMapView, kNext, 2 },
    { kEighthFightGuide, kStageView, 3 },
    { kNinthFightGuide, kCampaignMapView, 1 },
    { kNinthFightGuide, kStageView, 2 },
    { kTenthFightGuide, kCampaignMapView, 1 },
    { kTenthFightGuide, kStageView, 2 },
    { kFirstChestGuide, kCampaignMapView, kNext },
    { kCardDrawGuide, kCampaignMapView, 1 },
    { kCardDrawGuide, kCardDrawView, kNext },
    { kNewFighterGuide, kCardDrawResultView, 1 },
    { kNewFighterGuide, kHomeView, 2 },
    { kNewFighterGuide, kFormationView, kNext },
    { kNewFighterGuide, kGeneralView, 4 },
    { kNewFighterGuide, kGeneralsView, 5 },
    { kSecondMapGuide, kChapterView, 1 },
    { kSecondMapGuide, kCampaignMapView, 2 },
    { kSecondMapGuide, kStageView, 3 },
};
// The server reports some guides as done before their last steps. This table says which step to show when the report
// arrives.
constexpr ForcedStep kCountedSteps[] = {
    { kDressingGuide, kFormationView, 3 },
    { kPracticeGuide, kPracticeView, 6 },
};
// The server counts these guides as done before the player has seen all steps. The client still shows their last steps.
constexpr int kContinueAfterCounted[] = { kDressingGuide, kPracticeGuide, kNewFighterGuide };

// Where each forced guide begins: the screen, the campaign's map, and the stage at which the map opens. -1 means any
// map or any stage. If a map is given, the guide isn't shown on other maps.
struct Resume {
    int guide;
    unsigned view;
    int map = -1, stage = -1;
};
constexpr Resume kResume[] = { { kFirstFightGuide, kCampaignMapView }, { kSecondFightGuide, kCampaignMapView, 0, 1 },
    { kThirdFightGuide, kCampaignMapView, 0, 2 }, { kFourthFightGuide, kCampaignMapView, 0, 3 },
    { kDressingGuide, kCampaignMapView }, { kFifthFightGuide, kCampaignMapView, 0, 4 },
    { kSixthFightGuide, kCampaignMapView, 0, 5 }, { kSeventhFightGuide, kCampaignMapView, 0, 6 },
    { kPracticeGuide, kHomeView }, { kEighthFightGuide, kCampaignMapView, 0, 7 },
    { kNinthFightGuide, kCampaignMapView, 0, 8 }, { kTenthFightGuide, kCampaignMapView, 0, 9 },
    { kFirstChestGuide, kCampaignMapView, 0 }, { kCardDrawGuide, kCampaignMapView }, { kNewFighterGuide, kHomeView },
    { kSecondMapGuide, kCampaignMapView, 1, 0 } };

// What a guide that explains one feature needs before it can start. Two rows look swapped, but are right: the guide
// about wards needs the feature "melting", and the guide about melting needs the feature "wards".
struct Subject {
    int guide;
    int feature; // -1 if the guide needs no feature
    int sex = -1; // only players of this sex see the guide; -1 for all
    int level = 0;
    int event = -1; // the event that must be running; -1 if the guide needs none
};
constexpr Subject kSubjects[] = { { kRoomForFourGuide, kRoomForFourFeature }, { kAlbumGuide, kAlbumFeature },
    { kHisFirstVisitGuide, kWorldMapFeature, 0 }, { kHerFirstVisitGuide, kWorldMapFeature, 1 },
    { kStrengtheningGuide, kStrengtheningFeature }, { kWardsGuide, kMeltingFeature }, { kMeltingGuide, kWardsFeature },
    { kRoomForFiveGuide, kRoomForFiveFeature }, { kTeachingGuide, -1 }, { kRobberyGuide, kRobberyFeature },
    { kSkillUpgradeGuide, kSkillUpgradeFeature }, { kComposingGuide, kComposingFeature }, { kJealousyGuide, -1 },
    { kDatingGuide, -1 }, { kRefiningGuide, kRefiningFeature }, { kTowerGuide, kTowerFeature },
    { kMysticShopGuide, kMysticShopFeature }, { kAssistantsGearGuide, kAssistantsGearFeature },
    { kTrainingGuide, kTrainingFeature }, { kArenaGuide, kArenaFeature }, { kAddedFatesGuide, kAddedFatesFeature },
    { kAssistantsGuide, kAssistantsFeature }, { kJointAttackGuide, kSixthFormationFeature },
    { kEarthVeinsGuide, kEarthVeinsFeature }, { kLevelGiftsGuide, -1, -1, 10 }, { kTrialCaveGuide, kTrialCaveFeature },
    { kDivinationGuide, kDivinationFeature, -1, 0, kDivinationEvent } };

enum When {
    Fresh, // the feature has opened at the player's current level
    Open, // the feature is open, and the player hasn't seen the guide
    Running,
    Called, // the server has asked the client to start the guide
};
// Which step of which guide a screen shows once the forced guides are done. The last row that fits wins.
struct IndividualStep {
    int guide;
    When when;
    std::array<unsigned, 6> views; // the screens on which the step is shown; unused entries are 0
    int step;
    int until = INT_MAX; // the row no longer applies after this step
};
constexpr IndividualStep kIndividualSteps[] = {
    { kTeachingGuide, Open, { kTeachingView }, 1 },

    { kRoomForFourGuide, Fresh, { kLevelUpView }, 1 },
    { kRoomForFourGuide, Open, { kFormationView }, 2 },
    { kRoomForFourGuide, Running, { kFormationView, kFormationMapView }, kNext },
    { kRoomForFourGuide, Running, { kChapterView }, 8 },

    { kAlbumGuide, Fresh, { kLevelUpView }, 1 },
    { kAlbumGuide, Open, { kHomeView }, 2 },
    { kAlbumGuide, Running, { kHomeView }, 2, 2 },
    { kAlbumGuide, Running, { kGeneralsView, kAlbumView, kAlbumSeriesView }, kNext },

    { kLevelGiftsGuide, Fresh, { kLevelUpView }, 1 },
    { kLevelGiftsGuide, Fresh, { kHomeView }, 2 },
    { kLevelGiftsGuide, Running, { kHomeView }, 2 },
    { kLevelGiftsGuide, Running, { kRewardsView }, kNext },

    { kStrengtheningGuide, Fresh, { kLevelUpView }, 1 },
    { kStrengtheningGuide, Open, { kBagView }, 2 },
    { kStrengtheningGuide, Running, { kBagView, kStrengthenView }, kNext },

    { kRoomForFiveGuide, Fresh, { kLevelUpView }, 1 },
    { kRoomForFiveGuide, Open, { kFormationView }, 2 },
    { kRoomForFiveGuide, Running, { kFormationView, kFormationMapView }, kNext },

    { kMeltingGuide, Open, { kMeltingView }, kNext },
    { kWardsGuide, Open, { kWardsView }, kNext },

    { kSkillUpgradeGuide, Open, { kSkillUpgradeView }, 1 },
    { kSkillUpgradeGuide, Running, { kSkillUpgradeView }, 2 },

    { kRobberyGuide, Fresh, { kLevelUpView }, 1 },
    { kRobberyGuide, Open, { kHomeView }, 2 },
    { kRobberyGuide, Running,
        { kHomeView, kFormationView, kAdventureView, kBattleResultView, kRobberyVictimsView, kFragmentView }, kNext },

    { kDatingGuide, Running, { kWorldMapView }, 6 },
    { kDatingGuide, Running, { kAffectionPlaceView, kMeetingView }, kNext },
    { kDatingGuide, Running, { kDatePlacesView }, 3 },

    { kTowerGuide, Fresh, { kLevelUpView }, 1 },
    { kTowerGuide, Open, { kAdventureView }, 2 },
    { kTowerGuide, Running, { kAdventureView, kTowerExchangeView }, kNext },

    { kComposingGuide, Open, { kComposeView }, 1 },

    { kJointAttackGuide, Fresh, { kLevelUpView }, 1 },
    { kJointAttackGuide, Open, { kFormationView }, 2 },
    { kJointAttackGuide, Running, { kFormationView }, 2 },
    { kJointAttackGuide, Running, { kFormationMapView }, kNext },

    { kTrainingGuide, Open, { kTrainingView }, 1 },

    { kArenaGuide, Fresh, { kLevelUpView }, 1 },
    { kArenaGuide, Open, { kAdventureView }, 2 },
    { kArenaGuide, Running, { kAdventureView }, kNext },

    { kAssistantsGuide, Fresh, { kLevelUpView }, 1 },
    { kAssistantsGuide, Open, { kHomeView }, 2 },
    { kAssistantsGuide, Running, { kHomeView, kFormationView, kRewardsView }, kNext },

    { kHerFirstVisitGuide, Fresh, { kLevelUpView }, 1 },
    { kHerFirstVisitGuide, Open, { kHomeView }, 2 },
    { kHerFirstVisitGuide, Running, { kHomeView }, 2 },
    { kHerFirstVisitGuide, Running,
        { kWorldMapView, kAffectionPlaceView, kMeetingView, kGiftView, kAffectionBonusesView }, kNext },
    { kHisFirstVisitGuide, Fresh, { kLevelUpView }, 1 },
    { kHisFirstVisitGuide, Open, { kHomeView }, 2 },
    { kHisFirstVisitGuide, Running, { kHomeView }, 2 },
    { kHisFirstVisitGuide, Running,
        { kWorldMapView, kAffectionPlaceView, kMeetingView, kGiftView, kAffectionBonusesView }, kNext },

    { kMysticShopGuide, Fresh, { kLevelUpView }, 1 },
    { kMysticShopGuide, Open, { kMysticShopView }, 2 },
    { kMysticShopGuide, Running, { kMysticShopView }, kNext },

    { kEarthVeinsGuide, Fresh, { kLevelUpView }, 1 },
    { kEarthVeinsGuide, Open, { kAdventureView }, 2 },
    { kEarthVeinsGuide, Running, { kAdventureView }, kNext },

    { kAddedFatesGuide, Fresh, { kLevelUpView }, 1 },
    { kAddedFatesGuide, Open, { kHomeView }, 2 },
    { kAddedFatesGuide, Running, { kHomeView, kGeneralsView, kGeneralView, kFateView }, kNext },

    { kRefiningGuide, Open, { kRefineView }, 1 },

    { kTrialCaveGuide, Fresh, { kLevelUpView }, 1 },
    { kTrialCaveGuide, Open, { kAdventureView }, 2 },
    { kTrialCaveGuide, Running, { kAdventureView }, kNext },

    { kDivinationGuide, Fresh, { kLevelUpView }, 1 },
    { kDivinationGuide, Open, { kHomeView }, 2 },
    { kDivinationGuide, Running, { kHomeView, kActivityView }, kNext },

    { kAssistantsGearGuide, Open, { kAssistView }, 1 },

    { kSummoningGuide, Called, { kCampaignMapView }, 1 },
    { kSummoningGuide, Called, { kHomeView }, 2 },
    { kSummoningGuide, Called, { kGeneralsView }, kNext },
    { kSummoningGuide, Running, { kHomeView }, 2 },
    { kSummoningGuide, Running, { kGeneralsView }, kNext },

    { kInnateSkillGuide, Called, { kFormationView }, 1 },
};

}
