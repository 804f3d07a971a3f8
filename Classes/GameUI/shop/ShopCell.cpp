/*
 * Fills a row of the store from a snapshot of an offer. Visibility is set for both outcomes of
 * each condition, so a cell that is filled again doesn't keep marks of its previous offer.
 */
#include "GameUI/shop/ShopCell.h"

#include "Base/TextIds.h"
#include "Base/TimeText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "ModelManager/Countdown.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/things/TreasureManager.h"

// The countdown has only two digits for hours, so longer times are shown in days.
static void showEndOfSale(ZQCCBNode& row, int64_t endTime)
{
    // 359999 seconds, which is 99:59:59. One second more switches from the clock to the text in
    // days.
    constexpr int kLongestOnClock = 100 * 3600 - 1;
    const int left = secondsUntil(endTime, CGame::Instance()->GetTime());
    row.setChildVisible("ending", endTime >= 0);
    row.setLabelTimerCnt("countdown", left);
    row.setChildVisible("countdown", left <= kLongestOnClock);
    row.setLableTTF("days", durationText(left));
    row.setChildVisible("days", left > kLongestOnClock);
}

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

    // Gifts never show their remaining stock. It only decides whether they're sold out.
    row.setChildVisible("limit", offer.limitToday >= 0 && !offer.isGift());
    row.setLableTTF("limit", StringManager::Format(kTextStockToday, offer.limitToday));
    showEndOfSale(row, offer.endTime);
    Cost::showPrice(row, "originalprice", offer.price);
    Cost::showPrice(row, "offerprice", offer.discountPrice);
    row.setChildVisible("discount", offer.isDiscounted);

    // Only a limit of exactly 0 closes a gift, since a negative one means no limit. Other goods
    // keep an active button even at 0.
    const bool soldOut = offer.isGift() && offer.limitToday == 0;
    row.setBtnEnable("action_btn", !soldOut);
    row.setLableBMFont("content_str", soldOut ? kTextSoldOut : kTextBuy);

    // Copies the two values it needs, because the tap comes long after the reference to the offer
    // may have become invalid.
    auto showInside = [isGift = offer.isGift(), item = offer.itemId] {
        if (!isGift)
            return ItemManager::Instance()->showItemDetailView(item, true);
        TreasureManager::Instance()->setGiftBoxData(kBoxItem, item);
        CGame::Instance()->ShowPopup(kGiftPreviewView);
    };
    bind({ { "shopitem_iconBtn", showInside }, { "view_btn", showInside } });
}
