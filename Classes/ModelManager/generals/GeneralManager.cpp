// Reads the table of generals, stores the generals that the server sends, and has the look-ups for both.

#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "ModelManager/cards/CardCollectManager.h"
#include "ModelManager/generals/GeneralRecordLists.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/skills/SkillLevels.h"
#include "ModelManager/UserManager.h"
#include "ModelManager/VersionManager.h"
#include "network/protocol/GeneralGrowthMessages.h"
#include "network/protocol/GeneralMessages.h"

#include <algorithm>
#include <set>

namespace {

// The container indexes of the generals in the server's messages. parseGeneralList reports them,
// and dropMissing later removes the generals whose index wasn't among them.
ResyncedKeys toldGenerals;

// Returns the number of copied values.
int copyNumbers(const auto& from, google::protobuf::RepeatedField<int32_t>* to)
{
    to->Clear();
    for (auto number : from)
        to->Add(int32_t(number));
    return to->size();
}

void copySkill(const CProto::stSkillEx& from, skill::skilldata& to)
{
    to.set_index(-1); // -1 means that the skill isn't in the bag
    to.set_id(int(from.id));
    to.set_level(from.level);
    setSkillLevels(to, from.next, from.current);
}

// Expects a new record, because the kungfu values are appended without clearing the list. Kungfu
// values beyond the last attribute are dropped: with 6 attributes and 8 kungfu values, 6 entries
// are made.
void copyAttributes(const CProto::stGeneralData& from, general::generaldata& to)
{
    to.set_base_attr_basic_arraylen(copyNumbers(from.base_attributes, to.mutable_base_attr_basic()));
    to.set_attr_basic_arraylen(copyNumbers(from.attributes, to.mutable_attr_basic()));
    to.set_attr_element_arraylen(copyNumbers(from.element_attributes, to.mutable_attr_element()));
    to.set_attr_spec_arraylen(copyNumbers(from.special_attributes, to.mutable_attr_spec()));
    // Screens show each attribute next to its kungfu value. So there has to be a kungfu value for each attribute, and
    // missing ones are set to 0.
    for (int i = 0; i < from.attributes.size(); ++i) {
        auto kungfu = i < from.kungfu_attributes.size() ? from.kungfu_attributes[i] : CProto::stAttr {};
        auto* entry = to.add_kungfu_base_attrs();
        entry->set_value(int(kungfu.value));
        entry->set_max_value(int(kungfu.max_value));
    }
}

void copyFates(const CProto::stGeneralData& from, general::generaldata& to)
{
    // Each byte holds eight fates, lowest bit first, so fate n is bit n % 8 of byte n / 8. The
    // bytes 5 and 1 open the fates 0, 2 and 8. Closed fates are added as well, because
    // isFixFateOpen looks up a fate by its position.
    for (uint8_t flags : from.fixed_fates)
        for (int bit = 0; bit < 8; ++bit)
            to.add_fix_fate(flags & 1 << bit);
    to.set_fix_fate_arraylen(to.fix_fate_size());
    for (auto& fate : from.fate_additions) {
        auto* entry = to.add_fate_addition();
        entry->set_name(fate.name);
        entry->set_desc(std::string(fate.desc.begin(), fate.desc.end()));
        entry->set_isopen(fate.is_open);
    }
}

general::generaldata generalRecord(const CProto::stGeneralData& from)
{
    general::generaldata record;
    record.set_containerindex(from.container_index);
    record.set_generalid(from.general_id);
    record.set_level(from.level);
    record.set_exp(int(from.exp));
    record.set_exp_max(int(from.exp_max));
    record.set_star(from.star);
    record.set_practice_level(from.practice_level);
    record.set_practice_growth_value(int(from.practice_growth_value));
    record.set_combat_power(int(from.combat_power));
    record.set_kungfu_points(from.kungfu_points);
    record.set_used_kungfu_points(int(from.used_kungfu_points));
    copyAttributes(from, record);
    copySkill(from.default_skill, *record.mutable_default_skill());
    copySkill(from.assist_skill, *record.mutable_assist_skill());
    copyFates(from, record);
    return record;
}

// Saves a copy of the list on the device. The game itself never reads it, because the server sends all generals at each
// login.
void saveForPlayer(const google::protobuf::MessageLite& list, const char* name)
{
    ModelParseUtil::save_message_to_path(list, UserManager::Instance()->playerFile(name));
}

}

GeneralManager* GeneralManager::Instance()
{
    static GeneralManager manager;
    return &manager;
}

GeneralManager::GeneralManager()
    : m_records(std::make_unique<Records>())
{
}

// Defined here and not in the header, because unique_ptr can only delete Records where that type
// is complete.
GeneralManager::~GeneralManager() = default;

const general::generallist& GeneralManager::getStaticList() const
{
    return m_records->table;
}

const general::generalinfo* GeneralManager::getGeneralInfoByID(int id) const
{
    return m_records->rows.find(m_records->table.generals(), id);
}

const general::soulinfo* GeneralManager::getSoulInfoByID(int id) const
{
    return m_records->soulRows.find(m_records->table.souls(), id);
}

const general::generaldialogarray* GeneralManager::getDialogArrayByID(int generalId) const
{
    auto* info = getGeneralInfoByID(generalId);
    return info ? atIndex(m_records->table.generaldialogs(), info->dialog_id()) : nullptr;
}

int GeneralManager::getTrainingSize() const
{
    return m_records->table.training_size();
}

const general::traininginfo* GeneralManager::getTrainingInfo(int position) const
{
    return atIndex(m_records->table.training(), position);
}

const general::practiceinfo* GeneralManager::getPractiseInfo(int id) const
{
    return firstWith(m_records->table.practices(), &general::practiceinfo::id, id);
}

const general::practicerebuildinfo* GeneralManager::getPractiseRebuildInfo(int id) const
{
    return firstWith(m_records->table.practice_rebuilds(), &general::practicerebuildinfo::id, id);
}

int GeneralManager::getAssistAdditionLevel() const
{
    auto* row = atIndex(m_records->functions.assist_addition(), 0);
    return row ? row->level() : 0;
}

int GeneralManager::getAssistAdditionRate(int practiceLevel) const
{
    auto* row = atIndex(m_records->functions.assist_addition(), practiceLevel);
    return row ? row->rate() : 0;
}

GeneralManager::TransmitCost GeneralManager::getTransmitCost(int practiceLevel) const
{
    auto* row = firstWith(
        m_records->functions.kungfu_transmit(), &generalFunction::kungfu_transmit_info::practice_level, practiceLevel);
    // A practice level without a row costs the defaults of TransmitCost, one item of either kind,
    // and not zero.
    return row ? TransmitCost { row->normal_cost(), row->super_cost() } : TransmitCost {};
}

const general::datalist& GeneralManager::getDynamicList() const
{
    return m_records->player;
}

const lostgeneral::lostgenerallist& GeneralManager::getLostList() const
{
    return m_records->lost;
}

int GeneralManager::getGeneralCount() const
{
    return m_records->player.general_data_size();
}

const general::generaldata* GeneralManager::getGeneralDataByID(int id) const
{
    // The index of the player's generals is kept by containerindex, so `id` is compared with that
    // field and not with generalid.
    return m_records->generals.find(m_records->player.general_data(), id);
}

bool GeneralManager::isGeneralLost(int id) const
{
    return m_records->lostById.positionOf(id) >= 0;
}

int GeneralManager::getSoulCount() const
{
    return m_records->player.soul_data_size();
}

const general::souldata* GeneralManager::getSoulDataByIndex(int generalId) const
{
    // takeSouls stores the general's id as containerindex, which is why a general's id finds the
    // entry here. getSoulDataByArrayIndex takes a position in the list instead, and positions can
    // change when an entry is removed.
    return m_records->souls.find(m_records->player.soul_data(), generalId);
}

const general::souldata* GeneralManager::getSoulDataByArrayIndex(int position) const
{
    return atIndex(m_records->player.soul_data(), position);
}

bool GeneralManager::canSummon(int generalId) const
{
    auto* info = getGeneralInfoByID(generalId);
    auto* souls = getSoulDataByIndex(generalId);
    // Having exactly summon_num souls is enough. takeSouls keeps only positive counts, so the cast
    // to unsigned can't turn a negative count into a huge one.
    return info && souls && uint32_t(souls->count()) >= info->summon_num() && !getGeneralDataByID(generalId);
}

void GeneralManager::parseGeneralList(const CProto::ZQCMD_SC_USERGENERAL_FULLDATASC& list)
{
    auto* versions = VersionManager::Instance();
    versions->setVersion_dynamic(CProto::kGeneralData, uint32_t(list.version));
    versions->setVersion_dynamic(CProto::kGeneralExtraData, uint32_t(list.res_version));
    versions->setVersion_dynamic(CProto::kSoulData, uint32_t(list.third_version));
    m_records->player.set_version_dynamic(list.version);
    m_records->player.set_version_res(list.res_version);

    toldGenerals.hear(list.generals, &CProto::stGeneralData::container_index);
    takeLostGenerals(list); // done first, so that a general who is in both lists ends up as owned
    takeGenerals(list);
    // The position in the message is the general's id, so `id` has to advance for counts of 0 too:
    // { 0, 3 } removes the entry of general 0 and gives general 1 three souls. This runs after
    // takeGenerals because takeSouls calls canSummon, which is false for owned generals.
    for (int id = 0; int count : list.souls)
        takeSouls(id++, count);

    NoticeManager::Instance()->updateBattleGenCanPractise();
    saveForPlayer(m_records->player, "general_%llu.dat");
}

void GeneralManager::dropMissing()
{
    // The indexes are collected first, since removing a general changes the list that the loop
    // goes through.
    std::vector<int> gone;
    for (auto& general : m_records->player.general_data())
        if (toldGenerals.lacks(general.containerindex()))
            gone.push_back(general.containerindex());
    for (int key : gone)
        m_records->generals.remove(
            *m_records->player.mutable_general_data(), key, &general::generaldata::containerindex);
}

void GeneralManager::takeLostGenerals(const CProto::ZQCMD_SC_USERGENERAL_FULLDATASC& list)
{
    auto& records = *m_records;
    // `key` is the container index and `id` the general's id. The list of owned generals is
    // searched by the first, the list of lost ones by the second, so a general who is reported
    // lost twice has one entry.
    for (auto [key, id] : list.lost) {
        lostgeneral::lostgeneralinfo entry;
        entry.set_containerindex(uint32_t(key));
        entry.set_id(uint32_t(id));
        records.lostById.replaceOrAppend(
            *records.lost.mutable_generals(), std::move(entry), &lostgeneral::lostgeneralinfo::id);
        records.generals.remove(*records.player.mutable_general_data(), key, &general::generaldata::containerindex);
    }
    if (records.lost.generals_size() > 0)
        saveForPlayer(records.lost, "lostgeneral_%llu.dat");
}

void GeneralManager::takeGenerals(const CProto::ZQCMD_SC_USERGENERAL_FULLDATASC& list)
{
    engine::log("generals_dymanic_size = %d", list.generals.size());
    auto& records = *m_records;
    // Counted after takeLostGenerals has removed its generals. So one lost and one new general in
    // the same message still raise the notice, while updates of owned generals leave the count as
    // it is.
    int before = getGeneralCount();
    std::set<int> grownSeries; // the album's series to which these generals add a card
    for (auto& general : list.generals) {
        // Has to be asked before replaceOrAppend below, after which the general counts as owned.
        // Only generals who are new to the player leave the lost list here and have their series
        // checked for an award.
        if (!getGeneralDataByID(general.container_index)) {
            records.lostById.remove(
                *records.lost.mutable_generals(), general.general_id, &lostgeneral::lostgeneralinfo::id);
            if (auto* info = getGeneralInfoByID(general.general_id))
                grownSeries.insert(int(info->card_series_id()));
        }
        records.generals.replaceOrAppend(
            *records.player.mutable_general_data(), generalRecord(general), &general::generaldata::containerindex);
    }

    auto* notices = NoticeManager::Instance();
    if (getGeneralCount() > before)
        notices->setNoticeByType(kNewGeneral, true);
    // Awards are checked once all generals are stored, and at most once for each series, however
    // many of its cards arrived. The check is skipped if the notice is already on.
    auto hasAward = [](int series) { return CardCollectManager::Instance()->isSeriesAwardAvailable(series); };
    if (!notices->getNoticeByType(kGalleryAward) && std::ranges::any_of(grownSeries, hasAward))
        notices->setNoticeByType(kGalleryAward, true);
}

void GeneralManager::takeSouls(int generalId, int count)
{
    auto& souls = *m_records->player.mutable_soul_data();
    // A general without souls has no entry at all. Thus getSoulCount can return the size of the
    // list, and canSummon and canGeneralPractise treat a missing entry as no souls.
    if (count <= 0)
        return m_records->souls.remove(souls, generalId, &general::souldata::containerindex);
    general::souldata entry;
    entry.set_containerindex(generalId);
    entry.set_count(count);
    m_records->souls.replaceOrAppend(souls, std::move(entry), &general::souldata::containerindex);

    auto* notices = NoticeManager::Instance();
    if (!notices->getNoticeByType(kSummonGeneral) && canSummon(generalId))
        notices->setNoticeByType(kSummonGeneral, true);
}

void GeneralManager::parseSummonResult(const CProto::ZQCMD_CSC_SUMMON_GENERALSC& reply)
{
    if (reply.result != 0)
        return;
    withView<SummonListener>(kGeneralsView, [](auto& list) { list.onSummoned(); });
    // The general and the message are set before the popup opens, so that it finds them at once.
    // The general isn't added to the player's list here; parseGeneralList does that.
    setGeneralJuhunData(reply.general_id, reply.message);
    CGame::Instance()->ShowPopup(kSummonedView, true);
}

void GeneralManager::setGeneralJuhunData(int generalId, std::string message)
{
    m_juhunGeneralId = generalId;
    m_juhunMsg = std::move(message);
}

void GeneralManager::setGeneralDetailData(
    int general, generalDetailType type, eGeneralDetailFrom from, generalDetailTab tab)
{
    // The values are given in the order of GeneralDetailData's fields, so reordering that struct
    // changes what is set here.
    m_detail = { general, type, from, tab };
}

void GeneralManager::setGenerallistType(eGeneralDetailFrom from, generalDetailType tab)
{
    m_detail.from = from;
    m_detail.type = tab;
}

void GeneralManager::showOthersGeneralDetailView(const TGeneralDetailShowData& values)
{
    m_detailShowData = values;
    // Limits the count to the four places of `extras`, so that a loop up to extraCount stays
    // inside the array: 7 becomes 4 and -1 becomes 0.
    m_detailShowData.extraCount = std::clamp(values.extraCount, 0, int(values.extras.size()));
    showDetail(kDetailOthers);
}

void GeneralManager::showDetail(GeneralDetailMode mode)
{
    // A popup that is already open is closed first and opened again after the mode is set, so that
    // it starts with the new mode.
    CGame::Instance()->ClosePopup(kGeneralView);
    m_detailShowData.mode = mode;
    CGame::Instance()->ShowPopup(kGeneralView);
}

int GeneralManager::readLocalData()
{
    auto& records = *m_records;
    records.forgetPlayer();
    ModelParseUtil::loadTable(records.table);
    ModelParseUtil::loadTable(records.functions);
    // The look-ups by id go through these indexes, so they have to be rebuilt after each load of
    // the table.
    records.indexTable();
    return 0;
}

void GeneralManager::ReleaseData()
{
    auto& records = *m_records;
    records.forgetPlayer();
    records.lost.Clear();
    records.lostById.clear();
    records.table.Clear();
    // Indexing the emptied table leaves no positions of deleted rows behind.
    records.indexTable();
    m_sorted = {};
    m_sortedSouls.clear();
    // Reset together with the lists, so that the count functions don't announce positions that are
    // gone.
    m_sortCount = 0;
}
