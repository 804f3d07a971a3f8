#include "Model/guide.pb.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/EventIds.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/GuideIds.h"
#include "network/protocol/DailyMissionMessages.h"
#include "tests/managers/player.h"

namespace {

class TestOverlay : public GuideOverlay {
public:
    static TestOverlay* create(const guide::guideinfo& row) { return engine::make<TestOverlay>(row); }
    bool init(const guide::guideinfo& row)
    {
        // As in the game's overlay: if a step only has to be read, a tap anywhere leads to the next step.
        anywhere = !row.jumpy_ptr() && row.penetrate_top_left_x() && row.penetrate_bottom_right_y();
        return Layer::init();
    }
    void setGuideVisible(bool visible) override { setVisible(visible); }
    void pointAt(engine::Node&) override { }

    bool anywhere = false;
};

class GuideTest : public PlayerTest {
protected:
    GuideTest()
    {
        game->setInGame(true);
        ViewRegistry::add(kFormationView, TestView::create);
        ::featureHooks().showGuideStep = [this](const guide::guideinfo& row) {
            overlay = TestOverlay::create(row);
            scene()->getGuideLayer()->addChild(overlay);
            shown.push_back(row.step());
            return overlay.get();
        };
        CProto::ZQCMD_SC_DAILYACTIVITY_SC_LISTSC events;
        events.activityIds.push_back(kDivinationEvent); // the guide about it needs the event to be running
        ActivityManager::Instance()->parseZQCMD_SC_DAILYACTIVITY_SC_LIST(events);
    }

    // Opens a screen, and follows the guide until it needs another screen. Returns the steps that were shown.
    std::vector<int> visit(unsigned view, int step = 0)
    {
        shown.clear();
        guides->onViewChange(0, view, step);
        touchOn();
        return shown;
    }
    void touchOn()
    {
        for (size_t before = 0; before != shown.size() && guides->isGuideShow();) {
            before = shown.size();
            guides->nextStep(overlay->anywhere);
            if (auto* gained = game->GetViewByID(kGainGeneralView); gained && guides->showId() == kFirstFightGuide)
                guides->nextStep(false); // the player taps the popup
        }
    }
    // Loads a table in which all guides have the same number of steps, as many as the longest needs.
    void fillGuides()
    {
        guide::guidelist table;
        table.set_version(1);
        for (int guide = 1; guide < 53; ++guide)
            for (int step = 1; step <= 9; ++step) {
                auto* row = table.add_guideinfos();
                row->set_guide_id(guide);
                row->set_step(step);
                row->set_jumpy_ptr(true);
            }
        download("guide.proto.dat", table);
        guides->readLocalData();
    }
    void reach(int level) { character->setLevel(level); }
    std::pair<int, int> showing() const // the current guide and its step
    {
        return guides->isGuideShow() ? std::pair { guides->showId(), shown.back() } : std::pair { 0, 0 };
    }
    void call(uint16_t code) // the server starts a guide
    {
        CProto::ZQCMD_NEWBIE_GUIDE_NOFITYSC notice;
        notice.code = code;
        guides->handleGuideNotify(notice);
    }

    engine::WeakRef<TestOverlay> overlay;
    std::vector<int> shown; // the indices of the steps that were shown
};

using Steps = std::vector<int>;

// Plays all forced guides, one after another. Each ends when the server reports the next.
TEST_F(GuideTest, ANewPlayerIsLedThroughTheWholeFirstMap)
{
    syncGuides(kFirstFightGuide);
    guides->changeViewByGuideProgress();
    EXPECT_EQ(visit(kCampaignMapView), (Steps { 1, 3 })); // step 2 is the popup about the first general
    EXPECT_EQ(visit(kStageView), (Steps { 4 }));
    for (int guide : { kSecondFightGuide, kThirdFightGuide, kFourthFightGuide }) {
        syncGuides(guide);
        EXPECT_EQ(visit(kCampaignMapView), guide == kSecondFightGuide ? (Steps { 1, 2 }) : (Steps { 1 })) << guide;
        EXPECT_EQ(visit(kStageView), (Steps { guide == kSecondFightGuide ? 3 : 2 })) << guide;
    }
    syncGuides(kDressingGuide);
    EXPECT_EQ(visit(kCampaignMapView), (Steps { 1 }));
    EXPECT_EQ(visit(kFormationView), (Steps { 2 }));
    shown.clear();
    syncGuides(kFifthFightGuide); // the formation was changed, so the server reports the next guide
    EXPECT_EQ(shown, (Steps { 3 }));
    EXPECT_EQ(visit(kChapterView), (Steps { 4 }));
    for (int guide : { kFifthFightGuide, kSixthFightGuide, kSeventhFightGuide }) {
        syncGuides(guide);
        EXPECT_EQ(visit(kCampaignMapView), (Steps { 1 })) << guide;
        EXPECT_EQ(visit(kStageView), (Steps { 2 })) << guide;
    }
    syncGuides(kPracticeGuide);
    EXPECT_EQ(visit(kLevelUpView), (Steps { 1 }));
    EXPECT_EQ(visit(kHomeView), (Steps { 2 }));
    EXPECT_EQ(visit(kGeneralsView), (Steps { 3 }));
    EXPECT_EQ(visit(kPracticeView), (Steps { 4 }));
    shown.clear();
    syncGuides(kEighthFightGuide); // the practice was successful, so the server reports the next guide
    EXPECT_EQ(shown, (Steps { 6 }));
    touchOn();
    EXPECT_EQ(guides->showId(), 0) << "its last step leads out of the practice";
    EXPECT_EQ(visit(kCampaignMapView), (Steps { 1, 2 }));
    EXPECT_EQ(visit(kStageView), (Steps { 3 }));
    for (int guide : { kNinthFightGuide, kTenthFightGuide }) {
        syncGuides(guide);
        EXPECT_EQ(visit(kCampaignMapView), (Steps { 1 })) << guide;
        EXPECT_EQ(visit(kStageView), (Steps { 2 })) << guide;
    }
    syncGuides(kFirstChestGuide);
    EXPECT_EQ(visit(kCampaignMapView), (Steps { 1 }));
    shown.clear();
    syncGuides(kCardDrawGuide);
    EXPECT_EQ(shown, (Steps { 1 }));
    EXPECT_EQ(visit(kCardDrawView), (Steps { 2 }));
    syncGuides(kNewFighterGuide); // a card was drawn, so the server reports the next guide
    EXPECT_FALSE(overlay->isVisible());
    EXPECT_EQ(visit(kCardDrawResultView), (Steps { 1 }));
    EXPECT_EQ(game->CurViewID(), kHomeView);
    EXPECT_EQ(visit(kHomeView), (Steps { 2 }));
    EXPECT_EQ(visit(kFormationView), (Steps { 3 }));
    EXPECT_EQ(visit(kGeneralView), (Steps { 4 }));
    EXPECT_EQ(visit(kGeneralsView), (Steps { 5 }));
    EXPECT_EQ(visit(kFormationView), (Steps { 6 }));
    syncGuides(kSecondMapGuide);
    guides->changeViewByGuideProgress();
    EXPECT_EQ(PveManager::Instance()->getCurrentLocation(), (PveLocation { 0, 1, 0 }));
    EXPECT_EQ(visit(kChapterView), (Steps { 1 }));
    EXPECT_EQ(visit(kCampaignMapView), (Steps { 2 }));
    EXPECT_FALSE(game->isCloseEnable());
    EXPECT_EQ(visit(kStageView), (Steps { 3 }));
    guides->removeGuideLayer(); // happens when the battle's scene replaces this one
    passForcedGuides();
    EXPECT_EQ(visit(kHomeView), Steps {});
    EXPECT_TRUE(game->isCloseEnable());
}

TEST_F(GuideTest, ACardMayBeDrawnBeforeTheServerCountsOn)
{
    ViewRegistry::add(kCardDrawResultView, TestView::create);
    syncGuides(kCardDrawGuide);
    game->ShowPopup(kCardDrawResultView);
    EXPECT_EQ(visit(kCardDrawResultView), Steps {});
    syncGuides(kNewFighterGuide);
    EXPECT_EQ(shown, (Steps { 1 }));
}

TEST_F(GuideTest, TheServerCanPutAPlayerAtAnotherStage)
{
    syncGuides(kSecondFightGuide);
    guides->changeViewByGuideProgress();
    visit(kCampaignMapView);
    ASSERT_EQ(showing(), (std::pair { int(kSecondFightGuide), 2 }));
    CProto::ZQCMD_NEWBIE_FG_CORRECTIONSC correction;
    correction.progress = kEighthFightGuide;
    guides->forceGuideProgressSync(correction); // arrives while the map is already open
    EXPECT_EQ(PveManager::Instance()->getCurrentLocation(), (PveLocation { 0, 0, 7 }));
    EXPECT_TRUE(PveManager::Instance()->isSettedDetailPop());
    EXPECT_EQ(showing(), (std::pair { int(kEighthFightGuide), 1 }));
}

// Each guide starts on the screen of its feature. Most can start earlier, on the level-up popup that announces the
// feature.
TEST_F(GuideTest, AFeatureIsExplainedOnceItIsOpen)
{
    constexpr int kNone = -1;
    struct Case {
        int guide, feature;
        unsigned view;
        int step;
        bool levelUp = true;
        int sex = 0;
    };
    const Case cases[] = { { kRoomForFourGuide, kRoomForFourFeature, kFormationView, 2 },
        { kAlbumGuide, kAlbumFeature, kHomeView, 2 }, { kHisFirstVisitGuide, kWorldMapFeature, kHomeView, 2 },
        { kHerFirstVisitGuide, kWorldMapFeature, kHomeView, 2, true, 1 },
        { kStrengtheningGuide, kStrengtheningFeature, kBagView, 2 },
        { kWardsGuide, kMeltingFeature, kWardsView, 1, false },
        { kMeltingGuide, kWardsFeature, kMeltingView, 1, false },
        { kRoomForFiveGuide, kRoomForFiveFeature, kFormationView, 2 },
        { kTeachingGuide, kNone, kTeachingView, 1, false }, { kRobberyGuide, kRobberyFeature, kHomeView, 2 },
        { kSkillUpgradeGuide, kSkillUpgradeFeature, kSkillUpgradeView, 1, false },
        { kComposingGuide, kComposingFeature, kComposeView, 1, false },
        { kRefiningGuide, kRefiningFeature, kRefineView, 1, false }, { kTowerGuide, kTowerFeature, kAdventureView, 2 },
        { kMysticShopGuide, kMysticShopFeature, kMysticShopView, 2 },
        { kAssistantsGearGuide, kAssistantsGearFeature, kAssistView, 1, false },
        { kTrainingGuide, kTrainingFeature, kTrainingView, 1, false },
        { kArenaGuide, kArenaFeature, kAdventureView, 2 }, { kAddedFatesGuide, kAddedFatesFeature, kHomeView, 2 },
        { kAssistantsGuide, kAssistantsFeature, kHomeView, 2 },
        { kJointAttackGuide, kSixthFormationFeature, kFormationView, 2 },
        { kEarthVeinsGuide, kEarthVeinsFeature, kAdventureView, 2 },
        { kTrialCaveGuide, kTrialCaveFeature, kAdventureView, 2 },
        { kDivinationGuide, kDivinationFeature, kHomeView, 2 } };
    fillGuides();
    for (auto [guide, feature, view, step, levelUp, sex] : cases) {
        SCOPED_TRACE(guide);
        openFeatures({ { feature, 5 } });
        character->setSex(sex);
        auto startsOn = [&](unsigned screen) {
            passForcedGuides();
            guides->readLocalData(); // stops the current guide
            guides->onViewChange(0, screen);
            return std::pair { guides->showId(), shown.empty() ? 0 : shown.back() };
        };
        reach(4);
        EXPECT_EQ(startsOn(view).first == guide, feature == kNone);
        reach(5);
        EXPECT_EQ(startsOn(kLevelUpView) == (std::pair { guide, 1 }), levelUp);
        reach(6);
        EXPECT_EQ(startsOn(view), (std::pair { guide, step }));
        passForcedGuides({ guide });
        guides->readLocalData();
        guides->onViewChange(0, view);
        EXPECT_NE(guides->showId(), guide);
    }
}

TEST_F(GuideTest, TheLastRuleDecidesBetweenGuides)
{
    fillGuides();
    game->ChangeView(kGameScene, kFormationView);
    guides->getGuideData(kRoomForFourGuide);
    guides->showGuide(kRoomForFourGuide, 2);
    call(1);
    EXPECT_EQ(showing(), (std::pair { int(kInnateSkillGuide), 1 }));
}

TEST_F(GuideTest, TheServerRequestsAGuideUntilItIsReported)
{
    fillGuides();
    game->ChangeView(kGameScene, kCampaignMapView);
    call(2);
    EXPECT_FALSE(guides->isGuideShow());
    call(1);
    EXPECT_FALSE(guides->isGuideShow()) << "it waits for its own screen";
    call(0);
    EXPECT_EQ(showing(), (std::pair { int(kSummoningGuide), 1 }));
    passForcedGuides({ kSummoningGuide });
    EXPECT_EQ(visit(kCampaignMapView), Steps {});
    EXPECT_EQ(visit(kHomeView), (Steps { 2 })) << "what has begun goes on";
    EXPECT_EQ(visit(kGeneralsView), (Steps { 3 }));
}

// On a slow line, the server may not know yet what the player has seen in the last seconds.
TEST_F(GuideTest, ALateSyncRepeatsNoGuide)
{
    openFeatures({ { kTrainingFeature, 1 } });
    reach(2);
    fillGuides();
    guides->onViewChange(0, kTrainingView);
    while (guides->showId() == kTrainingGuide)
        guides->nextStep(true);
    passForcedGuides();
    guides->onViewChange(0, kTrainingView);
    EXPECT_FALSE(guides->isGuideShow());
}

TEST_F(GuideTest, ACalledGuideIsShownOnceEvenBeforeTheServerCountsIt)
{
    fillGuides();
    game->ChangeView(kGameScene, kFormationView);
    call(1);
    while (guides->showId() == kInnateSkillGuide)
        guides->nextStep(true);
    EXPECT_EQ(visit(kFormationView), Steps {});
}

TEST_F(GuideTest, AGuideSyncKeepsTheBackKeyOffForAPopup)
{
    syncGuides(kSecondMapGuide);
    game->setCloseEnable(false);
    passForcedGuides();
    EXPECT_FALSE(game->isCloseEnable());
    game->setCloseEnable(true);
    EXPECT_TRUE(game->isCloseEnable());
}

// If the player reaches a new level on the home screen, the level-up popup only covers that screen. The guide must
// continue there without opening the home screen again.
TEST_F(GuideTest, AGuideGoesOnAtAScreenThatIsOpenAlready)
{
    fillGuides();
    ::featureHooks().selectActivity = [](int) { return true; };
    for (auto [guide, feature] : { std::pair<int, int> { kAlbumGuide, kAlbumFeature },
             { kRobberyGuide, kRobberyFeature }, { kDivinationGuide, kDivinationFeature } }) {
        openFeatures({ { feature, 5 } });
        reach(5);
        guides->readLocalData(); // stops the current guide
        visit(kLevelUpView);
        features->onLevelUpgradeClickBtn(feature);
        EXPECT_EQ(showing(), (std::pair { guide, 2 }));
        EXPECT_TRUE(overlay->isVisible());
    }

    openFeatures({});
    guides->readLocalData();
    reach(9);
    EXPECT_EQ(visit(kLevelUpView), Steps {});
    reach(10); // the guide about level gifts starts at level 10, even if no feature is open
    guides->onViewChange(0, kLevelUpView);
    guides->nextStep(true);
    EXPECT_EQ(showing(), (std::pair { int(kLevelGiftsGuide), 2 }));
    EXPECT_EQ(visit(kRewardsView), (Steps { 3 }));
}

// When a guide is interrupted or can't show its next step, touches and the back key must work again.
TEST_F(GuideTest, AnInterruptedGuideReleasesTouchAndBackKey)
{
    openFeatures({ { kTrainingFeature, 1 } });
    reach(2);
    fillGuides();
    auto stuck = [&] { return guides->isGuideShow() || !game->isCloseEnable(); };
    auto forget = [&] {
        passForcedGuides({ kTrainingGuide }); // confirms the client's report
        passForcedGuides();
    };

    guides->onViewChange(0, kTrainingView);
    EXPECT_TRUE(stuck());
    guides->onViewChange(0, kStory); // a screen on which no guide has a step
    guides->nextStep(false);
    EXPECT_FALSE(stuck());

    forget();
    guides->onViewChange(0, kTrainingView);
    guides->nextStep(false);
    step(2.5);
    EXPECT_TRUE(stuck()) << "the button's screen may still come";
    step(1);
    EXPECT_FALSE(stuck()) << "it has led nowhere";

    forget();
    guides->onViewChange(0, kTrainingView);
    guides->onViewChange(0, kStory);
    step(3.5);
    EXPECT_FALSE(stuck()) << "the step spoke of another screen";

    forget();
    guides->onViewChange(0, kTrainingView);
    game->ChangeView(kBattleScene, kFeature);
    guides->onViewChange(0, kBattleResultView);
    EXPECT_FALSE(stuck()) << "the player has gone another way";
    game->ChangeView(kGameScene, kHomeView);
    guides->readLocalData();

    forget();
    ::featureHooks().showGuideStep = [](const guide::guideinfo&) { return nullptr; };
    guides->onViewChange(0, kTrainingView);
    EXPECT_FALSE(stuck()) << "the overlay can't be made";

    useBundle("/nowhere");
    std::filesystem::remove(downloads / "guide.proto.dat");
    guides->readLocalData();
    guides->onViewChange(0, kTrainingView);
    EXPECT_FALSE(stuck()) << "there are no steps";

    syncGuides(kThirdFightGuide);
    guides->onViewChange(0, kCampaignMapView);
    EXPECT_FALSE(guides->isGuideShow());
    game->ReleaseData();
    EXPECT_FALSE(stuck()) << "a logout on the forced road";

    UserManager::Instance()->setShowGuide(false);
    syncGuides(kThirdFightGuide);
    EXPECT_EQ(guides->ForceGuideProgress(), kLastForcedGuide + 1);
    guides->onViewChange(0, kCampaignMapView);
    EXPECT_FALSE(stuck()) << "guides are switched off";
    UserManager::Instance()->setShowGuide(true);
}

}
