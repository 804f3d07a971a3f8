// The panel of the limited-time exchange. Each row is a trade: what the player gives is on the left, what they get on
// the right.

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/base/format.h"
#include "Extensions/ZQLabelTimer.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/InventoryListView.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/PrizeIcon.h"
#include "Model/activity.pb.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/activities/ExchangeManager.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"
#include "ModelManager/Character.h"
#include "ModelManager/Lookup.h"
#include "network/commands/Replies.h"
#include "network/protocol/ExchangeMessages.h"

using namespace engine;

namespace {

ExchangeManager* exchange()
{
    return ExchangeManager::Instance();
}

// The panel keeps no copy of the offers. Each cell, choice and trade looks its offer up in
// ExchangeManager by row, so every lookup must allow for a row that no longer exists. The request
// in onEnter is answered by ZQCMD_EXCHANGE_INFO, which runs showOffers; that sets the time and
// then calls refresh.
class ExchangeView : public HubPanel {
public:
    bool init() override;
    void onEnter() override;
    void refresh() override;

private:
    // The layout has one group of holders for each number of materials in this range, named
    // "3item" to "6item". An offer with fewer or more materials shows no group.
    static constexpr int kFewestSlots = 3, kMostSlots = 6;
    static constexpr float kNameWidth = 120;

    void showOffers();
    void fillOffer(SceneCell& cell, int row);
    ZQIconNode* makeMaterial(const ExchangeMaterialInfo& material, int row, int slot);
    void showResult(ZQCCBNode& file, const ExchangeManager::Offer& offer);
    void onChangeItem(const ExchangeMaterialInfo& material, int row, int slot);
    void onReceive(int row);
};

bool ExchangeView::init()
{
    if (!loadScene("publish/ui/youli/xianshi_dh_bg.ccbi"))
        return false;
    showList<SceneCell>("list",
        { .file = "publish/ui/youli/xianshi_dh_list.ccbi",
            .cellSize = { 620, 300 },
            .order = TableView::BottomUp,
            .count = [] { return int(exchange()->offers().size()); },
            .fill = [this](SceneCell& cell, int row) { fillOffer(cell, row); } });
    // Only this reply can change the period, so only it runs showOffers. The replies below change
    // what the player owns or has chosen, and for them refresh is enough.
    listen({ ZQCMD_EXCHANGE_INFO }, &ExchangeView::showOffers);
    listenDebounced({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERBAG_SYN, ZQCMD_CSC_SKILL_DATA, ZQCMD_SC_USERGENERAL_FULLDATA,
                        ZQCMD_SC_EMOTION_SYNC, ZQCMD_EXCHANGE },
        &Screen::refresh);
    return true;
}

void ExchangeView::onEnter()
{
    exchange()->requestExchangeList();
    HubPanel::onEnter();
}

void ExchangeView::refresh()
{
    scene()->setLableTTF("yingliang", Character::Instance()->getSilver());
    scene()->setLableTTF("jinqian", Character::Instance()->getGold());
    reloadList("list");
}

void ExchangeView::showOffers()
{
    auto* period = exchange()->period();
    if (!period)
        return;
    scene()->setLableTTF("xffl_time", *period);
    scene()->setChildVisible("xffl_time", true);
    scene()->fitChildWidth("xffl_time", 580);
    // The period is taken as start and end joined by one hyphen, so times[1] is the end. The dates
    // themselves must therefore contain no hyphen. Without a second part there's nothing to count
    // down to, and the timer is hidden.
    auto times = ZQStringTool::Split(*period, "-");
    auto& timer = node<ZQLabelTimer>("str_time");
    timer.setVisible(times.size() > 1);
    if (times.size() > 1) {
        auto left = ZQStringTool::stringToDatetime(times[1]) - CGame::Instance()->GetTime();
        timer.setType(kTimerWords);
        // An end that has already passed gives a negative difference, which becomes 0. The upper
        // limit keeps the 64-bit value from overflowing in the cast to int.
        timer.setCountDown(int(std::clamp<int64_t>(left, 0, INT32_MAX)));
    }
    refresh();
}

void ExchangeView::fillOffer(SceneCell& cell, int row)
{
    auto* offer = atIndex(exchange()->offers(), row);
    auto& file = *cell.scene();
    file.setVisible(offer);
    if (!offer)
        return;
    const int slots = int(offer->materials.size());
    // All groups are visited, not just the matching one, because the cell may have shown another
    // offer before. With 4 materials, "4item" becomes visible and the other three are hidden.
    for (int count = kFewestSlots; count <= kMostSlots; ++count) {
        auto& group = cell.node(format("%ditem", count));
        group.setVisible(count == slots);
        // The test of count inside the loop condition means that only the visible group gets
        // icons. The holders are tagged from 1, the materials are counted from 0.
        for (int slot = 0; count == slots && slot < count; ++slot)
            if (auto* holder = group.getChildByTag(slot + 1)) {
                // A cell is filled again after each reload, so the icons of the last filling must
                // go first or they would pile up.
                holder->removeAllChildren();
                if (auto* icon = makeMaterial(offer->materials[slot], row, slot))
                    holder->addChild(icon);
            }
    }
    showResult(file, *offer);
    cell.placeButton(
            "button", kRowButton, kTextTrade, [this, row] { onReceive(row); }, ButtonLook::Gold)
        .setBtnSwallEvent(kRowButton.button, false);
}

ZQIconNode* ExchangeView::makeMaterial(const ExchangeMaterialInfo& material, int row, int slot)
{
    constexpr Color kTooFew { 255, 80, 51 };
    auto& thing = material.thing;
    // An id of -1 marks a slot that names no particular thing. It's drawn from an empty Thing,
    // with a picture and the material's description in place of the real ones.
    const bool isOpen = thing.id == -1;
    auto* icon = makePrizeIcon(isOpen ? Thing {} : thing, material.needed, kNameWidth);
    if (!icon)
        return nullptr;
    if (isOpen) {
        icon->setIconSprite("publish/Equip/EquipIcon/JIAH.png");
        showPrizeName(*icon, material.description, kNameWidth);
    }
    // An open slot has nothing to count yet, so it shows 0 as owned. The owned amount is 64-bit
    // and is capped before the cast to int.
    icon->setCount(isOpen ? 0 : int(std::min<int64_t>(thing.owned(), INT32_MAX)), material.needed);
    // Missing silver or gold is marked on the name. Any other unmet material, including an open
    // slot, gets its count in the warning colour.
    if (!material.isMet() && !isOpen && (thing.kind == kIconSilver || thing.kind == kIconGold))
        icon->markNameShort();
    else if (!material.isMet())
        icon->setCountColor(kTooFew);
    // The capture copies the material, although it's a reference here, so the handler doesn't
    // depend on the offer list staying as it is.
    if (material.isChoice)
        icon->setButtonEvents(Handler::OnPress([=, this] { onChangeItem(material, row, slot); }).on(this));
    return icon;
}

void ExchangeView::showResult(ZQCCBNode& file, const ExchangeManager::Offer& offer)
{
    auto* info = VuzudIVArevovu::Instance()->getExchangeItemInfoByIndex(offer.index);
    // Only the first result of the trade is shown. If the trade is unknown or has no result, both
    // nodes are hidden.
    auto* result = info ? atIndex(info->exchangeresult(), 0) : nullptr;
    file.setChildVisible("rewardNode", result);
    file.setChildVisible("count", result);
    if (!result)
        return;
    Thing thing { _eIconTypeIndex(result->material_type()), result->material_id() };
    if (auto* icon = fillPlaceholder(file, "rewardNode", makePrizeIcon(thing, result->material_num(), kNameWidth)))
        icon->setBlingNodeVisible(true);
    // Type 0 has the text for a total number of trades; other types have the text for trades left
    // today.
    file.setLableTTF("count",
        StringManager::Format(
            result->exchange_time_type() == 0 ? kTextEventTradesLeft : kTextEventTradesLeftToday, offer.timesLeft));
}

void ExchangeView::onChangeItem(const ExchangeMaterialInfo& material, int row, int slot)
{
    auto* offer = atIndex(exchange()->offers(), row);
    if (!offer)
        return;
    // Keeps the offer's index instead of the pointer, which may no longer be valid when the player
    // has chosen. If row 2 held index 7 and now holds index 9, the choice is dropped, but the
    // listeners are still told.
    auto picked = [row, slot, index = offer->index](_eListTypeIndex, int id) {
        // The server may have replaced the offers while the player was choosing.
        if (auto* same = atIndex(exchange()->offers(), row); same && same->index == index)
            exchange()->setExcheItemId(row, slot, id);
        // Updates the panel through its listener, because a reconnect may have created a new panel.
        DataPacketHandler::Instance()->tellListeners(ZQCMD_EXCHANGE);
    };
    InventoryListView::showSeting(material.thing.kind, picked, material.quality, true);
    CGame::Instance()->ShowPopup(kThingChoiceView);
}

void ExchangeView::onReceive(int row)
{
    auto* offer = atIndex(exchange()->offers(), row);
    if (!offer)
        return;
    // A used-up trade is reported first, even if materials are missing too. Only a trade that
    // passes both checks is sent.
    if (offer->timesLeft == 0)
        ZQTipManager::Instance()->ShowConfrimDialog(kTextTradesUsedUp);
    else if (!std::ranges::all_of(offer->materials, &ExchangeMaterialInfo::isMet))
        ZQTipManager::Instance()->ShowConfrimDialog(kTextTradeTakesMore);
    else
        exchange()->requestExchange(row);
}

}

void addExchange()
{
    // The manager's parsers are registered here once and not by the panel, so they don't depend on
    // a panel being open.
    activityPanel(kExchangePanel) = { .create = [](int) { return make<ExchangeView>(); } };
    onReply(&ExchangeManager::parseZQCMD_EXCHANGE_INFO);
    onReply(&ExchangeManager::parseZQCMD_EXCHANGE);
}
