/*
 * Checks card draws from both ends: scripted taps go through the popups and result screens, while
 * hand-built server replies are handed straight to DrawCardManager. The manager is a singleton, so
 * the draw type, results and countdowns set on it are what the screens show afterwards.
 */
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/drawcard/DrawResultScreen.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "network/protocol/CardDrawMessages.h"
#include "network/protocol/GodGeneralMessages.h"
#include "tests/support/play.h"

namespace {

class CardDraws : public PlayTest {
protected:
    DrawCardManager* draws = DrawCardManager::Instance();
};

TEST_F(CardDraws, TheEventHasItsOwnCounterAndWayBack)
{
    CProto::ZQCMD_CSC_GOD_GENERAL_INFOSC event;
    event.freeLeftTime = 60;
    event.drawTimes = 1;
    draws->parseGodInfo(event);
    draws->setType(kDrawGodFree);
    PLAY("open CardDrawPopup; expect titlename \"Guest Star\"; until member node_one; until member node_pay");
    PLAY("tap draw_01; until view CardDrawResult; until member btn_again");
    EXPECT_EQ(draws->getType(), kDrawGodGold);
    PLAY("tap btn_back; until view Activity");

    // The draw before left the type at kDrawGodGold, so it is set again. This draw starts without
    // the popup, and its result must offer no button for another one.
    draws->setType(kDrawGodFree);
    draws->drawOnce();
    PLAY("until view CardDrawResult; until member btn_detail");
    EXPECT_FALSE(shown("btn_again") || shown("btn_10") || shown("node_one") || shown("node_more"));
}

TEST_F(CardDraws, TheTenthPremiumDrawIsALegendAtTheLatest)
{
    PLAY("server push player gold=9000; server draws Poppy Finch Marlow");
    PLAY("tap button_shop; tap btn_draw_03; tap draw_02");
    PLAY("until view TenCardsResult; until member grp_legend");

    EXPECT_EQ(classOfDrawn(draws->getResult(3).general_id), kLegendClass);
}

TEST_F(CardDraws, ResultsThatNobodyKnowsLeaveGaps)
{
    CProto::ZQCMD_CSC_CARDLOTTERY_10_DRAWSC ten;
    // Only the third entry has a name to tap, yet it is shown as 3/10, so the unknown ids 9999 and
    // -1 keep places 1 and 2. Place 2 then has no details to open.
    ten.results = { { 9999, 0 }, { -1, 0 }, { 20, 4 } };
    draws->draw10Result(ten);
    PLAY("tap \"Poppy\"; until text \"3/10\"; tap btn_card; until view General");
    EXPECT_EQ(GeneralManager::Instance()->getGeneralDetailData().type, kDetailOfSoul);
    PLAY("back; drag page_view by 400,0; until text \"2/10\"; wait 1; tap btn_detail; not until view General");

    CProto::ZQCMD_CSC_CARDLOTTERY_DRAWSC one;
    one.general_id = 9999;
    draws->drawResult(one);
    PLAY("until view CardDrawResult; wait 2.5; tap btn_back; until view CardDraw");
}

TEST_F(CardDraws, ACountdownRunsOutIntoAFreeDraw)
{
    draws->setRareTime(2);
    draws->setEpicTime(25 * 3600 + 61);
    PLAY("goto CardDraw; until member node_pay_01");
    // 90061 seconds are 25:01:01. Only "25:0" is compared, because the clock may already have gone
    // down to 25:00.
    EXPECT_TRUE(textOf("time_02").starts_with("25:0"));
    PLAY("until member node_free_01; until gone node_pay_01; until member node_pay_02");
}

}
