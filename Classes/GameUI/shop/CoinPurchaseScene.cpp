/*
 * Shows the gold products in a list and takes a tapped one through to the host's billing page. The
 * order runs in two halves: order() stores the product and sends a web request, and
 * HandleHttpData() later joins the id from the reply with the stored product. The scene gives its
 * own pointer to the shop manager in onEnter() and to the web request in order(), and onExit()
 * withdraws both. The rows are drawn from m_products, so a new product list has to be stored there
 * before the list is reloaded.
 */
#include "GameUI/shop/CoinPurchaseScene.h"

#include "Base/InstalledResources.h"
#include "Base/TextIds.h"
#include "Base/ZQPlatform.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Cost.h"
#include "ModelManager/Character.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/trade/GiftManager.h"
#include "ModelManager/UserManager.h"
#include "ModelManager/VipManager.h"
#include "network/protocol/ServerCommand.h"

#include <rapidjson/document.h>

using namespace engine;

namespace {

constexpr const char* kBillingTag = "gamesdk_billing";

void showMonthlyCard(ZQCCBNode& row)
{
    // Negative if the player has no card. Zero still counts as a card, so 0 to 3 days left are
    // shown in red, and 4 or more in yellow.
    const int left = GiftManager::Instance()->getMonthCardDaysLeft();
    const bool owned = left >= 0, ending = owned && left <= 3;
    row.setLableBMFont("content_str", owned ? kTextRenew : kTextBuy);
    row.setLableTTF("yuekatip2", owned ? kTextDaysLeft : kTextDaysItLasts);
    // One label serves both cases: the days that remain on the player's card, or the days that a
    // new card would last.
    row.setLableTTF("yuekaRemainDay", owned ? left : GiftManager::getMonthCardLength());
    row.setLableTTFColor("yuekaRemainDay", ending ? Color { 255, 0, 0 } : Color { 255, 255, 0 });
}

void showProduct(ZQCCBNode& row, const ZQPurchaseData& product)
{
    row.setSprite("icon", product.monthlyCard ? "publish/Common/UI/yueka.png" : "publish/Common/UI/YUANBAO_PACK.png");
    row.fitChildWidth("icon", 96);
    // Monthly cards and special offers show a line of text below the amount of gold, so their amount is higher up.
    row.setChildPosY("sums", product.monthlyCard || product.onOffer ? 98 : 70);
    row.setLableTTF("coin", product.purchaseCoin);
    Cost::showPrice(row, "price", product.price);
    row.setChildVisible("plus", product.bonusCoin > 0);
    row.setLableTTF("pluscoin", product.bonusCoin);
    row.setChildVisible("hotFlag", product.onOffer);
    row.setChildVisible("limitDes", product.onOffer);
    // An offer may have no bonus of its own, so being on offer isn't enough to show this line.
    row.setChildVisible("plustip", product.onOffer && product.offerBonus > 0);
    row.setLableTTF("plustiplabel", product.offerBonus);

    row.setChildVisible("yuekaLabel", product.monthlyCard);
    row.setChildVisible("yuekatipNode", product.monthlyCard);
    if (product.monthlyCard)
        showMonthlyCard(row);
    else
        row.setLableBMFont("content_str", kTextRecharge);
}

// The web service's reply to an order. It contains either the order's id or a message for the player.
struct OrderAnswer {
    std::string id, problem;
};

// Exactly one of the two strings in the result is filled. The caller relies on this: it tests only
// the id, and shows the problem if the id is empty.
OrderAnswer readOrderAnswer(const std::string& body)
{
    const OrderAnswer senseless { {}, "Response Format Error" };
    rapidjson::Document answer;
    // The iterative parser doesn't recurse, so a deeply nested reply can't exhaust the stack. Text
    // with an invalid encoding counts as a parse error.
    answer.Parse<rapidjson::kParseIterativeFlag | rapidjson::kParseValidateEncodingFlag>(body.data(), body.size());
    // The order of these tests matters, because RapidJSON allows HasMember() only on an object,
    // and operator[] only for a member that exists.
    if (answer.HasParseError() || !answer.IsObject() || !answer.HasMember("code") || !answer["code"].IsInt())
        return senseless;
    // A missing member and one that isn't a string both give an empty text.
    auto text = [&](const char* key) -> std::string {
        return answer.HasMember(key) && answer[key].IsString() ? answer[key].GetString() : "";
    };
    // Any code but 0 is a refusal. For example, code 5 with the description "Busy" becomes
    // "5.Busy", and without a description "5.".
    if (const int code = answer["code"].GetInt(); code != 0)
        return { {}, format("%d.%s", code, text("desc")) };
    // Success without an id is useless for billing, so it's reported like an unreadable reply.
    // This includes an id that is sent as a number.
    return text("orderId").empty() ? senseless : OrderAnswer { text("orderId"), {} };
}

void openBillingPage(const ZQPurchaseData& product, const std::string& orderId)
{
    log("The billing page opens for %s", product.commodityId);
    ZQPlatform::Instance()->ZQInvokeGameBillingPage({
        .productId = product.commodityId,
        .price = std::to_string(product.price),
        .serverId = std::to_string(LoginManager::Instance()->getPardId()),
        .guid = std::to_string(UserManager::Instance()->getGuid()),
        .name = Character::Instance()->getName(),
        .level = std::to_string(int16_t(Character::Instance()->getLevel())),
        .coins = std::to_string(product.purchaseCoin),
        .orderId = orderId,
        .version = format("ver=%s", InstalledResources::kClientVersion),
    });
}

}

bool CoinPurchaseScene::init()
{
    if (!loadScene("publish/Common/UI/liebiao_cz.ccbi"))
        return false;
    bind({ { "compareBtn", &Screen::close }, { "vip_btn", [] { VipManager::Instance()->showVipDetailView(); } } });
    m_products = ShopManager::Instance()->getPurchaseList(true);
    auto fill = [this](SceneCell& cell, int row) {
        auto& product = m_products[size_t(row)];
        showProduct(*cell.scene(), product);
        // Captures a copy of the product, because onPurchaseResult() replaces the vector that the
        // reference points into.
        cell.bind("btn", [this, product] { order(product); });
    };
    showList<SceneCell>("general_list",
        { .file = "publish/Common/UI/liebiao_cz_list.ccbi",
            .cellSize = { 604, 140 },
            .count = [this] { return int(m_products.size()); },
            .fill = fill,
            .ifEmpty = &node("empty") });
    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_REWARD_SYNC }, &Screen::refresh);
    listen({ kBackInGame }, [] { ShopManager::Instance()->requestShopBuyInfo(); });
    return true;
}

void CoinPurchaseScene::onEnter()
{
    Screen::onEnter();
    auto* shop = ShopManager::Instance();
    shop->setPurchaseDelegate(this);
    // order() sets this flag, so the first entry after an order requests the shop's data again.
    // Clearing the flag below keeps later entries from repeating the request.
    if (shop->getRefreshOnEnter())
        shop->requestShopBuyInfo();
    shop->setRefreshOnEnter(false);
}

void CoinPurchaseScene::onExit()
{
    ShopManager::Instance()->setPurchaseDelegate(nullptr);
    PagRequest::Instance()->Cancel(this);
    Screen::onExit();
}

void CoinPurchaseScene::refresh()
{
    scene()->setLableTTF("power_count", Character::Instance()->getVipLevel());
    scene()->setLableTTF("own_gold", Character::Instance()->getGoldString());
    showOrHide(*scene(), "vip_des", VipManager::Instance()->getVipChargeTips());
    reloadList("general_list");
}

void CoinPurchaseScene::onPurchaseResult()
{
    // The new list must be stored before refresh(), which only redraws the rows from m_products.
    m_products = ShopManager::Instance()->getPurchaseList(true);
    refresh();
}

void CoinPurchaseScene::order(const ZQPurchaseData& product)
{
    ShopManager::Instance()->setRefreshOnEnter(true);
    // The two conditions cover successive phases of an order: the wait for the order id, and then
    // the second in which the billing page opens. Without them, another tap could overwrite
    // m_ordered while its id is still on the way.
    if (PagRequest::Instance()->IsPending(this) || m_billing)
        return;
    // The request mentions only the product's price, and only an id is taken from the reply.
    // Everything else that the billing page needs comes from this copy.
    m_ordered = product;
    log("Requesting an order for %s", product.commodityId);
    PagRequest::Instance()->Request(this,
        format("%s/getOrderId/?Partition=%d&userid=%llu&amount=%d", CGame::getApiURL(),
            LoginManager::Instance()->getPardId(), UserManager::Instance()->getGuid(), product.price),
        kBillingTag);
}

void CoinPurchaseScene::HandleHttpData(const std::string& data, const std::string& tag)
{
    if (tag != kBillingTag)
        return;
    const auto answer = readOrderAnswer(data);
    // m_billing is still false here, so the player can order again right after reading the
    // message.
    if (answer.id.empty())
        return tip(answer.problem);
    m_billing = true;
    scheduleOnce(&CoinPurchaseScene::onBillingPageUp, 1);
    openBillingPage(m_ordered, answer.id);
}
