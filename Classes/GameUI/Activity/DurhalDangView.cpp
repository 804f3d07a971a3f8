// The panel of the limited-time store. It also lists the players who got an offer for free.

#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/PrizeIcon.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/activities/DurhalManager.h"
#include "ModelManager/Lookup.h"
#include "network/commands/Replies.h"

using namespace CProto;
using namespace engine;

namespace {

DurhalManager* limitedStore()
{
    return DurhalManager::Instance();
}

// A negative limit means that there is none. A count of 3 with a limit of 10 shows both numbers,
// while a limit of -1 gives the text for unlimited offers. A limit of 0 is still a limit.
std::string countAgainstLimit(int count, int limit)
{
    return limit >= 0 ? StringManager::Format(kTextOutOf, count, limit) : StringManager::GetString(kTextNoStoreLimit);
}

// Fills one row of the store. Each offer has two counters with limits: the second is shown beside
// the name, the first in a label of its own.
void fillLimitedOffer(SceneCell& row, int index)
{
    constexpr int kShownGoods = 4;
    auto* offer = limitedStore()->getStoreItemByIndex(index);
    auto& file = *row.scene();
    file.setVisible(offer);
    if (!offer)
        return;
    for (int i = 0; i < kShownGoods; ++i) {
        auto* goods = atIndex(offer->items, i);
        // A place beyond the last item, or an item without a kind or an id, gets no icon. The
        // members are numbered from 1, so the first item goes to itemnode1.
        fillPlaceholder(file, format("itemnode%d", i + 1),
            goods && goods->kind && goods->id
                ? makePrizeIcon({ _eIconTypeIndex(goods->kind), int(goods->id) }, int(goods->count), 98)
                : nullptr);
    }
    showUntrustedLine(file, "itemDesTextView",
        StringManager::Format(
            kTextOfferWithCount, std::string(offer->name), countAgainstLimit(offer->count2, offer->limit2)),
        400);
    file.setLableTTF("itemCountTextView", countAgainstLimit(offer->count1, offer->limit1));
    file.setLableTTF("itemPriceTextView", Cost::textWith(kTextGoldPrice, { Cost::priceText(offer->price) }));

    // There are three cases. With `none`, the buy button, its caption and the count are hidden.
    // With `disabled`, they are visible, but the button can't be pressed and reads "sold out". In
    // any other state the offer can be bought. The free button doesn't depend on the state.
    const bool isForSale = offer->state != ButtonStatus::none, isSoldOut = offer->state == ButtonStatus::disabled;
    for (auto* member : { "buyButton", "itemCountTextView", "cell_des1" })
        file.setChildVisible(member, isForSale);
    file.setBtnEnable("buyButton", isForSale && !isSoldOut);
    file.setLableBMFont("cell_des1", isSoldOut ? kTextSoldOut : kTextBuy);
    // The buy button copies the offer's id, so it needs no pointer to an offer that newer data may
    // replace. The free button stores its row in the manager before the popup opens, because the
    // popup is given no parameters.
    row.bind({ { "buyButton", [id = int(offer->id)] { limitedStore()->requestZQCMD_CSC_TIMELIMIT_STORE_BUY(id); } },
        { "freeButton", [index] {
             limitedStore()->setSelectIndex(index);
             CGame::Instance()->ShowPopup(kLimitedStoreFreeView);
         } } });
}

// Tells the manager that the store is open for as long as the panel is on stage. `init` only
// registers the listeners; the texts and the list are set up in `showStore` once the store's data
// has come. After a purchase, reloading the list is enough.
class DurhalDangView : public HubPanel {
public:
    bool init() override
    {
        if (!loadScene("publish/ui/youli/dhd_bg.ccbi"))
            return false;
        listen({ ZQCMD_CSC_TIMELIMIT_STORE_INFO }, &DurhalDangView::showStore);
        listen({ ZQCMD_CSC_TIMELIMIT_STORE_BUY }, [this] { reloadList("listView"); });
        return true;
    }
    void onEnter() override
    {
        HubPanel::onEnter();
        limitedStore()->setOpen(true);
        // Sent at each entry, so a player who returns to the panel gets current offers.
        limitedStore()->requestZQCMD_CSC_TIMELIMIT_STORE_INFO();
    }
    void onExit() override
    {
        limitedStore()->setOpen(false);
        HubPanel::onExit();
    }

private:
    void showStore()
    {
        scene()->setLableTTF("desTextView", limitedStore()->getDescription());
        showUntrustedLine(*scene(), "timeTextView", limitedStore()->getTimeText(), 568);
        showList<SceneCell>("listView",
            { .file = "publish/ui/youli/dhd_list.ccbi",
                .cellSize = { 604, 190 },
                .order = TableView::BottomUp,
                .count = [] { return limitedStore()->getStoreItemCount(); },
                .fill = fillLimitedOffer,
                .ifEmpty = &node("no_offers") });
    }
};

// Fills one row of the list of players who got the selected offer for free.
void fillLuckyBuyer(SceneCell& row, int index)
{
    auto* buyer = limitedStore()->getFreeItemByIndex(index);
    auto& file = *row.scene();
    file.setVisible(buyer);
    if (!buyer)
        return;
    // The icon gets the player's data only if it has found its place in the row.
    if (auto* icon = fillPlaceholder(file, "itemnode1", ZQIconNode::createForRow()))
        icon->setPlayerIcon(buyer->guid, buyer->avatarId, buyer->name);
    showUntrustedLine(file, "nameLabel", std::string(buyer->name), 310);
    showUntrustedLine(file, "freeLabel", std::string(buyer->freeText), 400);
    file.setChildVisible("vip", buyer->vipLevel > 0);
    if (buyer->vipLevel > 0)
        file.setSpriteFrame("vip", vipFrame(buyer->vipLevel));
    // The badge follows the name, so this must come after the name's text is set. With the name at
    // 100 and a width of 150, the badge is placed at 266.
    file.setChildPosX("vip", row.node("nameLabel").getPositionX() + file.getChildContentSize("nameLabel").width + 16);
}

// Shows the buyers of the offer whose free button was pressed. That button must have set the
// selected index before this view is created. The dialog registers no listener of its own for new
// store data.
class DurhalFreeDialog : public Screen {
public:
    bool init() override
    {
        if (!loadScene("publish/ui/youli/dhd_bg_dj.ccbi"))
            return false;
        bind({ { "closebtn", &Screen::close } });
        showList<SceneCell>("listView",
            { .file = "publish/ui/youli/dhd_list_qd.ccbi",
                .cellSize = { 562, 130 },
                .order = TableView::BottomUp,
                .count = [] { return limitedStore()->getFreeItemCount(); },
                .fill = fillLuckyBuyer,
                .ifEmpty = &node("nobody") });
        fitWindow(*scene(), "listView", 260);
        return true;
    }
};

}

// The panel is created by the hub, while the list of buyers is a view with an id, because
// `ShowPopup` opens it. Replies are parsed by the manager, from which both then read.
void addLimitedStore()
{
    activityPanel(kLimitedStorePanel) = { .create = [](int) { return make<DurhalDangView>(); } };
    ViewRegistry::add<DurhalFreeDialog>(kLimitedStoreFreeView);
    onReply(&DurhalManager::parseZQCMD_CSC_TIMELIMIT_STORE_INFOSC);
    onReply(&DurhalManager::parseZQCMD_CSC_TIMELIMIT_STORE_BUYSC);
}
