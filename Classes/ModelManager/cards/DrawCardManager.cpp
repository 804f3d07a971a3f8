#include "ModelManager/cards/DrawCardManager.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/Character.h"
#include "ModelManager/Countdown.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/protocol/CardDrawMessages.h"
#include "network/protocol/GodGeneralMessages.h"

namespace {

constexpr int kDay = 24 * 60 * 60;

// A wait that has passed may come as a negative number.
int64_t momentIn(uint64_t seconds)
{
    return CGame::Instance()->GetTime() + std::clamp<int64_t>(int64_t(seconds), 0, INT32_MAX);
}

}

DrawCardManager* DrawCardManager::Instance()
{
    static DrawCardManager manager;
    return &manager;
}

// Until the server tells, nothing is free.
void DrawCardManager::initData()
{
    m = {};
    setRareTime(kDay);
    setEpicTime(3 * kDay);
}

bool DrawCardManager::isFree() const
{
    return (m_type == kDrawRare && getRareTime() == 0) || (m_type == kDrawEpic && getEpicTime() == 0);
}

void DrawCardManager::drawOnce()
{
    m_wasFree = isFree();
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
    if (reply.result != 0)
        return;
    m.general = reply.general_id;
    m_souls = reply.souls;
    if (m_wasFree && isFree()) // when the next free one will come may be told later
        m_type == kDrawRare ? setRareTime(kDay) : setEpicTime(3 * kDay);
    if (m_type == kDrawEpic)
        Character::Instance()->setTimesToDrawCard(reply.draw_counter);
    reveal(true);
}

void DrawCardManager::draw10Result(const CProto::ZQCMD_CSC_CARDLOTTERY_10_DRAWSC& reply)
{
    if (reply.result != 0)
        return;
    m.results = reply.results;
    Character::Instance()->setTimesToDrawCard(reply.draw_counter);
    reveal(false);
}

void DrawCardManager::reveal(bool single)
{
    m.single = single;
    refreshView(kCardDrawView);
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
    return result ? *result : CProto::st10DrawResult { .general_id = -1 };
}

void DrawCardManager::setResultIndex(int index)
{
    if (index >= 0 && index < int(m.results.capacity))
        m.shownResult = index;
}

int DrawCardManager::getRareTime() const
{
    return secondsUntil(m.rareMoment, CGame::Instance()->GetTime());
}

int DrawCardManager::getEpicTime() const
{
    return secondsUntil(m.epicMoment, CGame::Instance()->GetTime());
}

void DrawCardManager::setRareTime(uint64_t seconds)
{
    m.rareMoment = momentIn(seconds);
}

void DrawCardManager::setEpicTime(uint64_t seconds)
{
    m.epicMoment = momentIn(seconds);
}

bool DrawCardManager::hasFreeCard() const
{
    return getRareTime() == 0 || getEpicTime() == 0
        || InventoryManager::Instance()->getItemTotalOverlap(kTicketItem) > 0;
}

void DrawCardManager::parseGodInfo(const CProto::ZQCMD_CSC_GOD_GENERAL_INFOSC& reply)
{
    m.god = { reply.leftTime, reply.freeLeftTime, std::max(reply.drawTimes, 1) - 1, reply.score, reply.rewardTaken };
}

void DrawCardManager::parseGodReward(const CProto::ZQCMD_CSC_GOD_GENERAL_REWARDSC& reply)
{
    if (reply.result == 1)
        m.god.rewardTaken = 1;
}
