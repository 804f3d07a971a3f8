#include "GameUI/shop/ShopCell.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/Countdown.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/things/TreasureManager.h"

void ShopCell::setShopUIInfo(const ZQShopUIData& offer)
{
    auto& row = *scene();
    row.setChildVisible("juanzhou1_icon", !offer.icon.empty());
    if (!offer.icon.empty())
        row.setSprite("juanzhou1_icon", Pictures::goodsIcon(offer.icon));
    row.setChildVisible("newicon", offer.isNew);
    row.setLableTTF("namelabel", offer.name);
    row.fitChildWidth("namelabel", 390);
    row.setLableTTF("deslabel", offer.shortDescription);

    row.setChildVisible("limit", offer.limitToday >= 0 && !offer.isGift());
    row.setLableTTF("limit", StringManager::Format(STR_CONST(307), offer.limitToday));
    row.setChildVisible("ending", offer.endTime >= 0);
    row.setLabelTimerCnt("countdown", secondsUntil(offer.endTime, CGame::Instance()->GetTime()));
    row.setLableTTF("originalprice", offer.price);
    row.setLableTTF("offerprice", offer.discountPrice);
    row.setChildVisible("discount", offer.isDiscounted);

    const bool soldOut = offer.isGift() && offer.limitToday == 0;
    row.setBtnEnable("action_btn", !soldOut);
    row.setLableBMFont("content_str", STR_CONST(soldOut ? 464 : 223));

    auto showInside = [isGift = offer.isGift(), item = offer.itemId] {
        if (!isGift)
            return ItemManager::Instance()->showItemDetailView(item, true);
        TreasureManager::Instance()->setGiftBoxData(kBoxItem, item);
        CGame::Instance()->ShowPopup(kGiftPreviewView);
    };
    bind({ { "shopitem_iconBtn", showInside }, { "view_btn", showInside } });
}
