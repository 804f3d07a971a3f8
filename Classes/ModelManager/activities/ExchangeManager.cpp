/*
 * Joins the server's list of exchange offers with the table's materials, and records what the
 * player picks for the open slots. Request the list first, then fill the slots with
 * setExcheItemId, then call requestExchange. A row is a position in m.offers, whereas the server
 * knows an offer by its `index`.
 */
#include "ModelManager/activities/ExchangeManager.h"

#include "Model/activity.pb.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/ExchangeMessages.h"

#include <ranges>

ExchangeManager* ExchangeManager::Instance()
{
    static ExchangeManager manager;
    return &manager;
}

// Slots with a fixed material keep the table's id.
void ExchangeManager::setExcheItemId(int row, int slot, int id)
{
    auto* offer = atIndex(m.offers, row);
    if (auto* material = offer ? atIndex(offer->materials, slot) : nullptr; material && material->isChoice)
        material->thing.id = id;
}

void ExchangeManager::requestExchangeList()
{
    // Until an open exchange is reported, period() is null and there are no offers.
    m = {};
    DataPacketFactory::SendZQCMD_EXCHANGE_INFO(kExchangePanel);
}

void ExchangeManager::requestExchange(int row)
{
    auto* offer = atIndex(m.offers, row);
    if (!offer)
        return;
    // One id for each slot, in slot order. A slot without a choice sends -1.
    std::vector<int> ids;
    for (auto& material : offer->materials)
        ids.push_back(material.thing.id);
    DataPacketFactory::SendZQCMD_EXCHANGE(offer->index, ids);
}

void ExchangeManager::parseZQCMD_EXCHANGE_INFO(const CProto::ZQCMD_EXCHANGE_INFOSC& reply)
{
    constexpr int kOffers = 128, kSlots = 6, kPlayersChoice = 1;
    if (!reply.open)
        return;
    m = { .isOpen = true, .period = reply.timeText };
    auto* table = VuzudIVArevovu::Instance();
    for (auto [index, timesLeft] : reply.exchangeList | std::views::take(kOffers)) {
        auto* row = table->getExchangeItemInfoByIndex(index);
        // Skipped offers leave no gap, so later rows move up and a row can differ from its place
        // in the reply.
        if (!row)
            continue;
        auto& materials = m.offers.emplace_back(Offer { index, timesLeft }).materials;
        for (auto& slot :
            row->exchangeitems() | std::views::take(std::min(kSlots, table->getExchangeItemCountByIndex(index)))) {
            const bool isChoice = slot.exchange_type() == kPlayersChoice;
            materials.push_back({ { _eIconTypeIndex(slot.material_type()), isChoice ? -1 : slot.material_id() },
                slot.material_num(), isChoice, slot.material_quality(), slot.material_des() });
        }
    }
}

// Only the count changes, so the player's choices remain for the next exchange.
void ExchangeManager::parseZQCMD_EXCHANGE(const CProto::ZQCMD_EXCHANGESC& reply)
{
    for (auto& offer : m.offers)
        if (reply.result && offer.index == reply.entry.exchangeId)
            offer.timesLeft = reply.entry.count;
}
