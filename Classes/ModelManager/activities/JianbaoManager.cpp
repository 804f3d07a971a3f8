/*
 * Combines a local table of displayed treasures with the score, log and offers that the server
 * sends. A query reply replaces the whole state and a list reply all offers, while an exchange
 * reply changes only the score left and the offers it names. ReleaseData drops the server's data
 * but keeps the table, which readLocalData fills. The log text is built anew on each call from the
 * item names and link types below.
 */
#include "ModelManager/activities/JianbaoManager.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "Extensions/UntrustedText.h"
#include "Model/jtjb.pb.h"
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/things/ThingLookup.h"

using namespace CProto;

JianbaoManager* JianbaoManager::Instance()
{
    static JianbaoManager manager;
    return &manager;
}

JianbaoManager::JianbaoManager()
    : m_table(std::make_unique<jtjb::jtjblist>())
{
}

// Defined here because unique_ptr needs the complete jtjblist to delete it, and the header only
// declares that class.
JianbaoManager::~JianbaoManager() = default;

int JianbaoManager::readLocalData()
{
    ModelParseUtil::loadTable(*m_table);
    return 0;
}

const jtjb::zbshow* JianbaoManager::getZhibaoByIndex(int index) const
{
    return atIndex(m_table->showinfo(), index);
}

std::string JianbaoManager::getJianbaoRankRateStr() const
{
    return m.state.rank_rate > 0 ? StringManager::Format(kTextTopPercent, m.state.rank_rate) : "";
}

std::string JianbaoManager::getJianbaoLogRichDescStr() const
{
    std::string log;
    // Walks backwards to put the last entry first. For an empty log, i starts at -1 and the result
    // is empty.
    for (int i = int(m.state.log.size()) - 1; i >= 0; --i) {
        auto& find = m.state.log[i];
        const int type = int(find.item_type), id = int(find.item);
        // The name becomes part of a rich text, where markup in it would be read like the log's
        // own <N>.
        log += StringManager::Format(kTextSomebodyFound, withoutMarkup(std::string(find.name)),
            std::to_string(find.player), engine::format("%s*%d", getJianbaoItemName(type, id), find.count),
            getJianbaoItemLinkType(type, id), int64_t(find.item));
        // Separates the entries without a break after the last one: three entries get two breaks.
        if (i > 0)
            log += "<N>";
    }
    return log;
}

std::string JianbaoManager::getJianbaoItemName(int type, int id)
{
    const auto thing = ThingLookup::exchange(type, id);
    const auto content = thing.find();
    if (!content)
        return {};
    // A soul or a fragment has the name of the thing it belongs to, so a suffix tells them apart.
    switch (thing.mark()) {
    case Thing::kSoul: return content->name + StringManager::GetString(kTextSouls);
    case Thing::kFragment: return content->name + StringManager::GetString(kTextFragment);
    default: return content->name;
    }
}

int JianbaoManager::getJianbaoItemLinkType(int type, int id)
{
    const auto thing = ThingLookup::exchange(type, id);
    switch (thing.kind) {
    // Items with a negative id have no link, although their kind does.
    case kIconItem: return thing.id < 0 ? -1 : 1;
    case kIconEquipment: return 2;
    case kIconGeneral: return 3;
    case kIconSoul: return 4;
    case kIconSkill: return 6;
    case kIconSkillFragment: return 7;
    case kIconGift: return 8;
    default: return -1;
    }
}

const stExchangeInfo* JianbaoManager::getExchangeItemByIndex(int index) const
{
    // With five offers, index 0 gives entry 4 and index 4 gives entry 0. Index 5 becomes -1, which
    // is no offer.
    return atIndex(m.offers, getExchangeListCount() - 1 - index);
}

void JianbaoManager::getAward()
{
    DataPacketFactory::SendJianbaoExchangeList();
}

void JianbaoManager::exchangeItem(int offerId)
{
    DataPacketFactory::SendJianbaoExchangeOpt(offerId);
}

void JianbaoManager::parseJianbaoExchangeResult(const ZQCMD_JTJB_EXCHANGESC& reply)
{
    if (reply.result != 0)
        return;
    // Only the spendable part changes; the total score stays as the last query reported it.
    m.state.score_left = reply.score_left;
    // Overwrites offers in place, so that their indexes stay the same. A changed offer that isn't
    // in the list is ignored.
    for (auto& changed : reply.changed)
        for (auto& offer : m.offers)
            if (offer.exchangeId == changed.exchangeId)
                offer = changed;
}
