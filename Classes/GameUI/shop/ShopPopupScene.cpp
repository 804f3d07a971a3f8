/*
 * Lets the player set a count, shows the total price and sends the purchase. init() fixes the
 * offer's id, and each refresh() looks the offer up again by that id, so the limit and the price
 * are current whenever a button, the timer or a store message triggers it.
 */
#include "GameUI/shop/ShopPopupScene.h"

#include "Base/TextIds.h"
#include "Framework/Reconnect.h"
#include "Framework/ResultTip.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/ThingIcon.h"
#include "GameUI/shop/ZQShopUIData.h"
#include "Model/store.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/protocol/ServerCommand.h"
#include "network/protocol/StoreMessages.h"

#include <algorithm>

bool ShopPopupScene::init()
{
    if (!loadScene("publish/Common/UI/shangcheng_goumai.ccbi"))
        return false;
    bind("closebtn", &Screen::close);
    auto* shop = ShopManager::Instance();
    auto* row = shop->getSelectedStoreItem() > 0 ? shop->getStorItemInfoByID(shop->getSelectedStoreItem()) : nullptr;
    scene()->setChildVisible("offer", row != nullptr);
    scene()->setChildVisible("empty", row == nullptr);
    // Without an offer, the popup shows its "empty" node and only the close button works, because
    // the timer and the other buttons are set up below.
    if (!row)
        return true;

    m_storeId = int(row->id());
    scene()->setLableTTF("itemlabel", StringManager::Format(kTextBuyThing, ZQShopUIData::of(*row).name));
    scene()->fitChildWidth("itemlabel", 480);
    scene()->setLableBMFont("label", kTextOk);
    if (auto item = findContent(kIconItem, int(row->itemid())))
        showThingPicture(*scene(), "icon", item->icon);
    bind({ { "button", &ShopPopupScene::onConfirm }, { "add", [this] { step(1); } }, { "reduce", [this] { step(-1); } },
        { "addplus", [this] { step(10); } }, { "reduceplus", [this] { step(-10); } } });
    schedule(&ShopPopupScene::updatePrice, 1);
    listen({ ZQCMD_SC_STORE_ITEMS_SYNC }, &Screen::refresh);
    listen({ ZQCMD_SC_HIGHLIGHT_TIP }, [this] { ResultTip::show(*this, ResultTip::create(kTextDone)); });
    assumeDoneOnReconnect(*this, { ZQCMD_CSC_BUY }, &Screen::close);
    return true;
}

void ShopPopupScene::refresh()
{
    auto* row = ShopManager::Instance()->getStorItemInfoByID(m_storeId);
    if (!row)
        return;
    const auto offer = ZQShopUIData::of(*row);
    // The inner max() keeps the upper bound from falling below 1, which std::clamp doesn't allow.
    // With a limit of 0, the count is therefore 1.
    if (offer.limitToday >= 0)
        m_count = std::clamp(m_count, 1, std::max(offer.limitToday, 1));
    scene()->setLableTTF("count", m_count);
    Cost::showPrice(*scene(), "cost", Character::Instance()->getGold(), int64_t(m_count) * offer.priceNow());
}

void ShopPopupScene::step(int by)
{
    // Integer division drops the remainder. By 10, a count of 1 gives 11 / 10 * 10 = 10, and 15
    // gives 20. By -10, 25 gives 15 / -10 * -10 = 10, and 10 gives 0, which is raised to 1. Steps
    // of one have no remainder.
    m_count = std::max((m_count + by) / by * by, 1);
    refresh();
}

void ShopPopupScene::onConfirm()
{
    ShopManager::Instance()->requestBuy(
        std::array { CProto::stStoreBuyItem { uint32_t(m_storeId), uint32_t(m_count) } });
}
