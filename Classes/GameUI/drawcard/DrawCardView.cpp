/*
 * Runs the store's three tabs. The open tab is kept in ShopManager, so it survives this screen and
 * other screens can choose it. Opening a tab leads through onTab to reloadOffers, which refills
 * m_goods or m_gifts and redraws the list that reads from that vector. While the screen is entered
 * it's also the ShopManager's delegate, and a successful purchase comes back through onBuyResult.
 * Player data from the server triggers refresh, and a timer updates the countdowns.
 */
#include "GameUI/drawcard/DrawCardView.h"

#include "Base/TextIds.h"
#include "Base/TimeText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/drawcard/DrawTerms.h"
#include "ModelManager/Character.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/trade/GiftManager.h"
#include "network/protocol/ServerCommand.h"
#include "network/protocol/StoreMessages.h"

#include <algorithm>

using namespace engine;

namespace {

void drawOneOf(DRAW_CARD_TYPE kind)
{
    DrawCardManager::Instance()->setType(kind);
    DrawCardManager::Instance()->drawOnce();
}

void choosePremiumDraw()
{
    // The popup reads this type in its init to tell a premium draw from one of the divine
    // generals' event, so it must be set first.
    DrawCardManager::Instance()->setType(kDrawEpic);
    CGame::Instance()->ShowPopup(kCardDrawPopupView);
}

void onJumpToCharge()
{
    // When the guest check returns true, the recharge screen doesn't open.
    if (!LoginManager::Instance()->checkGuestInchargeTips())
        CGame::Instance()->ShowPopup(kRechargeView);
}

}

bool DrawCardView::init()
{
    if (!initCCBRoot("publish/Common/UI/chouka_bg.ccbi"))
        return false;
    std::vector<TabStrip::Tab> tabs;
    for (int i = 1; i <= 3; ++i)
        tabs.push_back({ .holder = format("tab_0%d_node", i),
            .page = format("tab_node_0%d", i),
            .button = format("tab_0%d_btn", i),
            .events = kTouchUp });
    m_tabs.setUp(*this, std::move(tabs), &DrawCardView::onTab);
    bind({ { "btn_cancel", onJumpToCharge, kTouchUp }, { "btn_draw_01", [] { drawOneOf(kDrawCommon); } },
        { "btn_draw_02", [] { drawOneOf(kDrawRare); } }, { "btn_draw_03", choosePremiumDraw } });
    Cost::showPrice(*scene(), "cost_di", DrawTerms::of(kDrawRare).price);
    Cost::showPrice(*scene(), "cost_tian", DrawTerms::of(kDrawEpic).price);
    // Both vectors are still empty here. They're filled when onEnter opens a goods or gift tab, or
    // when the player changes to one.
    showOffers("tablelist", m_goods);
    showOffers("giftlist", m_gifts);

    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERBAG_SYN }, &Screen::refresh);
    // Shows the new offers when they arrive, which may be after the reply to a purchase.
    listen({ ZQCMD_SC_STORE_ITEMS_SYNC }, &DrawCardView::reloadOffers);
    schedule(&DrawCardView::updateTime, 0.25f); // so often that the countdowns don't skip a second
    tellGuideOnEnter();
    return true;
}

void DrawCardView::onEnter()
{
    // The tab is opened at each entry and not in init, so a tab chosen while the screen was away
    // takes effect.
    ShopManager::Instance()->setShopDelegate(this);
    openRememberedTab();
    CCBCommonView::onEnter();
}

void DrawCardView::onExit()
{
    CCBCommonView::onExit();
    // Clears the pointer so that the manager doesn't report a purchase to a screen that has been
    // left.
    ShopManager::Instance()->setShopDelegate(nullptr);
}

// A popup above this screen may have set another tab in the ShopManager. If so, opens that tab.
void DrawCardView::onForGround()
{
    if (ShopManager::Instance()->getDrawCardTab() != m_tabs.selected())
        openRememberedTab();
}

void DrawCardView::openRememberedTab()
{
    // A remembered value outside the tabs is moved to the nearest one: -1 opens kDrawTab and 7
    // opens kGiftTab.
    m_tabs.open(std::clamp<int>(ShopManager::Instance()->getDrawCardTab(), kDrawTab, kGiftTab));
}

void DrawCardView::onTab(int tab)
{
    // Keeps the manager in step with the strip, so that onForGround sees a difference only when
    // something else has set a tab.
    ShopManager::Instance()->setDrawCardTab(tab);
    reloadOffers();
}

void DrawCardView::refresh()
{
    auto* player = Character::Instance();
    scene()->setLableBMFont("vip", format("V%s%d", StringManager::GetString(kTextRestOfVip), player->getVipLevel()));
    scene()->setLableTTF("own_gold", player->getGoldString());
    scene()->setLableTTF("own_silver", player->getSilverString());
    scene()->setLableTTF("own_01", drawTickets());
    updateTime();
}

void DrawCardView::updateTime(float)
{
    auto* draws = DrawCardManager::Instance();
    for (auto [number, left] : { std::pair { 1, draws->getRareTime() }, { 2, draws->getEpicTime() } }) {
        scene()->setLableTTF(format("time_0%d", number), clockText(left));
        // A countdown at 0 or below means that the draw is free, so exactly one of the two nodes
        // is visible.
        scene()->setChildVisible(format("node_pay_0%d", number), left > 0);
        scene()->setChildVisible(format("node_free_0%d", number), left <= 0);
    }
}

void DrawCardView::showOffers(const char* list, const std::vector<ZQShopUIData>& offers)
{
    // The list keeps a reference to the vector, so `offers` must be a member that lives as long as
    // the list. A temporary would leave it dangling.
    auto fill = [this, &offers](ShopCell& cell, int row) {
        auto& offer = offers[size_t(row)];
        cell.setShopUIInfo(offer);
        // The id and tab are copied, because reloadOffers replaces the vector's elements while the
        // button may still exist.
        cell.bind("action_btn", [this, id = offer.storeId, tab = offer.tab] { onShopBtn(id, tab); });
    };
    showList<ShopCell>(list,
        { .cellSize = ShopCell::kSize,
            .count = [&offers] { return int(offers.size()); },
            .fill = fill,
            .ifEmpty = &node(std::string(list) + "_empty") });
}

void DrawCardView::reloadOffers()
{
    // The draw tab has no list of offers.
    if (m_tabs.selected() == kDrawTab)
        return;
    const bool gifts = m_tabs.selected() == kGiftTab;
    (gifts ? m_gifts : m_goods) = ZQShopUIData::onSale(gifts);
    // Comes after the assignment, since the list takes its row count and contents from the vector.
    reloadList(gifts ? "giftlist" : "tablelist");
}

void DrawCardView::onShopBtn(int storeId, int tab)
{
    auto* shop = ShopManager::Instance();
    shop->setSelectedStoreItem(storeId);
    // The last two digits of a VIP gift's id are the level it needs: an id of 1305 would need
    // level 5. For other tabs the number isn't used.
    const int vipLevel = storeId % 100;
    if (tab == ZQShopUIData::kGoods)
        CGame::Instance()->ShowPopup(kShopItemView);
    else if (tab == ZQShopUIData::kVipGift && Character::Instance()->getVipLevel() < vipLevel)
        offerRecharge(StringManager::Format(kTextGiftNeedsVip, vipLevel));
    else if (tab == ZQShopUIData::kRechargeGift && !GiftManager::Instance()->hasRecharged())
        offerRecharge(StringManager::GetString(kTextRechargeForGift));
    else if (storeId >= 1)
        shop->requestBuy(std::array { CProto::stStoreBuyItem { uint32_t(storeId), 1 } });
}

void DrawCardView::offerRecharge(const std::string& reason)
{
    ask({ .text = reason, .left = { kTextGoRecharge, onJumpToCharge }, .right = { kTextCancel } });
}

void DrawCardView::onBuyResult(int result)
{
    // After a failed purchase, the item popup stays open and the lists stay as they are.
    if (result != 0)
        return;
    refresh();
    reloadOffers();
    CGame::Instance()->ClosePopup(kShopItemView);
}
