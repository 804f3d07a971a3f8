/*
 * Turns the album's table, the player's generals and equipment, and the claimed award counts into
 * pages, totals and the next award of a series. readLocalData loads the table and the claims, and
 * a server message later replaces the claims. Card totals come from initCardCollectNum and hold
 * until its next call, while the award checks count generals afresh. The lists of shown series
 * point into the loaded table, so they have to be emptied whenever the table is cleared or
 * reloaded.
 */
#include "ModelManager/cards/CardCollectManager.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/card_gallery.pb.h"
#include "Model/cardCollectReward.pb.h"
#include "Model/equip.pb.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "Model/lostgeneral.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/PlayerInfoMessages.h"

#include <algorithm>

using card_gallery::collectawardinfo;
using card_gallery::seriesinfo;

namespace {

using Album = CardCollectManager;

constexpr int kNoCategory = -1;

int categoryOfSeries(int series)
{
    // 205 gives category 1 and slot 5. 311 is rejected because its slot would be 11, and 99
    // because its category would be -1.
    int category = series / 100 - 1;
    return category >= 0 && category < Album::kCategories && series % 100 < Album::kSeriesSlots ? category
                                                                                                : kNoCategory;
}

// Returns a series' id, or 0 if the album has no such category or slot.
int seriesAt(int category, int slot)
{
    // 0 can stand for "no such series" because the smallest real id is 100, for category 0 and
    // slot 0.
    bool inside = category >= 0 && category < Album::kCategories && slot >= 0 && slot < Album::kSeriesSlots;
    return inside ? 100 * (category + 1) + slot : 0;
}

bool isSeriesOfGenerals(int series)
{
    int category = categoryOfSeries(series);
    return category != kNoCategory && category != Album::kEquipmentCategory;
}

// For each general that the player owns or has owned, calls `tell` with the id of the general's series.
void forCollectedGenerals(auto tell)
{
    auto* generals = GeneralManager::Instance();
    // Skips generals that have no table row or whose series isn't one of generals, so callers get
    // only ids from the first two categories.
    auto look = [&](int id) {
        if (auto* info = generals->getGeneralInfoByID(id); info && isSeriesOfGenerals(int(info->card_series_id())))
            tell(int(info->card_series_id()));
    };
    for (auto& general : generals->getDynamicList().general_data())
        look(general.generalid());
    for (auto& lost : generals->getLostList().generals())
        look(int(lost.id()));
}

// Walks the quality order from its last position to its first. `width` must be at least 1, which
// getCardItemsIdArrayByQuality checks, because finishRow divides by it.
std::vector<int> pageOfGenerals(int series, size_t width)
{
    auto* generals = GeneralManager::Instance();
    std::vector<int> cells;
    // Rounds the number of cells up to a whole row. With a width of 3, 4 cells become (4 + 2) / 3
    // * 3 = 6, and 6 cells stay 6.
    auto finishRow = [&] { cells.resize((cells.size() + width - 1) / width * width, Album::kEmptyCell); };
    const general::generalinfo* previous = nullptr;
    // The positions used below refer to this sorted order, so the sorting has to come first.
    generals->sortStaticeGeneralsByQuality();
    for (int position = generals->getStaticList().generals_size(); position-- > 0;) {
        int id = generals->getGeneralIdBySortIndex_quality(position);
        auto* info = generals->getGeneralInfoByID(id);
        if (!info || int(info->card_series_id()) != series)
            continue;
        // `previous` is the last general that was added, not the last one looked at, so generals
        // of other series don't break a row.
        if (previous && previous->class_() != info->class_())
            finishRow();
        // A missing card with id 5 becomes -6. kEmptyCell is negative too, so code that reads the
        // cells has to test for it before it treats a negative value as a missing card.
        cells.push_back(generals->getGeneralDataByID(id) || generals->isGeneralLost(id) ? id : ~id);
        previous = info;
    }
    finishRow();
    return cells;
}

// Keeps the order of getEquips and adds no empty cells, so the page's length is the number of
// equipment rows in the series.
std::vector<int> pageOfEquipment(int series)
{
    auto* bag = InventoryManager::Instance();
    std::vector<int> cells;
    for (auto* info : EquipManager::Instance()->getEquips())
        if (int id = int(info->id()); int(info->card_series_id()) == series)
            cells.push_back(bag->getEquipDynamicDataById(id) || bag->isEquipLost(id) ? id : ~id);
    return cells;
}

std::string describeAward(const collectawardinfo& award)
{
    // The positions are compared with the table's award_type, so the order of these names mustn't
    // change.
    enum Kind { kSouls, kItems, kExperience, kOtherAmount };
    auto& heading = StringManager::GetString(kTextReward);
    // A null row gives an empty text, so an award whose item or general is unknown has no
    // description.
    auto pieces = [&](auto* row) {
        return row ? engine::format("%s:%sX%d", heading, row->name(), award.award_num()) : "";
    };
    auto amount = [&](STR_CONST text) {
        return engine::format("%s:%s%d", heading, StringManager::GetString(text), award.award_num());
    };
    switch (award.award_type()) {
    // The award names a soul, and the soul's own id leads to the general whose name is shown.
    case kSouls: {
        auto* soul = GeneralManager::Instance()->getSoulInfoByID(award.award_id());
        return soul ? pieces(GeneralManager::Instance()->getGeneralInfoByID(int(soul->id()))) : "";
    }
    case kItems: return pieces(ItemManager::Instance()->getItemInfo(award.award_id()));
    case kExperience: return amount(kTextExperience);
    case kOtherAmount: return amount(kTextGoldReward);
    default: return {};
    }
}

std::string claimsFile()
{
    return UserManager::Instance()->playerFile("cardCollectReward_%llu.bin");
}

}

CardCollectManager* CardCollectManager::Instance()
{
    static CardCollectManager manager;
    return &manager;
}

CardCollectManager::CardCollectManager()
    : m_table(std::make_unique<card_gallery::cardgallerylist>())
    , m_claimed(std::make_unique<cardCollectRewardProgress::cardRewardProgressArray>())
{
}

// Defined here because the unique_ptr members need the complete message types, which the header
// only declares.
CardCollectManager::~CardCollectManager() = default;

int CardCollectManager::readLocalData()
{
    // These pointers refer to rows of the old table, which the loading below replaces.
    m_shown = {};
    m_cellCounts.clear();
    int result = ModelParseUtil::loadTable(*m_table);
    if (result == 0)
        rebuildCardSeriesInfo();
    // Claims that can't be read count as absent, and then getRewardProgressID returns -1 for all
    // series. The returned result tells only whether the table was loaded.
    if (ModelParseUtil::read_message_from_path(*m_claimed, claimsFile(), false) != 0)
        m_claimed->Clear();
    return result;
}

void CardCollectManager::ReleaseData()
{
    // Emptied before the table, so that no pointer outlives its row. The opened page is kept.
    m_shown = {};
    m_table->Clear();
    m_claimed->Clear();
    m_collected.clear();
    m_cellCounts.clear();
}

// Only appends, so the caller must have emptied the lists. Series beyond the known categories,
// disabled ones and those after the tenth in a category are left out.
void CardCollectManager::rebuildCardSeriesInfo()
{
    for (auto& series : m_table->series()) {
        auto* shown = atIndex(m_shown, int(series.series_id() / 100) - 1);
        if (shown && series.enable() && shown->size() < kSeriesSlots)
            shown->push_back(&series);
    }
}

int CardCollectManager::getSeriesNum(int category) const
{
    auto* shown = atIndex(m_shown, category);
    return shown ? int(shown->size()) : 0;
}

const seriesinfo* CardCollectManager::getCardSeriesinfoByShowListIndex(int category, int position) const
{
    // getSeriesNum returns 0 for an unknown category, so this one test also protects the index of
    // the category.
    return position >= 0 && position < getSeriesNum(category) ? m_shown[size_t(category)][size_t(position)] : nullptr;
}

const seriesinfo* CardCollectManager::getCardSeriesinfoById(int seriesId) const
{
    return firstWith(m_table->series(), &seriesinfo::series_id, seriesId);
}

const collectawardinfo* CardCollectManager::getCardRewardinfoById(int awardId) const
{
    return firstWith(m_table->collectawards(), &collectawardinfo::id, awardId);
}

std::string CardCollectManager::getbgFullName(int seriesId) const
{
    auto* series = getCardSeriesinfoById(seriesId);
    if (!series)
        return {};
    // A known series without a background gets the default picture. Only an unknown series gives
    // an empty name.
    return (series->background().empty() ? "kapaipu_bg01" : series->background()) + ".png";
}

std::string CardCollectManager::getseriesNumFullPath(int seriesId) const
{
    auto* series = getCardSeriesinfoById(seriesId);
    int number = series ? series->series_index() : 0;
    return number >= 1 && number <= 5 ? engine::format("kapaipu_%d.png", number) : "";
}

void CardCollectManager::initCardCollectNum()
{
    m_collected.clear();
    m_cellCounts.clear();
    forCollectedGenerals([this](int series) { ++m_collected[series]; });
    // Generals were counted above, so only equipment of the third category is added here.
    for (auto* piece : InventoryManager::Instance()->getEquips()) {
        auto* info = EquipManager::Instance()->getEquipInfo(int(piece->itemid()));
        if (info && categoryOfSeries(int(info->card_series_id())) == kEquipmentCategory)
            ++m_collected[int(info->card_series_id())];
    }
}

int CardCollectManager::getCardCollectNum(int category, int slot) const
{
    // An invalid place becomes series 0, which is never counted, so it gives 0 as well.
    auto count = m_collected.find(seriesAt(category, slot));
    return count == m_collected.end() ? 0 : count->second;
}

int CardCollectManager::getSameSeriesGeneralCollectNum(int seriesId) const
{
    int count = 0;
    // Doesn't use the stored totals, so award checks work even if initCardCollectNum hasn't run.
    forCollectedGenerals([&](int series) { count += series == seriesId; });
    return count;
}

std::vector<int> CardCollectManager::getCardItemsIdArrayByQuality(int seriesId, int width) const
{
    if (width < 1 || categoryOfSeries(seriesId) == kNoCategory)
        return {};
    return isSeriesOfGenerals(seriesId) ? pageOfGenerals(seriesId, size_t(width)) : pageOfEquipment(seriesId);
}

// The result is cached, because each row of the page asks for it.
int CardCollectManager::getCardTotalNumByQuality(int category, int slot, int width)
{
    int series = seriesAt(category, slot);
    // A new entry starts at 0, and that stays the answer for equipment and invalid places. For
    // generals, the page is built once for each width.
    auto [count, isNew] = m_cellCounts.try_emplace({ series, width });
    if (isNew && isSeriesOfGenerals(series))
        count->second = int(getCardItemsIdArrayByQuality(series, width).size());
    return count->second;
}

int CardCollectManager::getRewardProgressID(int seriesId) const
{
    constexpr uint32_t kMostClaims = 255; // the server can't send more, but a damaged file may contain any number
    auto* series = getCardSeriesinfoById(seriesId);
    // Each category takes 20 places in the claims, so series 203 is at 2 * 20 + 3 = 43. The result
    // is -1 if the list is too short.
    auto* claims = atIndex(m_claimed->award_index(), seriesId / 100 * 20 + seriesId % 100);
    if (!series || !claims)
        return -1;
    int next = series->first_collect_target();
    // Follows the chain of awards one step for each claim. After 2 claims, the result is the award
    // that the second one points to.
    for (uint32_t claim = 0; claim < std::min(*claims, kMostClaims); ++claim) {
        auto* award = getCardRewardinfoById(next);
        // `next` then keeps an id without a row, for which nextAward returns null.
        if (!award)
            break;
        next = award->next_collect_target();
    }
    return next;
}

const collectawardinfo* CardCollectManager::nextAward(int seriesId) const
{
    int id = getRewardProgressID(seriesId);
    return id == -1 ? nullptr : getCardRewardinfoById(id);
}

int CardCollectManager::getCardNextNum(int seriesId) const
{
    auto* award = nextAward(seriesId);
    return award ? award->num_cards_required() : -1;
}

bool CardCollectManager::isSeriesAwardAvailable(int seriesId) const
{
    int needed = getCardNextNum(seriesId);
    // Without the first test, the -1 for "no award" would count as reached even with no cards.
    return needed > 0 && getSameSeriesGeneralCollectNum(seriesId) >= needed;
}

std::string CardCollectManager::getRewardItemNameStr(int seriesId) const
{
    auto* award = nextAward(seriesId);
    return award ? describeAward(*award) : "";
}

void CardCollectManager::setCardColletRewardInfo(const CProto::ZQCMD_CSC_USERINFO_SYNSC& info)
{
    // Replaces all the counts, so the message must hold the full list in the order that
    // getRewardProgressID expects.
    m_claimed->mutable_award_index()->Assign(info.rewardindexes.begin(), info.rewardindexes.end());
    refreshView(kAlbumView);
    // The file belongs to a player, so nothing is saved while the player's id is still 0.
    if (UserManager::Instance()->getGuid() != 0)
        ModelParseUtil::save_message_to_path(*m_claimed, claimsFile());
    // Comes after the new counts are stored, because the badge is worked out from them.
    refreshKapaipuNoticeStatus();
}

void CardCollectManager::refreshKapaipuNoticeStatus() const
{
    auto offersAward = [this](auto* series) { return isSeriesAwardAvailable(int(series->series_id())); };
    // With no series shown, any_of is false and the badge is turned off.
    NoticeManager::Instance()->setNoticeByType(kGalleryAward, std::ranges::any_of(m_shown[0], offersAward));
}
