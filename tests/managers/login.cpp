/*
 * Follows the managers' data through login, logout, a change of player and a login without tables.
 * Logging in loads the tables, and ReleaseData drops what belongs to the session, after which the
 * managers must answer with defaults instead of failing. The same set of defaults is expected
 * after a logout and after a login that finds no table, so one helper checks both. The VIP table
 * is the exception and is checked separately in each case.
 */
#include "Base/TextIds.h"
#include "Model/user.pb.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/SysSettingManager.h"
#include "ModelManager/TitleManager.h"
#include "ModelManager/VipManager.h"
#include "network/protocol/TitleMessages.h"
#include "tests/managers/player.h"

namespace {

class LoginTest : public PlayerTest {
protected:
    // Checks what the managers return while there is no data.
    void expectNothingKnown()
    {
        // The checks near the end expect the home screen, so a test must not have opened another
        // one before calling this.
        auto* titles = TitleManager::Instance();
        auto* board = SysSettingManager::Instance();
        EXPECT_EQ(character->getLevel(), -1);
        EXPECT_EQ(character->getName(), "");
        EXPECT_FALSE(features->isOpened(kCampaignFeature, true));
        EXPECT_EQ(features->getFuncOpenLevel(kCampaignFeature), -1);
        EXPECT_TRUE(features->getNews().empty());
        EXPECT_FALSE(features->isNeedHidden(kCampaignFeature));
        EXPECT_FALSE(features->checkOpenLvAndTip(kWorldMapFeature, kTextWorldMap));
        EXPECT_EQ(features->getBtnImage(kCampaignFeature), "home_ic_tanxian.png");
        // Getters with a built-in default still give a usable number, whereas direct record
        // lookups give null.
        EXPECT_EQ(GlobalManager::Instance()->getDrawCardCostTian10(), 2880);
        EXPECT_EQ(GlobalManager::Instance()->getGlobalRecordByID(1), nullptr);
        EXPECT_EQ(titles->getTitleInfoById(1), nullptr);
        EXPECT_EQ(titles->getTitleNameInUse(), "");
        EXPECT_EQ(board->getGameForumAddressStr(), "");
        board->showNoticeBoardView();
        EXPECT_EQ(game->CurViewID(), unsigned(kHomeView));
        guides->onViewChange(0, kHomeView);
        EXPECT_FALSE(guides->isGuideShow());
        EXPECT_TRUE(game->isCloseEnable());
    }
};

TEST_F(LoginTest, TablesAnswerFromTheLoginToTheLogout)
{
    character->setLevel(60);
    EXPECT_TRUE(features->isOpened(kCampaignFeature));
    EXPECT_NE(features->getFuncName(kCampaignFeature), "");
    EXPECT_GT(VipManager::Instance()->getVipMaxLevel(), 1);
    EXPECT_NE(TitleManager::Instance()->getTitleInfoById(1), nullptr);
    EXPECT_NE(GlobalManager::Instance()->getGlobalRecordByID(1), nullptr);
    EXPECT_GT(SysSettingManager::Instance()->getNoticeInfoShownCount(), 0);
    EXPECT_GT(UserManager::Instance()->getUserInfo().enchantments_size(), 0);
    EXPECT_FALSE(guides->getGuideData(kFirstFightGuide).empty());

    game->ReleaseData();
    expectNothingKnown();
    EXPECT_GT(VipManager::Instance()->getVipMaxLevel(), 1) << "a logout keeps this table: the login screens need it";
}

TEST_F(LoginTest, TheNextPlayerInheritsNothing)
{
    auto* titles = TitleManager::Instance();
    auto* badges = NoticeManager::Instance();
    // Kept before the next login replaces it, because the test returns to this player at the end.
    auto first = UserManager::Instance()->getGuid();
    character->setName("Ling");
    character->setLevel(60);
    character->setGold(500);
    titles->parseTitleDynamicData({ 1, 1, kTitleInUse, 0 });
    titles->pushNewGainedTitleID({ 1, 2 });
    badges->setFunctionFirstInFlag(kWardsFeature);
    badges->setNoticeByType(kSummonGeneral, true);
    passForcedGuides({ kTeachingGuide });

    logIn(first + 1000);
    passForcedGuides();
    EXPECT_EQ(character->getName(), "");
    EXPECT_EQ(character->getGold(), 0);
    character->setLevel(2);
    // The first player's level 60 must not count as the previous level. -1 means that there is
    // none.
    EXPECT_EQ(character->getLastLevel(), -1) << "no new level to celebrate";
    EXPECT_TRUE(features->isOpened(kCampaignFeature));
    EXPECT_FALSE(features->isOpened(kWardsFeature));
    EXPECT_EQ(titles->getTitleNameInUse(), "");
    EXPECT_EQ(titles->getNewGainedTitleNum(), 0);
    EXPECT_FALSE(badges->isFunctionFirstIn(kWardsFeature));
    EXPECT_FALSE(badges->getNoticeByType(kSummonGeneral));
    // The first player had already passed this guide, but for the second it is still due.
    EXPECT_TRUE(guides->isNeedShowGuide(kTeachingGuide, false));

    logIn(first);
    // This flag is kept for each player: it was absent for the second one and is back once the
    // first logs in again.
    EXPECT_TRUE(badges->isFunctionFirstIn(kWardsFeature));
}

TEST_F(LoginTest, TheGameGoesOnWithoutAnyTable)
{
    // Must come before the login, which reads the tables from the paths set at that moment.
    useBundle("/nowhere");
    logIn(5);
    expectNothingKnown();
    // Without a table the highest level is 1, unlike after a logout, where the loaded table stays.
    EXPECT_EQ(VipManager::Instance()->getVipMaxLevel(), 1);
    // No result is compared here. The call only has to get through without any table.
    NoticeManager::Instance()->updateHomeNotice();
}

}
