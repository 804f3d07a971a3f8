/*
 * Logs in with two accounts in turn and checks that the campaign shows each one its own progress.
 * The first is well into chapter 1; the second is a newcomer with a single open map. The server
 * gets the order for the newcomer between logout and the second login.
 */
#include "ModelManager/campaign/PveManager.h"
#include "standin/servers.h"
#include "tests/support/play.h"

using CampaignRoadTest = TitleTest;

TEST_F(CampaignRoadTest, EachAccountFindsItsOwnProgress)
{
    auto* campaign = PveManager::Instance();
    PLAY("login");
    EXPECT_EQ(campaign->getSectionOpenedCount(), 2);
    EXPECT_TRUE(campaign->isSectionFinished(0) && campaign->canMapEnter(1, 3));
    EXPECT_EQ(campaign->getStageInfo(1, 3, 2)->m_state, kStageOpen);
    for (int map = 0; map < 4; ++map)
        EXPECT_EQ(campaign->isMapAwardNeedFetch(campaign->getMapInfo(1, map)), map == 1) << map;
    EXPECT_EQ(campaign->getStageInfo(0, 9, 0)->m_fightsUsed, 1);
    // Leaves a place behind that the second account would wrongly start from if logging out didn't
    // clear it.
    campaign->setCurrentLocation(1, 3, 2);
    campaign->clearMapFirstInFlag(0, 0);

    PLAY("logout");
    EXPECT_TRUE(campaign->getAllSectionInfoArray().empty());
    ASSERT_EQ(servers().order("newcomer"), "");
    PLAY("login");
    EXPECT_EQ(campaign->getSectionOpenedCount(), 1);
    EXPECT_EQ(campaign->getCurrentLocation(), PveLocation {});
    EXPECT_EQ(campaign->getOpenedMapCount(0), 1);
    EXPECT_FALSE(campaign->getMapInfo(0, 0)->m_firstIn) << "a new player arrives there";
    EXPECT_FALSE(campaign->isSectionFighted(0));
    EXPECT_EQ(campaign->getStageInfo(0, 0, 0)->m_state, kStageOpen);
}
