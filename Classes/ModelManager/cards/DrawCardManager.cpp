/*
 * Sends requests to draw generals, keeps the replies and opens the views that show them. A draw
 * function sends the request, and drawResult or draw10Result stores the reply and calls reveal. A
 * free single draw is remembered from request to reply, so that its countdown restarts only if the
 * server accepts it.
 */
#include "ModelManager/cards/DrawCardManager.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/Character.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/protocol/CardDrawMessages.h"
#include "network/protocol/GodGeneralMessages.h"

DrawCardManager* DrawCardManager::Instance()
{
    static DrawCardManager manager;
    return &manager;
}

void DrawCardManager::initData()
{
    m = {};
    m_freeDraw.reset();
    // Full waits keep these draws from counting as free until the real times arrive. kDrawGodGold
    // shares the countdown of kDrawGodFree.
    for (auto kind : { kDrawRare, kDrawEpic, kDrawGodFree })
        awaitNextFree(kind);
}

void DrawCardManager::drawOnce()
{
    // Recorded now because the type may change before the reply. A paid draw clears an older
    // record.
    m_freeDraw = isFree(m_type) ? std::optional(m_type) : std::nullopt;
    DataPacketFactory::SendDrawCard(m_type);
}

void DrawCardManager::draw10card()
{
    m_type = kDrawEpic;
    DataPacketFactory::SendDraw10Card();
}

void DrawCardManager::draw10GodCard()
{
    m_type = kDrawGodGold;
    DataPacketFactory::Send_ZQCMD_SC_GOD_CARD_10_DRAW();
}

void DrawCardManager::draw10cardFree()
{
    m_type = kDrawTenCommon;
    DataPacketFactory::Send_ZQCMD_CSC_CARDLOTTERY_10_DRAW_R();
}

void DrawCardManager::drawResult(const CProto::ZQCMD_CSC_CARDLOTTERY_DRAWSC& reply)
{
    // A refused draw mustn't restart the countdown.
    if (reply.result != 0)
        return m_freeDraw.reset();
    m.general = reply.general_id;
    m_souls = reply.souls;
    freeDrawMade();
    if (m_type == kDrawEpic)
        Character::Instance()->setTimesToDrawCard(reply.draw_counter);
    reveal(true);
}

void DrawCardManager::draw10Result(const CProto::ZQCMD_CSC_CARDLOTTERY_10_DRAWSC& reply)
{
    if (reply.result != 0)
        return;
    m.results = reply.results;
    m.shownResult = 0;
    Character::Instance()->setTimesToDrawCard(reply.draw_counter);
    reveal(false);
}

void DrawCardManager::reveal(bool single)
{
    m.single = single;
    refreshView(kCardDrawView);
    // Closing comes first, or it would close the new popup too.
    CGame::Instance()->ClosePopups();
    CGame::Instance()->ShowPopup(kRareCardView);
}

void DrawCardManager::backToResultView() const
{
    CGame::Instance()->ShowPopup(m.single ? kCardDrawResultView : kTenCardsResultView);
}

CProto::st10DrawResult DrawCardManager::getResult(int index) const
{
    auto* result = atIndex(m.results, index);
    // The -1 marks a missing card, as 0 would look like an id.
    return result ? *result : CProto::st10DrawResult { .general_id = -1 };
}

void DrawCardManager::setResultIndex(int index)
{
    if (index >= 0 && index < int(m.results.capacity))
        m.shownResult = index;
}

int DrawCardManager::untilFree(DRAW_CARD_TYPE kind) const
{
    switch (kind) {
    case kDrawRare: return m.nextRare.left();
    case kDrawEpic: return m.nextEpic.left();
    case kDrawGodFree:
    case kDrawGodGold: return m.god.nextFree.left();
    default: return -1;
    }
}

void DrawCardManager::awaitNextFree(DRAW_CARD_TYPE kind)
{
    // In seconds: 86400, so an epic draw waits 259200.
    constexpr int kDay = 24 * 60 * 60;
    if (kind == kDrawRare)
        setRareTime(kDay);
    else if (kind == kDrawEpic)
        setEpicTime(3 * kDay);
    else
        m.god.nextFree = Countdown(kDay);
}

void DrawCardManager::freeDrawMade()
{
    // Taking the record out makes a second call harmless. If the server has already sent a new
    // wait, isFree is false and that wait is kept.
    if (auto kind = std::exchange(m_freeDraw, std::nullopt); kind && isFree(*kind))
        awaitNextFree(*kind);
}

bool DrawCardManager::hasFreeCard() const
{
    return isFree(kDrawRare) || isFree(kDrawEpic) || InventoryManager::Instance()->getItemTotalOverlap(kTicketItem) > 0;
}

void DrawCardManager::parseGodInfo(const CProto::ZQCMD_CSC_GOD_GENERAL_INFOSC& reply)
{
    // The values follow the order of GodGeneralInfo's fields. A drawTimes of 10 is stored as 9,
    // and both 1 and 0 as 0.
    m.god = { reply.leftTime, Countdown(reply.freeLeftTime), std::max(reply.drawTimes, 1) - 1, reply.score,
        reply.rewardTaken };
}

void DrawCardManager::parseGodReward(const CProto::ZQCMD_CSC_GOD_GENERAL_REWARDSC& reply)
{
    // Here 1 means success, while in the draw replies it's 0.
    if (reply.result == 1)
        m.god.rewardTaken = 1;
}
