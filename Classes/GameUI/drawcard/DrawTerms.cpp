/*
 * Looks up the terms of a kind of draw, starts tenfold draws and keeps popups up to date. A
 * DrawTerms is a snapshot of the managers' values, so it has to be fetched again after a change.
 * followDraws brings that about by calling the popup's refresh.
 */
#include "GameUI/drawcard/DrawTerms.h"

#include "Framework/Reconnect.h"
#include "Framework/Screen.h"
#include "ModelManager/Character.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/protocol/CardDrawMessages.h"
#include "network/protocol/GodGeneralMessages.h"
#include "network/protocol/ServerCommand.h"

DrawTerms DrawTerms::of(DRAW_CARD_TYPE kind)
{
    auto* prices = GlobalManager::Instance();
    auto* draws = DrawCardManager::Instance();
    auto& event = draws->getGodGenInfo();
    switch (kind) {
    // There's no price for ten and no counter here, so these keep their defaults, 0 and empty.
    case kDrawRare: return { .price = prices->getDrawCardCostDi(), .isFree = draws->isFree(kind) };
    case kDrawEpic:
        return { prices->getDrawCardCostTian(), prices->getDrawCardCostTian10(), draws->isFree(kind),
            Character::Instance()->getTimesToDrawCard() };
    case kDrawGodGold:
        return { prices->getGodCardCostTian(), prices->getGodCardCostTian10(), draws->isFree(kind), event.times };
    default: return {};
    }
}

void DrawTerms::showCounter(ZQCCBNode& file) const
{
    // A counter of 0 shows "node_one", and 3 shows "node_more" with a 3. An empty counter fails
    // both tests, and the label gets a 0 that stays hidden.
    file.setChildVisible("node_one", counter && *counter < 1);
    file.setChildVisible("node_more", counter && *counter >= 1);
    file.setLableBMFont("label_times", counter.value_or(0));
}

int drawTickets()
{
    return InventoryManager::Instance()->getItemTotalOverlap(DrawCardManager::kTicketItem);
}

void drawTen(DRAW_CARD_TYPE kind)
{
    auto* draws = DrawCardManager::Instance();
    if (kind == kDrawEpic)
        draws->draw10card();
    else if (kind == kDrawGodGold)
        draws->draw10GodCard();
    else if (kind == kDrawTenCommon)
        draws->draw10cardFree();
}

void followDraws(Screen& popup)
{
    using namespace CProto;
    popup.listenDebounced(
        { ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERBAG_SYN, ZQCMD_CSC_GOD_GENERAL_INFO }, &Screen::refresh);
    // A new kind of draw request needs its command ID in this list, or the popup stays open when
    // its reply is lost.
    assumeDoneOnReconnect(popup,
        { ZQCMD_CSC_CARDLOTTERY_DRAWCS::GetCommandID(), ZQCMD_CSC_CARDLOTTERY_10_DRAWCS::GetCommandID(),
            ZQCMD_CSC_CARDLOTTERY_10_DRAW_RCS::GetCommandID(), ZQCMD_SC_GOD_CARD_10_DRAWCS::GetCommandID() },
        &Screen::close);
}
