/*
 * Holds the stage table and answers lookups of stages, costs, awards and battles. Rows live in one
 * protobuf message, and three position indexes find stages, costs and awards by id, so a change to
 * those rows has to reach the indexes too. The data comes from the local table or from a server
 * update, which either replaces the table or is merged into it. Battles have no index: they are
 * found by a search or by position, and the fight and enemy lookups build on that search.
 */
#include "ModelManager/campaign/PveStageManager.h"

#include "engine/base/log.h"
#include "Model/stage.pb.h"
#include "ModelManager/campaign/TableUpdates.h"
#include "ModelManager/ModelParseUtil.h"

PveStageManager::PveStageManager()
    : m_stageTable(std::make_unique<stage::stagelist>())
{
}

PveStageManager::~PveStageManager() = default;

const stage::stageinfo* PveStageManager::getStageById(int id) const
{
    return m_stageMap.find(m_stageTable->stages(), id);
}

const stage::depleteinfo* PveStageManager::getDepleteById(int id) const
{
    return m_depleteMap.find(m_stageTable->depletes(), id);
}

const stage::awardinfo* PveStageManager::getAwardById(int id) const
{
    // A negative id means that there's no award, so the index isn't asked.
    return id < 0 ? nullptr : m_awardMap.find(m_stageTable->awards(), id);
}

int PveStageManager::getStageVersion() const
{
    return int(m_stageTable->version());
}

int PveStageManager::getBattleIdByStageId(int stageId) const
{
    auto* row = getStageById(stageId);
    return row ? row->stage_battle_id() : -1;
}

const stage::battleinfo* PveStageManager::getNpcArrayInfoByID(int battleId) const
{
    // This is a linear search, and the first match wins. The check for empty fights has to come
    // first, because fights(0) is out of range in a battle without fights.
    return firstWhere(m_stageTable->battles(),
        [battleId](auto& battle) { return !battle.fights().empty() && int(battle.fights(0).id()) == battleId; });
}

const stage::battleinfo* PveStageManager::getNpcArrayInfoByIndex(int position) const
{
    return atIndex(m_stageTable->battles(), position);
}

const stage::battlefightinfo* PveStageManager::getFight(int battleId, int fight) const
{
    auto* battle = getNpcArrayInfoByID(battleId);
    return battle ? atIndex(battle->fights(), fight) : nullptr;
}

int PveStageManager::getNpcArrayID(int battleId, int fight) const
{
    auto* row = getFight(battleId, fight);
    return row ? row->array_id() : -1;
}

const stage::npc_pos_info* PveStageManager::getNpcPosInfo(int battleId, int npc, int fight) const
{
    auto* row = getFight(battleId, fight);
    return row ? atIndex(row->npcs(), npc) : nullptr;
}

void PveStageManager::readStageData()
{
    // 0 means success. After a failure the table and the indexes are emptied together, so lookups
    // find nothing instead of rows of a table that was only partly read.
    if (ModelParseUtil::loadTable(*m_stageTable) == 0)
        rebuildStageMap();
    else
        ReleaseData();
}

void PveStageManager::parseDymic_StageData(const CProto::TableUpdate& update)
{
    stage::stagelist rows;
    // The update is unpacked into a separate message, so an unknown form or damaged data leaves
    // the current table and its indexes untouched.
    if (update.form > kChangedRows || unpack(update, rows) != Unpacked::Table)
        return;
    if (update.form == kChangedRows)
        return merge(rows);
    *m_stageTable = std::move(rows);
    // The positions in the indexes belong to the old rows, so a full replacement needs new
    // indexes. Merging doesn't come here, as it passes each row through its index.
    rebuildStageMap();
}

// Merges changed rows into the table. Battles have no ids of their own, so they're matched by position.
void PveStageManager::merge(const stage::stagelist& rows)
{
    auto& table = *m_stageTable;
    table.set_version(rows.version());
    for (auto& row : rows.stages())
        m_stageMap.replaceOrAppend(*table.mutable_stages(), row, &stage::stageinfo::id);
    for (auto& row : rows.depletes())
        m_depleteMap.replaceOrAppend(*table.mutable_depletes(), row, &stage::depleteinfo::id);
    for (auto& row : rows.awards())
        m_awardMap.replaceOrAppend(*table.mutable_awards(), row, &stage::awardinfo::id);
    // With 3 battles in the table and 5 sent, battles 0 to 2 are overwritten, and 3 and 4 are
    // appended. If fewer are sent than the table has, the remaining ones stay, so merging never
    // shortens the list.
    for (int i = 0; i < rows.battles_size(); ++i)
        *(i < table.battles_size() ? table.mutable_battles(i) : table.add_battles()) = rows.battles(i);
}

void PveStageManager::rebuildStageMap()
{
    auto& table = *m_stageTable;
    m_stageMap.rebuild(table.stages(), &stage::stageinfo::id);
    m_depleteMap.rebuild(table.depletes(), &stage::depleteinfo::id);
    m_awardMap.rebuild(table.awards(), &stage::awardinfo::id);
    for (int rows : { table.stages_size(), table.depletes_size(), table.awards_size() })
        engine::log("rebuildStageMap %d", rows);
    engine::log("rebuildStageNpcArray %d", table.battles_size());
}

void PveStageManager::ReleaseData()
{
    m_stageTable->Clear();
    m_stageMap.clear();
    m_depleteMap.clear();
    m_awardMap.clear();
}
