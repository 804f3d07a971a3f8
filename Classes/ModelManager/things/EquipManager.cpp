/*
 * Holds the equipment table and works out attributes, prices and refunds from it. The table comes
 * from local data or from server messages, and each change to its rows is followed by
 * rebuildEquipMap, because the indexes store row positions. Upgrade steps are found by a key
 * packed from type, quality and level. The popup functions put their parameters into one shared
 * record, which stays available while the popup is open.
 */
#include "ModelManager/things/EquipManager.h"

#include "Base/StringManager.h"
#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/equip.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/Countdown.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/Power.h"
#include "network/protocol/ResourceSyncMessages.h"

#include <climits>

using namespace equip;

namespace {

// Stands for values that don't fit into a key. It can't clash with a real key, because the largest
// of those is 0x7fffffff.
constexpr uint32_t kNoStep = UINT32_MAX;

// Packs the three values into a key: four bits each for type and quality, and the rest for the level.
uint32_t stepKey(uint32_t type, uint32_t quality, uint32_t level)
{
    // For example, type 2, quality 3 and level 5 give 2 + 48 + 1280 = 1330. The limit for the
    // level keeps the key's top bit clear, so the level also fits into an int when it's unpacked.
    return type < 16 && quality < 16 && level < 1 << 23 ? type | quality << 4 | level << 8 : kNoStep;
}

uint32_t solidKey(const equipsolidinfo& step)
{
    return stepKey(step.type(), step.quality(), step.solidlevel());
}

uint32_t gradeKey(const equipgradeinfo& step)
{
    return stepKey(step.type(), step.quality(), step.grade());
}

// Matches rows by the key that keyOf calculates. The index serves only this merge; the manager's
// own indexes must be rebuilt afterwards.
void mergeRows(auto& rows, const auto& newRows, auto keyOf)
{
    PositionIndex<uint32_t> index;
    index.rebuild(rows, keyOf);
    for (auto& row : newRows)
        index.replaceOrAppend(rows, row, keyOf);
}

}

void EquipManager::Steps::rebuild(auto& rows, auto keyOf)
{
    m_byKey.clear();
    m_highest.clear();
    for (int position = 0; position < rows.size(); ++position) {
        auto& row = rows[position];
        // The id from the table is overwritten, so steps can only be identified by their key from
        // here on.
        row.set_id(keyOf(row));
        // The row stays in the table, but no lookup by type, quality and level can reach it.
        if (row.id() == kNoStep) {
            engine::log("Ignored an upgrade step of invalid type %u, quality %u or level", row.type(), row.quality());
            continue;
        }
        m_byKey.add(row.id(), position);
        // The low byte holds type and quality, and the rest is the level. Key 1330 gives 50 for
        // the byte and 5 for the level. A new entry starts at 0.
        int& level = m_highest[row.id() & 0xff];
        level = std::max(level, int(row.id() >> 8));
    }
}

int EquipManager::Steps::positionOf(int type, int quality, int level) const
{
    // A negative argument becomes a huge unsigned number and gives kNoStep, which rebuild never
    // adds to the index.
    return m_byKey.positionOf(stepKey(type, quality, level));
}

int EquipManager::Steps::highest(int type, int quality) const
{
    // With level 0, the key is just the byte of type and quality under which rebuild stored the
    // highest level.
    auto found = m_highest.find(stepKey(type, quality, 0));
    return found == m_highest.end() ? 0 : found->second;
}

EquipManager* EquipManager::Instance()
{
    static EquipManager manager;
    return &manager;
}

EquipManager::EquipManager()
    : m_table(std::make_unique<equiplist>())
{
}

// Defined here because unique_ptr needs the complete type to delete the table, and the header only
// declares it.
EquipManager::~EquipManager() = default;

const equipinfo* EquipManager::getEquipInfo(int id) const
{
    // The result points into the table, so don't keep it across parseEquip, readLocalData or
    // ReleaseData, which can replace or clear the rows.
    return m_byId.find(m_table->equips(), id);
}

const equipsolidinfo* EquipManager::getEquipSolidInfo(int type, int quality, int level) const
{
    return atIndex(m_table->equipsolids(), m_solids.positionOf(type, quality, level));
}

const equipgradeinfo* EquipManager::getEquipGradeInfo(int type, int quality, int grade) const
{
    return atIndex(m_table->equipgrades(), m_grades.positionOf(type, quality, grade));
}

const equipsoldreturnmaterial* EquipManager::getEquipSoldReturnMaterial(int type) const
{
    return firstWith(m_table->equipreturnmaterial(), &equipsoldreturnmaterial::type, type);
}

std::vector<const equipinfo*> EquipManager::getEquips() const
{
    return { m_table->equips().pointer_begin(), m_table->equips().pointer_end() };
}

int EquipManager::getEquipDataCount() const
{
    return m_table->equips_size();
}

uint32_t EquipManager::getVersion() const
{
    return m_table->version();
}

int EquipManager::getMaxSolidLevel(int type, int quality) const
{
    return m_solids.highest(type, quality);
}

int EquipManager::getMaxGradeLevel(int type, int quality) const
{
    return m_grades.highest(type, quality);
}

int EquipManager::getAttrValue(const equipinfo& kind, int solidLevel, int grade) const
{
    // Only the row of the current level is added, not the rows below it, so its value must already
    // be the total for that level. A row for level 0 is ignored. The 64-bit sum is capped at the
    // end instead of overflowing.
    int64_t value = kind.attrvalue();
    if (auto* step = getEquipSolidInfo(kind.type(), kind.quality(), solidLevel); step && solidLevel > 0)
        value += step->addvalue();
    if (auto* step = getEquipGradeInfo(kind.type(), kind.quality(), grade); step && grade > 0)
        value += step->addvalue();
    return int(std::min<int64_t>(value, INT_MAX));
}

int EquipManager::getSolidLevelCap(const equipinfo& kind) const
{
    // Three levels per player level: a player of level 20 may go up to 60, or to 50 if the table
    // ends there.
    int64_t allowed = 3 * int64_t(Character::Instance()->getLevel());
    return int(std::clamp<int64_t>(allowed, 0, getMaxSolidLevel(kind.type(), kind.quality())));
}

int64_t EquipManager::getSolidCost(const equipinfo& kind, int fromLevel, int toLevel) const
{
    int64_t silver = 0;
    int last = std::min(toLevel, getMaxSolidLevel(kind.type(), kind.quality()));
    // The row of a level holds the price of reaching it, so going from 3 to 5 adds rows 4 and 5.
    // If toLevel isn't above fromLevel, the price is 0.
    for (int level = std::max(fromLevel, 0); level < last; ++level)
        if (auto* step = getEquipSolidInfo(kind.type(), kind.quality(), level + 1))
            silver += step->money();
    return silver;
}

int EquipManager::getRefinePercent(const equipinfo& kind, int grade, uint32_t spirit) const
{
    // The check for INT_MAX keeps grade + 1 from overflowing.
    auto* next = grade < INT_MAX ? getEquipGradeInfo(kind.type(), kind.quality(), grade + 1) : nullptr;
    return next ? percentOf(spirit, next->refinevalue()) : 100;
}

int EquipManager::getSoldMaterialCount(const equipinfo& kind, int grade, uint32_t spirit) const
{
    auto* material = getEquipSoldReturnMaterial(kind.type());
    if (!material || material->refinevalue() == 0)
        return 0;
    // Adds the spirit of each completed grade to the progress in the current one. With 30 spirit
    // at grade 2, and steps of 100 and 200, that's 330. If a material is worth 50 and the rate is
    // 80, this makes 6 units and returns 4, since both divisions round down.
    int64_t spent = spirit;
    for (int g = std::min(grade, getMaxGradeLevel(kind.type(), kind.quality())); g >= 1; --g)
        if (auto* step = getEquipGradeInfo(kind.type(), kind.quality(), g))
            spent += step->refinevalue();
    int64_t units = std::min<int64_t>(spent / material->refinevalue(), INT_MAX);
    return int(std::min<int64_t>(units * material->returnrate() / 100, INT_MAX));
}

std::string EquipManager::getSmallIconFullPath(int id) const
{
    auto* info = getEquipInfo(id);
    return info ? Pictures::equipIcon(info->iconsmall()) : "";
}

std::string EquipManager::getEquipKuangFullPath(int slot)
{
    switch (slot) {
    case 1: return "kk_maozi.png";
    case 2: return "kk_yi.png";
    case 3: return "kk_peishi.png";
    // Slot 0 ends up here, as does any number that isn't a slot.
    default: return "kk_wuqi.png";
    }
}

std::string EquipManager::getEquipAttrString(int attribute, int value)
{
    constexpr size_t kLongest = 19; // in bytes; a longer text is cut
    auto* name = atIndex(kAttributeNames, attribute);
    if (!name)
        return {};
    return std::string(
        ZQStringTool::cutToBytes(StringManager::Format("%s:+%d", StringManager::GetString(*name), value), kLongest));
}

void EquipManager::showMyEquipDetailView(int gridId)
{
    showDetail({ TEquipDetailData::kOwn, gridId, m_detail.equipId, m_detail.solidLevel, m_detail.gradeLevel });
}

void EquipManager::showEquipOriginDetailView(int id)
{
    showDetail({ TEquipDetailData::kFromTable, m_detail.gridId, id });
}

void EquipManager::showOthersEquipDetailView(int id, int solidLevel, int gradeLevel)
{
    showDetail({ TEquipDetailData::kOthers, m_detail.gridId, id, solidLevel, gradeLevel });
}

void EquipManager::showDetail(const TEquipDetailData& detail)
{
    // The old popup is closed before its data is overwritten, and the new data is in place before
    // the popup opens again.
    CGame::Instance()->ClosePopup(kEquipmentView);
    m_detail = detail;
    CGame::Instance()->ShowPopup(kEquipmentView);
}

bool EquipManager::parseEquip(const CProto::ZQCMD_CSC_RESOURCE_SYNSC& message)
{
    constexpr int kEquipmentTable = 3;
    if (message.kind != kEquipmentTable)
        return false;
    m_table->set_version(message.version);
    auto bytes = ModelParseUtil::decompressData(
        { reinterpret_cast<const char*>(message.data.data()), size_t(message.data.size()) });
    // Parsed into a separate table first, so that damaged data can't leave the current rows half
    // changed.
    equiplist sent;
    if (!bytes || !sent.ParseFromString(*bytes))
        return false;
    if (message.full == 1) {
        *m_table = std::move(sent);
    } else {
        mergeRows(*m_table->mutable_equips(), sent.equips(), &equipinfo::id);
        // Steps are matched by their calculated key, because rebuilding has overwritten the ids of
        // the rows that are already here.
        mergeRows(*m_table->mutable_equipsolids(), sent.equipsolids(), solidKey);
        mergeRows(*m_table->mutable_equipgrades(), sent.equipgrades(), gradeKey);
    }
    rebuildEquipMap();
    return true;
}

void EquipManager::rebuildEquipMap()
{
    m_byId.rebuild(m_table->equips(), &equipinfo::id);
    m_solids.rebuild(*m_table->mutable_equipsolids(), solidKey);
    m_grades.rebuild(*m_table->mutable_equipgrades(), gradeKey);
}

int EquipManager::readLocalData()
{
    int result = ModelParseUtil::loadTable(*m_table);
    // Rebuilt whatever the result is, so that the indexes match the rows that are now in the
    // table.
    rebuildEquipMap();
    return result;
}

void EquipManager::ReleaseData()
{
    m_table->Clear();
    // Rebuilding from the empty table clears the indexes too, so no lookup uses an old position.
    rebuildEquipMap();
}
