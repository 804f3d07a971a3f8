/*
 * Plays a login, a logout and a second login with a changed account, and checks that the generals,
 * formation, inventory and notices follow the account. The manager pointers fetched at the start
 * serve both sessions, so the second half also shows that nothing of the first account stays
 * behind.
 */
#include "Model/general.datalist.pb.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "standin/servers.h"
#include "tests/support/play.h"

using GeneralsRoadTest = TitleTest;

TEST_F(GeneralsRoadTest, EachAccountFindsItsOwnGenerals)
{
    auto* generals = GeneralManager::Instance();
    auto* formation = BattleArrayManager::Instance();
    PLAY("login");
    EXPECT_GT(generals->getGeneralCount(), 20);
    EXPECT_TRUE(generals->canSummon(16) && generals->isGeneralLost(43) && generals->isFixFateOpen(125, 0));
    for (int id : formation->getBattleGeneralIndex(false))
        EXPECT_GT(generals->getGeneralDataByID(id)->combat_power(), 0);
    EXPECT_EQ(formation->isAnyGeneralsYuanhu(13), 125);
    EXPECT_TRUE(InventoryManager::Instance()->getEquipDynamicDataByGridId(formation->getBattleGeneralEquipId(0, 1)));
    EXPECT_GE(formation->getarrayIdIndexInAvaliableArray(formation->getBattleMapId()), 0);
    EXPECT_GT(formation->getNotAvalibleMapLen(), 0) << "one is still to come";
    EXPECT_TRUE(NoticeManager::Instance()->getNoticeByType(kPractise));

    PLAY("logout");
    // The order is placed between the sessions, so the next login already brings the newcomer's
    // state. All later expectations describe that account, hence the ASSERT.
    ASSERT_EQ(servers().order("newcomer"), "");
    PLAY("login");
    EXPECT_EQ(generals->getGeneralCount(), 1);
    EXPECT_EQ(generals->getSoulCount(), 0);
    EXPECT_FALSE(generals->isGeneralLost(43));
    // An empty column counts as -1; the newcomer's one general stands in the second of five.
    EXPECT_EQ(formation->getBattleGeneralIndex(true), (std::array { -1, 125, -1, -1, -1 }));
    EXPECT_EQ(formation->getAvalibleMapLen(), 1);
    EXPECT_GT(formation->getNotAvalibleMapLen(), 0);
    EXPECT_TRUE(generals->canGeneralPractise(125)) << "as the guide will ask";
    EXPECT_FALSE(NoticeManager::Instance()->getNoticeByType(kSummonGeneral));
}
