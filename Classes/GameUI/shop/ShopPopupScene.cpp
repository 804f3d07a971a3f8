#include "GameUI/shop/ShopPopupScene.h"

#include "Base/TextIds.h"
#include "Framework/ComingBack.h"
#include "Framework/ResultTip.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/RestButton.h"
#include "GameUI/common/ThingIcon.h"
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
    if (!row)
        return true;

    m_offer = ZQShopUIData::of(*row);
    scene()->setLableTTF("itemlabel", StringManager::Format(kTextBuyThing, m_offer.name));
    scene()->fitChildWidth("itemlabel", 480);
    scene()->setLableBMFont("label", kTextOk);
    if (auto item = findContent(kIconItem, m_offer.itemId))
        showThingPicture(*scene(), "icon", item->icon);
    bind({ { "button", &ShopPopupScene::onConfirm }, { "add", [this] { step(1); } }, { "reduce", [this] { step(-1); } },
        { "addplus", [this] { step(10); } }, { "reduceplus", [this] { step(-10); } } });
    listen({ ZQCMD_SC_HIGHLIGHT_TIP }, [this] { ResultTip::show(*this, ResultTip::create(kTextDone)); });
    onMaybeDone(*this, { ZQCMD_CSC_BUY }, &Screen::close);
    return true;
}

void ShopPopupScene::refresh()
{
    scene()->setLableTTF("count", m_count);
    Cost::showPrice(*scene(), "cost", Character::Instance()->getGold(), int64_t(m_count) * m_offer.priceNow());
}

void ShopPopupScene::step(int by)
{
    m_count = (m_count + by) / by * by;
    if (m_offer.limitToday >= 0)
        m_count = std::min(m_count, m_offer.limitToday);
    m_count = std::max(m_count, 1);
    refresh();
}

void ShopPopupScene::onConfirm()
{
    restButton(*scene(), "button"); // only the store closes this popup after a purchase
    ShopManager::Instance()->requestBuy(
        std::array { CProto::stStoreBuyItem { uint32_t(m_offer.storeId), uint32_t(m_count) } });
}
