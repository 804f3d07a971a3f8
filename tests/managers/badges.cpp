/*
 * Tests which news lights which badge. A test gives NoticeManager empty nodes for numbered slots,
 * causes news through other managers, feature hooks or messages, and calls the update method of
 * the group; then it looks whether the badge in the node is visible. The manager is a singleton
 * that remembers nodes and flags, so the fixture clears it before a test and takes the bar's and
 * the home screen's nodes from it afterwards.
 */
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/trade/GiftManager.h"
#include "network/protocol/ActivityMessages.h"
#include "tests/managers/player.h"
#include "tests/people/news.h"
#include "tests/things/syncs.h"

namespace {

class BadgeTest : public PlayerTest {
protected:
    BadgeTest()
    {
        // The index of a holder is used as its slot number, so there are holders for slots 0 to 8.
        for (int slot = 0; slot < 9; ++slot) {
            holders.push_back(engine::Node::create());
            scene()->addChild(holders.back());
        }
        badges->clearNotice();
    }
    ~BadgeTest() override
    {
        // Runs before holders lets go of the nodes, so the manager has forgotten them by then.
        badges->clearBarNotice();
        badges->clearHomeNotice();
    }

    // Whether the badge in the slot's node is visible.
    bool shows(int slot) const
    {
        // The holders start empty and get a child with their badge, so one without children shows
        // nothing.
        auto& children = holders[size_t(slot)]->getChildren();
        return !children.empty() && children.front()->isVisible();
    }

    NoticeManager* badges = NoticeManager::Instance();
    std::vector<engine::Ref<engine::Node>> holders;
};

TEST_F(BadgeTest, TheHomeScreensListIsMarkedWhileItHidesNews)
{
    openFeatures({ { kMailFeature, 1 }, { kMysticShopFeature, 1 } });
    character->setLevel(1);
    std::vector<bool> marked;
    ::featureHooks().markHomeList = [&](bool news) { marked.push_back(news); };
    for (int slot : { 4, 8 })
        badges->setBarNotice(holders[size_t(slot)], slot);
    badges->setFunctionFirstInFlag(kMysticShopFeature);
    badges->updateBarNotice();
    EXPECT_TRUE(shows(8)); // this badge is visible, but the home screen's list button gets no mark for it
    EXPECT_FALSE(shows(4));
    news::mail();
    badges->updateBarNotice();
    EXPECT_TRUE(shows(4));
    badges->setBarShow(true);
    badges->updateBarNotice();
    // One entry for each update: false while just slot 8 is lit, true once there is mail in slot
    // 4, and false again while the bar is open, because then it hides nothing.
    EXPECT_EQ(marked, (std::vector<bool> { false, true, false }));
    badges->setBarShow(false);

    holders.clear(); // the screen was closed without notifying the manager
    scene()->removeAllChildren();
    step();
    // holders and the scene both kept the nodes alive, so both had to let go before this call can
    // show that the manager copes with their end.
    badges->updateBarNotice();
}

TEST_F(BadgeTest, ANoticeShowsAtOnceWhereItBelongs)
{
    badges->setHomeNotice(holders[2], 2);
    badges->updateHomeNotice();
    EXPECT_FALSE(shows(2));
    // This type changes the badge within the call, without an update. kPractise below lights the
    // same slot, but only at the next update.
    badges->setNoticeByType(kSummonGeneral, true);
    EXPECT_TRUE(shows(2));
    badges->setNoticeByType(kSummonGeneral, false);
    badges->setNoticeByType(kPractise, true);
    EXPECT_FALSE(shows(2));
    badges->updateHomeNotice();
    EXPECT_TRUE(shows(2));
}

TEST_F(BadgeTest, EachFeatureLightsItsOwnPlace)
{
    using enum BadgeGroup;
    using Place = std::pair<BadgeGroup, int>;
    openFeatures({ { kFriendsFeature, 1 }, { kMailFeature, 1 }, { kChatFeature, 1 }, { kWorldMapFeature, 1 } });
    character->setLevel(1);
    std::map<Place, engine::Node*> places;
    // The comparison in the inner loop gives 1 for Bar and 0 for the others, so Bar gets slots 1
    // to 12 and the other two groups 0 to 12.
    for (auto [group, attach] : { std::pair { Bar, &NoticeManager::setBarNotice },
             { ButtonBar, &NoticeManager::setButtonBarNotice }, { Home, &NoticeManager::setHomeNotice } })
        for (int slot = group == Bar; slot < 13; ++slot) {
            auto* holder = places[{ group, slot }] = engine::Node::create();
            scene()->addChild(holder);
            std::invoke(attach, badges, holder, slot);
        }
    auto lit = [&] {
        badges->updateBarNotice();
        badges->updateButtonBarNotice();
        badges->updateHomeNotice();
        // Filled in the order of the map, by group and then by slot, so the expected lists must
        // have that order too: Bar comes before Home.
        std::vector<Place> all;
        for (auto [place, holder] : places)
            if (auto* badge = holder->getFirstChild(); badge && badge->isVisible())
                all.push_back(place);
        return all;
    };
    EXPECT_TRUE(lit().empty()) << "features that aren't there have no news";
    using News = FeatureHooks;
    // The hooks are reset in each round, so that one kind of news is on at a time and must light
    // exactly one place.
    for (auto [news, place] :
        { std::pair { &News::adventureNews, Place { ButtonBar, 4 } }, { &News::activityNews, { Home, 7 } } }) {
        ::featureHooks() = {};
        ::featureHooks().*news = [] { return true; };
        EXPECT_EQ(lit(), std::vector { place });
    }
    ::featureHooks() = {};
    std::vector<Place> expected;
    for (auto [come, slot] :
        { std::pair { &news::privateMessage, 2 }, { &news::friendRequest, 3 }, { &news::mail, 4 } }) {
        // News isn't taken back between the rounds, so the expected list grows: slot 2, then 2 and
        // 3, then 2, 3 and 4.
        come();
        expected.push_back({ Bar, slot });
        EXPECT_EQ(lit(), expected);
    }
    EmotionManager::Instance()->setHasNewFriend(true);
    expected.push_back({ Home, 0 });
    EXPECT_EQ(lit(), expected);
    // The messages, the request and the new friend are still there, but their features are closed
    // now.
    openFeatures({});
    EXPECT_TRUE(lit().empty()) << "nor have closed ones";
    // A single piece of league news lights two places at once, and does so although no feature was
    // opened for it.
    news::inLeague({ 1 << CProto::eRedTree });
    EXPECT_EQ(lit(), (std::vector<Place> { { Bar, 9 }, { Home, 4 } }));
}

TEST_F(BadgeTest, RewardsLightTheHomeScreenWhileTheyAreOffered)
{
    character->setLevel(1);
    badges->setHomeNotice(holders[5], 5);
    badges->setHomeNotice(holders[8], 8);
    for (bool offered : { false, true }) {
        // What has been earned is the same in both rounds, so the offer alone makes the
        // difference, and both slots must follow it.
        auto rewards = rewardSync(offered, { .earned = { 0xff } });
        rewards.first_charge = offered;
        GiftManager::Instance()->parseRewardData_dynamic(rewards);
        badges->updateHomeNotice();
        EXPECT_EQ(std::pair(shows(5), shows(8)), std::pair(offered, offered));
    }
}

TEST_F(BadgeTest, AGiftButtonKeepsItsOwnBadge)
{
    auto* own = engine::Node::create();
    // The manager finds this child by its tag and uses it as the badge, so the button still has
    // one child afterwards. It is hidden because there is no news.
    own->setTag(1010);
    holders[0]->addChild(own);
    badges->setGiftNotice(holders[0], 3);
    badges->updateGiftNotice();
    EXPECT_EQ(holders[0]->getChildren().size(), 1u);
    EXPECT_FALSE(own->isVisible());
    // The destructor takes care of the bar and the home screen, but not of the gift buttons.
    badges->clearGiftNotice();
}

TEST_F(BadgeTest, NewFeaturesAreRememberedUntilTheyAreOpened)
{
    // The numbers are the levels at which the features open, so level 1 marks the first two and
    // level 2 adds the wards.
    openFeatures({ { kAddedFatesFeature, 1 }, { kInnateSkillFeature, 1 }, { kWardsFeature, 2 } });
    character->setLevel(1);
    badges->setFirstInFlagByLv(1, false); // at level 1, the player counts as new
    EXPECT_TRUE(badges->needShowFunctionFirstIn(kAddedFatesFeature));
    EXPECT_FALSE(badges->isFunctionFirstIn(kWardsFeature));
    character->setLevel(2);
    badges->setFirstInFlagByLv(2, true);
    badges->chechClearFunctionFirstIn(kAddedFatesFeature);
    // Reads the saved flags again, so the checks below show that both the new mark at level 2 and
    // the cleared one were saved at once.
    badges->readLocalData();
    EXPECT_TRUE(badges->needShowFunctionFirstIn(kWardsFeature));
    EXPECT_FALSE(badges->isFunctionFirstIn(kAddedFatesFeature));
    badges->clearFunctionFirstInFlag(kInnateSkillFeature);
    badges->setFirstInFlagByLv(1, false); // marks nothing, because a player with saved flags isn't new
    EXPECT_FALSE(badges->isFunctionFirstIn(kInnateSkillFeature));
    // Numbers that fit no feature are answered with false, both when setting and when asking.
    EXPECT_FALSE(badges->setFunctionFirstInFlag(72));
    EXPECT_FALSE(badges->isFunctionFirstIn(-1));
}

TEST_F(BadgeTest, ActivitiesTellTheirFeaturesHowOftenTheyCanBeDone)
{
    std::vector<int> left;
    int others = 0;
    ::featureHooks().activityCounts[4] = [&](const CProto::stActivityData&, int count) { left.push_back(count); };
    ::featureHooks().otherActivity = [&](const CProto::stActivityData&) { ++others; };
    CProto::ZQCMD_SC_ACTIVITYS_SYNSC message;
    // Type 4 has 5 - 2 = 3 left, and then 0, because 9 uses of 5 mustn't give -4. Of the types 0
    // and 99, just one reaches otherActivity.
    for (auto [type, used, total] : { std::array { 4, 2, 5 }, { 4, 9, 5 }, { 0, 1, 1 }, { 99, 0, 1 } }) {
        CProto::stActivityData activity;
        activity.type = uint16_t(type);
        activity.usedCount = uint8_t(used);
        activity.totalCount = uint8_t(total);
        message.activities.push_back(activity);
    }
    badges->parseActivityRemainTime(message);
    EXPECT_EQ(left, (std::vector { 3, 0 }));
    EXPECT_EQ(others, 1);
}

}
