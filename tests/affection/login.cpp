/*
 * Logs in to an account with dates, gifts and jealous generals, then to a newcomer's, and checks
 * that the affection and map managers hold only what belongs to the current one. The same two
 * instances serve both logins, so leftovers of the first account would show up in the second half.
 */
#include "Model/date.pb.h"
#include "Model/worldmap.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/affection/WorldMapManager.h"
#include "standin/servers.h"
#include "tests/support/play.h"

using AffectionAtLoginTest = TitleTest;

TEST_F(AffectionAtLoginTest, AffectionBelongsToTheAccount)
{
    constexpr int kSweetheart = 95, kInnkeeper = 85, kSmith = 12;
    auto* affection = EmotionManager::Instance();
    auto* map = WorldMapManager::Instance();
    PLAY("login");
    EXPECT_EQ(map->getOpenedScenarioNum(), 5);
    EXPECT_TRUE(map->isHasFriendDrops() && affection->hasJealous() && affection->getHasNewFriend());
    for (auto& general : affection->getmotionAdmireInfoVector(0))
        EXPECT_TRUE(general.onboard() && !general.name().empty()) << general.generalID();
    EXPECT_TRUE(affection->getEmotionAdmireInfoByID(kSmith)->jealous());
    EXPECT_EQ(affection->getPresentById(affection->getEmotionAdmireInfoByID(kInnkeeper)->getBreakAdmireLvGiftID()), 1);

    auto* sweetheart = affection->getEmotionAdmireInfoByID(kSweetheart);
    EXPECT_TRUE(sweetheart->dating() && sweetheart->gameCnt() > 0 && sweetheart->getRandomChatStoryID() > 0);
    EXPECT_EQ(sweetheart->getAwardNum(), 2);
    // The date is followed across both managers: affection knows the scenario, the map's data for
    // that scenario holds the date, and its stage leads to a story.
    auto& date = map->getScenarioDataById(affection->getDateScenarioID())->hidestage_data(0);
    EXPECT_EQ(date.general_id(), kSweetheart);
    EXPECT_GT(affection->getDateStageInfoByID(date.stage_id())->storyid(), 0);
    EXPECT_GT(affection->getChatLimitTot(), affection->getChatLimit());

    PLAY("logout");
    ASSERT_EQ(servers().order("newcomer"), "");
    PLAY("login");
    EXPECT_EQ(map->getOpenedScenarioNum(), 1);
    EXPECT_FALSE(map->isHasFriendDrops() || affection->hasJealous() || affection->getDated());
    // One sum checks three counters at once: the total affection, the chats and the date events.
    EXPECT_EQ(affection->getAllAdditionScore() + affection->getChatedCnt() + map->getEventNum(kDateEvent), 0);
    EXPECT_EQ(affection->getPresentInfos().size(), 1u);
    EXPECT_TRUE(affection->getEmotionAdmireInfoByID(kInnkeeper)->issenarioopen()) << "the guide leads to him";
}
