// The part of GeneralManager that sorts generals and souls, and chooses the best general for a row of the formation.

#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralRecordLists.h"
#include "ModelManager/Power.h"

#include <algorithm>
#include <tuple>
#include <unordered_set>

namespace {

using general::generaldata;

// Holds all sort keys of one general, so that comparisons need no further lookups in the table.
struct TGeneralSortItem {
    int generalId, level, quality, qualityLevel;
};

// The defaulted comparison goes through the members in the order of their declaration, so moving a
// member changes how souls are sorted. Everything ascends, and false comes before true, so souls
// that can be summoned come last. Since soulIndex differs for each item, no two items are equal
// and an unstable sort still gives a fixed order.
struct TYuanshenSortItem {
    bool canSummon;
    int quality, qualityLevel, count, generalId, soulIndex;

    auto operator<=>(const TYuanshenSortItem&) const = default;
};

// A general without a row in the table gets quality 0 and quality level 1.
TGeneralSortItem sortItem(int id, int level)
{
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(id);
    return { id, level, info ? info->class_() : 0, info ? info->classlevel() : 1 };
}

// Takes the items by value because it sorts them in place, while orderGenerals passes the same
// list twice. Both orders ascend, and equal items keep their input order. A general of level 5 and
// quality 3 comes before one of level 9 and quality 1 by level, but after that one by quality.
std::vector<int> idsInOrder(std::vector<TGeneralSortItem> items, SORTTYPE order)
{
    if (order == kByLevel)
        std::ranges::stable_sort(items, {}, [](auto& it) { return std::tie(it.level, it.quality, it.qualityLevel); });
    else
        std::ranges::stable_sort(items, {}, [](auto& it) { return std::tie(it.quality, it.qualityLevel, it.level); });
    std::vector<int> ids(items.size());
    std::ranges::transform(items, ids.begin(), &TGeneralSortItem::generalId);
    return ids;
}

// The list of attributes can be shorter than the index asks for; a missing attribute counts as 0.
int baseAttribute(const generaldata& general, BaseAttribute which)
{
    return which < general.base_attr_basic_size() ? general.base_attr_basic(which) : 0;
}

// Returns the id of the general for whom `keysOf` returns the greatest value, or -1 if no value is above zero. If
// several generals have the same value, the first of them is returned.
template <class KeysOf>
int bestGeneral(std::span<const int> excluded, KeysOf keysOf)
{
    int best = -1;
    // The keys start at zero and are compared as tuples, from left to right. A general with keys
    // (0, 0, 5) therefore still beats the start value (0, 0, 0). The strict comparison keeps the
    // first of equals.
    std::invoke_result_t<KeysOf, const generaldata&> bestKeys {};
    for (auto& general : GeneralManager::Instance()->getDynamicList().general_data()) {
        // isIDinList returns a position, so 0 is a match as well.
        if (GeneralManager::isIDinList(excluded, general.generalid()) >= 0)
            continue;
        if (auto keys = keysOf(general); keys > bestKeys) {
            bestKeys = keys;
            best = general.generalid();
        }
    }
    return best;
}

}

// Both lists are made from the same filtered items and so have the same length, which is why
// callers can take their count from either one.
template <class Fits>
GeneralManager::Orders GeneralManager::orderGenerals(Fits fits) const
{
    std::vector<TGeneralSortItem> items;
    for (auto& general : m_records->player.general_data())
        if (auto item = sortItem(general.generalid(), general.level()); fits(item))
            items.push_back(item);
    return { idsInOrder(items, kByLevel), idsInOrder(items, kByQuality) };
}

void GeneralManager::filterSort(std::span<const int> excluded)
{
    // The set is built once, so that the whole span isn't searched again for each general.
    std::unordered_set<int> leftOut(excluded.begin(), excluded.end());
    m_sorted = orderGenerals([&](auto& item) { return !leftOut.contains(item.generalId); });
    m_sortCount = int(m_sorted.byLevel.size());
}

// Fills both orders, not just the one by level. The formation is only asked about a general when
// excludeUsed is true and the quality fits.
void GeneralManager::sortDynamicGeneralByLevelOnlyAtQuality(int quality, bool excludeUsed)
{
    auto isUsed = [formation = BattleArrayManager::Instance()](
                      int id) { return formation->isAnyGeneralsYuanhu(id) != -1 || formation->isGeneralOnBattle(id); };
    m_sorted = orderGenerals([&](auto& item) {
        return (quality == kAnyQuality || quality == item.quality) && !(excludeUsed && isUsed(item.generalId));
    });
    m_sortCount = int(m_sorted.byLevel.size());
}

// Lists the generals of the whole table, not those of the player. All get level 0, so quality and
// quality level decide, then the order in the table. Only byQuality is replaced; byLevel keeps
// what an earlier sort left there.
void GeneralManager::sortStaticeGeneralsByQuality()
{
    std::vector<TGeneralSortItem> items;
    for (auto& info : m_records->table.generals())
        items.push_back({ int(info.id()), 0, info.class_(), info.classlevel() });
    m_sortCount = int(items.size());
    m_sorted.byQuality = idsInOrder(std::move(items), kByQuality);
}

// Writes to lists of its own, which the two `_expect` getters read, so the lists in m_sorted stay
// as they were.
void GeneralManager::sort_except(int generalId)
{
    m_sortedExcept = orderGenerals([=](auto& item) { return item.generalId != generalId; });
    m_sortCount = getGeneralCount();
}

int GeneralManager::getGeneralIdBySortIndex_level(int position) const
{
    return numberAt(m_sorted.byLevel, position);
}

int GeneralManager::getGeneralIdBySortIndex_quality(int position) const
{
    return numberAt(m_sorted.byQuality, position);
}

int GeneralManager::getGeneralIdBySortIndex_level_expect(int position) const
{
    return numberAt(m_sortedExcept.byLevel, position);
}

int GeneralManager::getGeneralIdBySortIndex_quality_expect(int position) const
{
    return numberAt(m_sortedExcept.byQuality, position);
}

// Returns ids, not positions, in the order of the player's list. Generals of exactly `level` are
// included.
std::vector<int> GeneralManager::getLvLowerGenIndex(int level) const
{
    std::vector<int> ids;
    for (auto& general : m_records->player.general_data())
        if (general.level() <= level)
            ids.push_back(general.generalid());
    return ids;
}

int GeneralManager::isIDinList(std::span<const int> list, int id)
{
    auto found = std::ranges::find(list, id);
    return found == list.end() ? -1 : int(found - list.begin());
}

void GeneralManager::sortSouls(bool markSummonable)
{
    orderSouls(kAnyQuality, markSummonable);
}

void GeneralManager::sortDynamicSoulsByLevelOnlyAtQuality(int quality)
{
    orderSouls(quality, true);
}

// A soul whose general isn't in the table is listed only for kAnyQuality, and then counts as
// quality 1. Without markSummonable the first sort key is false for all, so the order begins with
// quality.
void GeneralManager::orderSouls(int quality, bool markSummonable)
{
    std::vector<TYuanshenSortItem> items;
    for (int position = 0; position < getSoulCount(); ++position) {
        auto& souls = m_records->player.soul_data(position);
        int id = souls.containerindex();
        auto* info = getGeneralInfoByID(id);
        if (quality == kAnyQuality || (info && info->class_() == quality))
            items.push_back({ markSummonable && canSummon(id), info ? info->class_() : 1, info ? info->classlevel() : 1,
                souls.count(), id, position });
    }
    std::ranges::sort(items);
    m_sortedSouls.resize(items.size());
    // Stores positions in the player's list of souls, not ids, so the souls must be sorted again
    // after that list changes.
    std::ranges::transform(items, m_sortedSouls.begin(), &TYuanshenSortItem::soulIndex);
    m_sortCount = int(items.size());
}

int GeneralManager::getSortedSoulIndexBySortIndex(int position) const
{
    return numberAt(m_sortedSouls, position);
}

// Health only matters between equal defences, then level, then power.
int GeneralManager::getDefenceBestGeneralId(std::span<const int> excluded) const
{
    return bestGeneral(excluded, [](const generaldata& general) {
        return std::tuple { baseAttribute(general, kAttrDefence), baseAttribute(general, kAttrHealth), general.level(),
            weightedPower(general.base_attr_basic()) };
    });
}

int GeneralManager::getZhandouliBestGeneralId(std::span<const int> excluded) const
{
    return bestGeneral(excluded, [](const generaldata& general) {
        return std::tuple { weightedPower(general.base_attr_basic()), general.level() };
    });
}

// Spirit decides, then attack, then a sum in which speed counts tenfold: health 100, attack 20,
// defence 30, spirit 40 and speed 5 give 240. The 64-bit type keeps the sum from overflowing.
int GeneralManager::getLingBestGeneralId(std::span<const int> excluded) const
{
    return bestGeneral(excluded, [](const generaldata& general) {
        auto attribute = [&](BaseAttribute which) { return int64_t(baseAttribute(general, which)); };
        int64_t sum = attribute(kAttrHealth) + attribute(kAttrAttack) + attribute(kAttrDefence) + attribute(kAttrSpirit)
            + 10 * attribute(kAttrSpeed);
        return std::tuple { attribute(kAttrSpirit), attribute(kAttrAttack), sum };
    });
}
