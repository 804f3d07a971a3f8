/*
 * Checks how a purchase gets from a tapped product through an order id to the billing page. The
 * host's calls are replaced by a counter, so no page really opens, and most replies of the web
 * service are handed to HandleHttpData by the tests. Each test first taps a product, so that an
 * order is under way when the reply comes.
 */
#include "engine/app/host.h"
#include "engine/base/log.h"
#include "engine/input/input.h"
#include "Framework/CGame.h"
#include "GameUI/shop/CoinPurchaseScene.h"
#include "network/protocol/StoreMessages.h"
#include "tests/support/play.h"

namespace {

class Recharge : public PlayTest {
protected:
    void SetUp() override
    {
        PlayTest::SetUp();
        PLAY("open Recharge");
        engine::hostService().setSubstitute(
            [this](std::string_view call, auto&) { pages += call == "gameBillingPage"; });
    }

    // Orders the product in this row. The web service's reply is empty, so the order stays open until the test provides
    // another reply.
    void order(int row)
    {
        PLAY("server empty getOrderId; wait 1.1; tap general_list[%d].btn", row);
        // A failed ASSERT leaves only this helper, not the calling test. Once the request is no
        // longer pending, the empty reply is dealt with and the test's own reply can follow.
        ASSERT_TRUE(until([&] { return !PagRequest::Instance()->IsPending(&screen()); }));
    }
    CoinPurchaseScene& screen() { return *engine::as<CoinPurchaseScene>(game->TopView()); }

    int pages = 0;
};

TEST_F(Recharge, OnlyAnOrderIdOpensTheBillingPage)
{
    constexpr const char* senseless = "Response Format Error";
    // A nonzero code is shown with its text, 5 and "x" as "5.x", and a text that is no string is
    // left out, as in "6.". Code 0 counts only as a number, and only together with an orderId that
    // is a string and not empty.
    for (auto [answer, tip] :
        { std::pair { "<html>", senseless }, { R"({ "code": 5, "desc": "x" })", "5.x" }, { "[0]", senseless },
            { R"({ "code": 6, "desc": 1, "orderId": "a" })", "6." }, { R"({ "orderId": "a" })", senseless },
            { R"({ "code": "0", "orderId": "a" })", senseless }, { R"({ "code": 0 })", senseless },
            { R"({ "code": 0, "orderId": "" })", senseless }, { R"({ "code": 0, "orderId": 7 })", senseless } }) {
        SCOPED_TRACE(answer);
        // Several replies in a row expect the same tip. Without closing the last one, the wait
        // below could be met by it.
        ZQTipManager::Instance()->CloseCenterTip();
        order(1);
        screen().HandleHttpData(answer, "gamesdk_billing");
        PLAY("until text \"%s\"", tip);
    }
    EXPECT_EQ(pages, 0);

    order(1);
    // A reply under another tag neither opens the page nor uses up the order: the right tag still
    // works afterwards.
    screen().HandleHttpData(R"({ "code": 0, "orderId": "a" })", "another");
    EXPECT_EQ(pages, 0);
    screen().HandleHttpData(R"({ "code": 0, "orderId": "a" })", "gamesdk_billing");
    EXPECT_EQ(pages, 1);
}

TEST_F(Recharge, AnOrderKeepsItsProductAndBlocksOthers)
{
    PLAY("server empty getOrderId; until member general_list[2].btn; wait 1.1");
    for (auto* button : { "general_list[1].btn", "general_list[2].btn" })
        engine::Input::tap(shown(button)); // both taps come before the first reply
    ASSERT_TRUE(until([&] { return isLogged("lamp.gold60") && !PagRequest::Instance()->IsPending(&screen()); }));
    EXPECT_FALSE(isLogged("lamp.gold300"));
    // The product list is emptied while the order is open, so the product's id has to come from
    // the order itself.
    ShopManager::Instance()->parsePurchaseData_dynamic({});
    PLAY("until member empty");
    screen().HandleHttpData(R"({ "code": 0, "orderId": "a" })", "gamesdk_billing");
    EXPECT_TRUE(isLogged("The billing page opens for lamp.gold60"));
    EXPECT_FALSE(isLogged("userid"));
}

TEST_F(Recharge, AnAnswerAfterClosingIsDroppedAndTheNextVisitAsksForTheGold)
{
    PLAY("until member general_list[1].btn; wait 1.1");
    // The helper order() would wait for the reply, but here the screen must close while the
    // request is still on its way.
    engine::Input::tap(shown("general_list[1].btn"));
    step();
    game->ClosePopup();
    PLAY("wait 1");
    EXPECT_EQ(pages, 0);
    PLAY("server paid order-1 lamp.gold60; open Recharge; expect own_gold 1260");
}

}
