/*
 * Checks how the affection manager turns the server's messages and the static tables into records,
 * lists, totals, limits and tips. The tests share one path: a helper such as scores, sync or push
 * delivers a message, then the result is read through record, listed or a getter, while takeTip
 * and Witness show what the player was told. State carries over from step to step within a test,
 * so the order of the messages matters. A change to the table takes effect through load.
 */
#include "Base/TextIds.h"
#include "Extensions/ZQTextBuilder.h"
#include "GameUI/common/AwardView.h"
#include "Model/explore.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/things/TreasureManager.h"
#include "ModelManager/VipManager.h"
#include "network/protocol/ResourceSyncMessages.h"
#include "network/protocol/TipMessages.h"
#include "tests/affection/affection_test.h"

#include <climits>

using namespace CProto;

namespace {

class AffectionTest : public CourtingTest {
protected:
    Ids listed(int sort)
    {
        Ids all;
        for (auto& general : affection->getmotionAdmireInfoVector(sort))
            all.push_back(general.generalID());
        return all;
    }
};

TEST_F(AffectionTest, AScoreTellsTheLevelAndTheGiftThatOpensTheNext)
{
    struct Case {
        int16_t general;
        int score, level, from, to, gift;
    };
    // A gift is due only at the last point below a limit: kHer has none (-1) at 98 and kLocket at
    // 99. The limit itself belongs to the level above, so 100 is already level 1. kCook needs no
    // gift at 99. At the highest level the next limit is 0 and the gift is -2.
    for (auto c : { Case { kHer, 0, 0, 0, 100, -1 }, { kHer, 98, 0, 0, 100, -1 }, { kHer, 99, 0, 0, 100, kLocket },
             { kHim, 299, 1, 100, 300, kBand }, { kCook, 99, 0, 0, 100, -1 }, { kCook, 100, 1, 100, 300, -1 },
             { kCook, 600, 3, 600, 0, -2 }, { kHer, INT_MAX, 3, 600, 0, -2 } }) {
        scores({ { c.general, c.score } });
        auto& general = record(c.general);
        EXPECT_EQ((Ids { general.admireLevel(), general.admireLastLimit(), general.admireLimit(),
                      general.getBreakAdmireLvGiftID() }),
            (Ids { c.level, c.from, c.to, c.gift }))
            << c.general << " at " << c.score;
    }
    EXPECT_EQ(record(kHim).getBreakAdmireLvGiftName(), "gift 21");
    EXPECT_EQ((Notes { record(kHer).icon(1), record(kHer).icon(0), record(kCook).icon(1) }),
        (Notes { "love.png", "bond.png", "friend.png" }));
    EXPECT_FALSE(record(kHim).isAdvLvWarned());
    scores({ { kHim, 299 } });
    EXPECT_TRUE(record(kHim).isAdvLvWarned());
}

TEST_F(AffectionTest, OnlyFlagsWithinTheirRangesCount)
{
    // More flags are set than are counted: four bytes hold 32, yet scenario 26 and gift 30 are
    // refused. At 300 points she is at level 2, which leaves the awards of levels 0 and 1.
    stAdmireInfo all { kHer, 300, 0, { 255, 255, 255 }, { 255, 255, 255, 255 }, { 255, 255, 255, 255 } };
    scores({ all });
    EXPECT_EQ(record(kHer).getAwardNum(), 2) << "those of the levels below hers";
    EXPECT_TRUE(record(kHer).hasBeenToSenario(25) && record(kHer).hasSendGift(29));
    EXPECT_FALSE(record(kHer).hasBeenToSenario(26) || record(kHer).hasSendGift(30) || record(kHer).hasSendGift(-1));
    scores({ { kHer, 300 } });
    EXPECT_FALSE(record(kHer).hasAward() || record(kHer).hasBeenToSenario(0)) << "a short list clears the rest";

    // With the first limit raised to 10, a score of 5 lies below the lowest level and gives -1.
    // The cut by level then no longer applies, and the 24 award bits are held to 20.
    table.mutable_generaladmirelevels(0)->set_admirevalue(10);
    load();
    all.admire = 5;
    scores({ all });
    EXPECT_EQ(record(kHer).admireLevel(), -1);
    EXPECT_EQ(record(kHer).getAwardNum(), 20);

    sync({ Part::Fresh }, [](Sync& sync) {
        while (sync.fresh.push_back(255)) { }
    });
    EXPECT_TRUE(affection->getGeneralNewByID(99));
    EXPECT_FALSE(affection->getGeneralNewByID(100) || affection->getGeneralNewByID(-1));
}

TEST_F(AffectionTest, ARecordReadsTheTablesAsTheyAreNow)
{
    scores({ { kHer, 100 }, { 999, 100 }, { 0, 100 } });
    auto* hero = GeneralManager::Instance()->getGeneralInfoByID(kHer);
    EXPECT_EQ(record(kHer).iconpath(), "publish/Card/" + hero->faceid() + ".png");
    for (int nobody : { 999, 0 }) {
        auto& general = record(nobody);
        EXPECT_TRUE(general.chatted());
        EXPECT_FALSE(general.onboard() || general.dated() || general.jealous() || general.isactive());
        EXPECT_EQ(general.name() + general.icon(1) + general.modelpath() + general.dateFailChat(), "");
    }

    // The player logs in again without a logout. The new table has another order, and another position for kHer's
    // figure.
    table.mutable_generaladmireinfos(0)->set_xpos(-1);
    table.mutable_generaladmireinfos(0)->set_ypos(40);
    table.mutable_generaladmireinfos()->SwapElements(0, 3);
    load();
    // Her row now stands at position 3, so the record has to find it by id. A negative xpos counts
    // as 0.
    EXPECT_EQ(record(kHer).icon_pos(), (engine::Point { 0, 40 }));

    download("chat_story.proto.dat", "damaged");
    EXPECT_EQ(affection->readLocalData(), 0) << "the bundle's stands in";
}

TEST_F(AffectionTest, ASyncsFlagsAreThereBeforeItsGeneralsAndThoseBeforeTheirGames)
{
    // The flags have to be applied before the records, and the records before the game counts,
    // although Admires is named first here. A score of -1 keeps kCook out of the list.
    sync({ Part::Admires, Part::Jealous, Part::Chats, Part::Dates, Part::Fresh, Part::Games }, [](Sync& sync) {
        sync.admires.generals = { { kHer, 10 }, { kHim, 10 }, { kHermit, 10 }, { kCook, -1 } };
        sync.jealous = flags({ kCook, kHermit });
        sync.chatted = flags({ kHim });
        sync.dated = flags({ kHer, kHim });
        sync.date_general = kHer;
        sync.date_scenario = kHill;
        sync.fresh = flags({ kHim });
        sync.games = { { kHer, 2 }, { kSmith, 2 } };
        sync.chats = 3;
        sync.date_requests = 4;
    });
    EXPECT_EQ(listed(1), (Ids { kHer, kHim, kHermit }));
    EXPECT_TRUE(affection->getHasNewFriend());
    EXPECT_TRUE(affection->hasJealousInScenario(kHill));
    EXPECT_FALSE(affection->hasJealousInScenario(kTower)) << "it's closed";
    EXPECT_TRUE(record(kHer).dating() && !record(kHer).dated() && !record(kHer).chatted());
    EXPECT_TRUE(record(kHim).dated() && record(kHim).chatted());
    EXPECT_EQ(affection->getCurDateLocationName(), "place 1");
    EXPECT_EQ(
        (Ids { record(kHer).gameCnt(), affection->getChatedCnt(), affection->getAskDateCnt() }), (Ids { 2, 3, 4 }));

    sync({ Part::Admires, Part::Fresh }, [](Sync& sync) {
        // kHer falls from 10 to 9, so her direction is down; kHermit stays at 10 and counts as up.
        // A score of -1 is skipped, which leaves kHim at 10 instead of lowering him.
        sync.admires.generals = { { kHer, 9 }, { kHim, -1 }, { kHermit, 10 } };
        sync.fresh = flags({ kHim, kHermit });
    });
    EXPECT_FALSE(affection->getHasNewFriend()) << "one is skipped, the other can't be visited";
    EXPECT_FALSE(record(kHer).admireDirection());
    EXPECT_TRUE(record(kHermit).admireDirection());
    EXPECT_EQ(record(kHim).admireValue(), 10);
    EXPECT_TRUE(affection->hasJealous() && affection->getDated()) << "what a sync doesn't carry stays";
}

TEST_F(AffectionTest, ALevelIsCelebratedFromTheSecondOn)
{
    meet();
    auto rise = [&](int16_t general, int score) {
        scores({ { general, score } });
        return Witness::notes();
    };
    EXPECT_EQ(rise(kHim, 300), Notes { "admire" }) << "as the login tells it";
    EXPECT_EQ(rise(kHer, 0), Notes { "admire" });
    EXPECT_EQ(rise(kHer, 100), Notes { "admire" });
    EXPECT_EQ(takeTip(), "");
    // 300 points are level 2, the first rise with hearts and the one with a tip about dates; 100
    // was level 1 and passed quietly. Level 3 brings hearts again but no tip.
    EXPECT_EQ(rise(kHer, 300), (Notes { "hearts", "admire" }));
    EXPECT_EQ(takeTip(), text(kTextDatesOpen, 2));
    EXPECT_EQ(rise(kHer, 600), (Notes { "hearts", "admire" }));
    EXPECT_EQ(takeTip(), "");

    game->ChangeView(kGameScene, kFeature); // this also closes the screen of the meeting
    step();
    EXPECT_EQ(affection->getEntryScene(), nullptr);
    EXPECT_EQ(rise(kHim, 600), Notes {});
}

TEST_F(AffectionTest, TheListHasFourGroups)
{
    sync({ Part::Admires, Part::Jealous, Part::Active }, [](Sync& sync) {
        sync.admires.generals = { { kHer, 30 }, { kHim, 10 }, { kCook, 5 }, { kSmith, 50 }, { kHermit, 10 },
            { kMonk, 30 }, { kRover, 20 } };
        sync.jealous = flags({ kHer, kHim, kMonk });
        sync.active = flags({ kHer, kCook, kSmith, kHermit });
    });
    // kMonk, kRover and kHermit lead with falling scores of 30, 20 and 10, and kMonk's jealousy
    // doesn't change that. Next come kSmith and kCook, active and not jealous, with 50 and 5. The
    // jealous kHim and kHer close the list.
    EXPECT_EQ(listed(0), (Ids { kMonk, kRover, kHermit, kSmith, kCook, kHim, kHer }));
    sync({ Part::Jealous, Part::Active }, [](Sync& sync) { sync.active = flags({ kHim }); });
    // Those who are neither active nor jealous run from low to high: 5, 30, 50. kHim, now the only
    // active one, stands before them with 10.
    EXPECT_EQ(listed(0), (Ids { kMonk, kRover, kHermit, kHim, kCook, kHer, kSmith }));
}

TEST_F(AffectionTest, TheTotalPassesALevelOnceItIsAboveIt)
{
    using Bonus = _TotalAdmireAdd::Bonus;
    struct Case {
        int score, level, lower, upper;
        Bonus gained, next;
        float progress;
    };
    scores({ { kRover, 5000 } }); // a general whom the player can't meet anywhere doesn't count
    // Progress is measured between the two limits: (200 - 100) / (500 - 100) is 0.25. It isn't
    // capped beyond the last limit, so 1500 gives (1500 - 500) / (1000 - 500), which is 2. Exactly
    // 100 is still level 0. Gains add up: 10 and 50 need a further 100 to make the 160 at 1500.
    // With no level to follow, all of next is -1.
    for (auto c : { Case { 100, 0, 0, 100, {}, { 10, 5, 1, 0 }, 1 },
             { 200, 1, 100, 500, { 10, 5, 1, 0 }, { 50, 5, -1, 0 }, 0.25f },
             { 1500, 2, 500, 1000, { 160, 15, 1, 2 }, { -1, -1, -1, -1 }, 2 } }) {
        scores({ { kHermit, c.score } });
        EXPECT_EQ(affection->isTotAdmireLvUp(), c.level > 0);
        // Reading the bonus with true takes note of the level-up, so the mark is gone right after
        // it and the following case has to raise it anew.
        auto& bonus = affection->getTotalAddInfo(true);
        EXPECT_FALSE(affection->isTotAdmireLvUp());
        EXPECT_EQ(
            (Ids { bonus.total, bonus.level, bonus.lower, bonus.upper }), (Ids { c.score, c.level, c.lower, c.upper }));
        EXPECT_TRUE(bonus.gained == c.gained && bonus.next == c.next) << c.score;
        EXPECT_EQ(affection->getLastTotAdmirePercent(), c.progress);
    }
    scores({ { kHer, INT_MAX } });
    EXPECT_EQ(affection->getAllAdditionScore(), INT_MAX);

    ZQTextBuilder told, expected;
    // Here a score equal to the limit is enough: at 100 the first bonus is green. The tip goes one
    // step further, to the bonus at 500 in white, and ends there.
    EXPECT_TRUE(affection->getAllAdditionTipByScore(told, 100));
    expected.AppendString("over 100", 0x00FF00);
    expected.AppendNewLine();
    expected.AppendString(text(kTextAtTotalAffection, 500), 0xFFFFFF);
    expected.AppendNewLine();
    expected.AppendString("over 500", 0xFFFFFF);
    EXPECT_EQ(told.GetText(), expected.GetText());
}

TEST_F(AffectionTest, TheDaysLimitsGrowWithTheTotalAndTheVipLevel)
{
    auto limits = [&] {
        return Ids { affection->getDateLimitTot(), affection->getChatLimitTot(), affection->getGiftBuyLimitTot() };
    };
    auto vip = [](int privilege) { return VipManager::Instance()->privilege(privilege, 9); };
    scores({ { kHer, 1001 } });
    EXPECT_EQ(limits(), (Ids { 5, 5, 6 }));
    Character::Instance()->setVipLevel(9);
    // If one of the privileges were 0, the sums below would come out right even without it, so the
    // test stops here.
    ASSERT_GT(vip(16) * vip(19) * vip(20), 0);
    EXPECT_EQ(limits(), (Ids { 5 + vip(16), 5 + vip(19), 6 + vip(20) }));

    game->ReleaseData();
    scores({ { kHer, 1001 } });
    EXPECT_EQ(limits(), (Ids { 5, 10, 10 })) << "without a table";
    EXPECT_EQ(affection->getLastTotAdmirePercent(), 0);
}

TEST_F(AffectionTest, TheNextPlayerInheritsNeitherNewsNorALevelUp)
{
    sync({ Part::Admires, Part::Jealous, Part::Fresh }, [](Sync& sync) {
        sync.admires.generals = { { kHer, 10 } };
        sync.jealous = sync.fresh = flags({ kHer });
    });
    affection->cacheAdmireAward(5);
    game->ReleaseData();
    load();
    EXPECT_FALSE(affection->hasJealous() || affection->getHasNewFriend());
    EXPECT_EQ(listed(0), Ids {});
    // A total of 700 lies above the limits 100 and 500, but the first total after a release is a
    // starting point, not a rise.
    scores({ { kHim, 700 } });
    EXPECT_FALSE(affection->isTotAdmireLvUp());
}

TEST_F(AffectionTest, AVisitGoesToTheGeneralsPlaceOrSaysWhyNot)
{
    scores({ { kCook, 0 }, { kHim, 0 }, { kHermit, 0 } });
    auto way = PveManager::Instance()->getMapInfoOrignal(1)->name();
    for (auto [general, why] : { std::pair { kRover, text(kTextHomeUnknown) },
             { kHermit, text(kTextLightLampsFirst, way) }, { kSmith, text(kTextGeneralAway) } }) {
        EXPECT_FALSE(affection->onDirectVisit(general));
        EXPECT_EQ(takeTip(), why);
    }
    EXPECT_EQ(affection->getcurGeneralID(), kHer);

    popup(kPopupA);
    EXPECT_TRUE(affection->onDirectVisit(kCook));
    EXPECT_EQ(game->CurViewID(), kAffectionPlaceView);
    EXPECT_EQ((Ids { affection->getcurGeneralID(), affection->getcurScenarioID(), affection->getDirectVisit() }),
        (Ids { kCook, kHill, true }));
    EXPECT_EQ(Witness::notes(), Notes {});
    EXPECT_TRUE(affection->onDirectVisit(kHim));
    EXPECT_EQ(Witness::notes(), Notes { "enter" });

    meet();
    engine::Ref first = engine::as<engine::Node>(affection->getEntryScene());
    meet();
    EXPECT_EQ(first->getParent(), nullptr);
}

TEST_F(AffectionTest, ARefusedAwardSaysWhenItIsDue)
{
    // A result of 0 is the refusal. The tip needs both a known general and a known box; if one is
    // missing, nothing is said.
    auto refusal = [&](int result, int box) {
        push<ZQCMD_CSC_GENERAL_ADMIRE_LEVEL_UP_AWARDSC>([=](auto& reply) {
            reply.result = int8_t(result);
            reply.box = uint32_t(box);
        });
        return takeTip();
    };
    EXPECT_EQ(refusal(0, 2), "") << "she isn't known yet";
    scores({ { kHer, 100 } });
    EXPECT_EQ(refusal(1, 2), "");
    EXPECT_EQ(refusal(0, 999), "");
    EXPECT_EQ(
        refusal(0, 2), engine::format(*TreasureManager::Instance()->getTreasureBoxDesByID(2), 2, record(kHer).name()));
}

TEST_F(AffectionTest, PointsOfAStoryWaitForItAndShowOnce)
{
    auto shown = [&] {
        return std::ranges::count_if(
            game->TopView()->getChildren(), [](auto& child) { return engine::as<AwardView>(child) != nullptr; });
    };
    // The points are held back until they are asked for, and showing them empties the store, so
    // two calls leave one AwardView.
    push<ZQCMD_SC_AWARD_TIPSC>([](auto& tip) { tip.awards = { { .type = eAwardType::affection, .count = 3 } }; });
    EXPECT_EQ(shown(), 0);
    affection->showCachedAdmireAward();
    affection->showCachedAdmireAward();
    EXPECT_EQ(shown(), 1);
}

TEST_F(AffectionTest, PushedRowsAreMergedIntoTheirOwn)
{
    auto pushed = [](const auto& rows, bool whole) {
        // The partial form is needed because the first push goes out without its version, a
        // required field.
        auto packed = pack(rows.SerializePartialAsString());
        ZQCMD_CSC_RESOURCE_SYNSC push;
        push.full = whole;
        push.data.setsize(int(packed.size()));
        std::ranges::copy(packed, push.data.begin());
        return push;
    };
    generalAdmire::generalAdmirelist rows;
    auto* opinion = rows.add_general_gifts();
    opinion->set_general_id(kHer);
    opinion->set_gift_id(kScarf);
    opinion->set_admire(1);
    rows.add_gifts()->set_id(99);
    rows.add_generaladmireinfos()->set_generaladmireid(99);
    affection->parseAdmireStaticData(pushed(rows, true));
    EXPECT_EQ(affection->getAdmireInfoByGenID(99), -1) << "it lacks its version";

    rows.set_version(2);
    // A merge finds its row by general and gift together: kScarf gets the new admire and keeps its
    // old text, and kTea stays. The bare gift 99 is not taken over.
    affection->parseAdmireStaticData(pushed(rows, false));
    EXPECT_EQ(affection->getGenGiftInfoByID(kHer, kScarf)->admire(), 1u);
    EXPECT_EQ(affection->getGenGiftInfoByID(kHer, kScarf)->normal(), "thanks");
    EXPECT_TRUE(affection->getGenGiftInfoByID(kHer, kTea)) << "her first row is another gift's";
    EXPECT_EQ(affection->getGiftInfoByID(99), nullptr);
    // The result is a position: 7 puts the new row behind seven others. The full push below
    // replaces the table, so the row is then alone at 0.
    EXPECT_EQ(affection->getAdmireInfoByGenID(99), 7);
    affection->parseAdmireStaticData(pushed(rows, true));
    EXPECT_EQ(affection->getAdmireInfoByGenID(99), 0);
}

}
