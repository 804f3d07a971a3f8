/*
 * Answers questions about formation maps and enemies from one loaded table. readLocalData fills
 * the rows and then indexes them by id, and until then each search by id comes back empty. Most
 * getters for maps go through mapOrBlank, which replaces an unknown map with a blank row, so they
 * need no checks of their own. Getters for enemies test for null instead. A map's type isn't read
 * from the table but counted from its list of positions.
 */
#include "ModelManager/formation/BattleMapManager.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "engine/base/log.h"
#include "Model/battlemap.pb.h"
#include "ModelManager/Elements.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/Pictures.h"

#include <algorithm>

using battlemap::battlemapinfo;
using battlemap::battleposinfo;

struct BattleMapManager::Table {
    battlemap::battlemaplist rows;
    PositionIndex<> maps, npcs; // for each id, its position in `rows`

    // The indexes hold positions, not rows, so this has to run after every change to `rows`.
    // Otherwise a search could lead to the wrong row or to none.
    void index()
    {
        maps.rebuild(rows.battlemaps(), &battlemapinfo::id);
        npcs.rebuild(rows.battlenpcs(), &battlemap::battlenpcinfo::id);
    }
};

// The attributes that a map can raise. The string table has their names in the same order, beginning with kTextAttack.
static constexpr std::array kMapBonuses { &battlemapinfo::attack, &battlemapinfo::defence, &battlemapinfo::health,
    &battlemapinfo::spirit, &battlemapinfo::speed };

BattleMapManager* BattleMapManager::Instance()
{
    static BattleMapManager manager;
    return &manager;
}

// The table exists from the start, though empty, so the getters can be called before anything is
// loaded.
BattleMapManager::BattleMapManager()
    : m_table(std::make_unique<Table>())
{
}

// Defined here because unique_ptr needs the complete Table to delete it.
BattleMapManager::~BattleMapManager() = default;

int BattleMapManager::getMapTableLen() const
{
    return m_table->rows.battlemaps_size();
}

// The row belongs to the table, so the pointer mustn't be kept beyond a reload or ReleaseData.
const battlemapinfo* BattleMapManager::getBattleMapInfoById(int id) const
{
    return m_table->maps.find(m_table->rows.battlemaps(), id);
}

const battlemapinfo* BattleMapManager::getBattleMapInfoByIndex(int index) const
{
    return atIndex(m_table->rows.battlemaps(), index);
}

// Protobuf's default instance lives as long as the program, so returning a reference to it is
// fine. Its numbers are 0, and its texts and lists are empty, unless the schema sets other
// defaults.
const battlemapinfo& BattleMapManager::mapOrBlank(int id) const
{
    auto* map = getBattleMapInfoById(id);
    return map ? *map : battlemapinfo::default_instance();
}

// A map that lists only 6, 7 and 8 gives 6, 7, 8, -1, -1. An unknown map gives five times -1.
std::array<int, kFormationColumns> BattleMapManager::GetPosIdInBattleMap(int id) const
{
    std::array<int, kFormationColumns> positions;
    for (int n = 0; int& position : positions) {
        auto* entry = atIndex(mapOrBlank(id).battlepos(), n++);
        position = entry ? entry->index() : -1;
    }
    return positions;
}

// Stops at the first -1, so 6, 7, 8, -1, -1 becomes 6, 7, 8, and the map's type is 3. Used entries
// have to come first in the table, because anything after a -1 is dropped.
std::vector<int> BattleMapManager::getMapGridInfoById(int id) const
{
    auto positions = GetPosIdInBattleMap(id);
    return { positions.begin(), std::ranges::find(positions, -1) };
}

int BattleMapManager::getBattleMapOpenLevel(int id) const
{
    return int(mapOrBlank(id).needlevel());
}

std::string BattleMapManager::getMapName(int id) const
{
    return mapOrBlank(id).name();
}

std::string BattleMapManager::getMapDes(int id) const
{
    return mapOrBlank(id).des();
}

std::string BattleMapManager::getMapIconName(int id) const
{
    return mapOrBlank(id).icon_name();
}

std::string BattleMapManager::getMapccbName(int id) const
{
    return mapOrBlank(id).ccb();
}

std::string BattleMapManager::getEnemyMapccbName(int id) const
{
    return mapOrBlank(id).enemy_ccb();
}

std::string BattleMapManager::getMapNodeName(int id, int n) const
{
    auto* entry = atIndex(mapOrBlank(id).battlepos(), n);
    return entry ? entry->node() : "";
}

// Searches by the place on the board, not by the order in the table. If a map lists 6, 7 and 8,
// position 7 here is the same node as n = 1 in getMapNodeName.
std::string BattleMapManager::getMapNodeNameByPosIndex(int id, int position) const
{
    auto* entry = firstWith(mapOrBlank(id).battlepos(), &battleposinfo::index, position);
    return entry ? entry->node() : "";
}

// Scales the table's coordinates but not the origin: the entry (100, 50) with scales 2 and 0.5 and
// the origin (10, 10) gives (210, 35). A position that the map doesn't have gives the origin
// itself.
engine::Point BattleMapManager::GetPosInBattleMap(
    int id, int position, float scaleX, float scaleY, engine::Point origin) const
{
    if (!getBattleMapInfoById(id))
        engine::flaw("can't find the battlemap %d", id);
    auto* entry = firstWith(mapOrBlank(id).battlepos(), &battleposinfo::index, position);
    return entry ? origin + engine::Point { float(entry->x()) * scaleX, float(entry->y()) * scaleY } : origin;
}

// `type` selects a getter from kMapBonuses, so the order of that array decides what each number
// means. A type outside it gives 0.
int BattleMapManager::getAttPlusValue(int id, int type) const
{
    auto* bonus = atIndex(kMapBonuses, type);
    return bonus ? std::invoke(*bonus, mapOrBlank(id)) : 0;
}

// A bonus of 12 ends in "+12 " and one of -5 in "-5 ", because %d writes only the minus sign. The
// space at the end separates the bonuses when getArrayAttPlusStr joins them.
std::string BattleMapManager::getAttPlusStr(int id, int type) const
{
    int value = getAttPlusValue(id, type);
    return value ? engine::format(value > 0 ? "%s +%d " : "%s %d ", StringManager::GetString(kTextAttack + type), value)
                 : "";
}

// Bonuses of 0 add no text, so an empty result means that the map has none.
std::string BattleMapManager::getArrayAttPlusStr(int id) const
{
    std::string text;
    for (int type = 0; type < int(kMapBonuses.size()); ++type)
        text += getAttPlusStr(id, type);
    return text.empty() ? StringManager::GetString(kTextNoBonus) : text;
}

// Compares the column with a field of each row, so the order of the rows doesn't matter.
const battlemap::assistinfo* BattleMapManager::getAssisInfoByIndex(int column) const
{
    return firstWith(m_table->rows.assistconfig(), &battlemap::assistinfo::assist_index, column);
}

// Despite the name, this takes the enemy's id, not a position in the table.
const battlemap::battlenpcinfo* BattleMapManager::getNpcInfoByIndex(int id) const
{
    return m_table->npcs.find(m_table->rows.battlenpcs(), id);
}

int BattleMapManager::getNpcElementType(int id) const
{
    auto* npc = getNpcInfoByIndex(id);
    return npc ? npc->element_category() : kElementPlain;
}

std::string BattleMapManager::getModelFullPath(int id) const
{
    auto* npc = getNpcInfoByIndex(id);
    return npc ? Pictures::card(npc->model_res()) : "";
}

std::string BattleMapManager::getBottomFullPath(int id) const
{
    auto* npc = getNpcInfoByIndex(id);
    return npc ? Pictures::card(npc->bottom_res()) : "";
}

// The number is appended to the pedestal's picture name, so "stone" with crack 2 becomes "stone2".
std::string BattleMapManager::getBottomLieFullPath(int id, int crack) const
{
    auto* npc = getNpcInfoByIndex(id);
    return npc ? Pictures::card(npc->bottom_res() + std::to_string(crack)) : "";
}

// This picture depends only on the enemy's element, not on its own pedestal picture.
std::string BattleMapManager::getBottomIconFullPath(int id) const
{
    auto* npc = getNpcInfoByIndex(id);
    return npc ? Elements::pedestalIcon(npc->element_category()) : "";
}

// The index is rebuilt whatever loadTable returns, so it matches the rows even if loading has
// failed. The caller gets the result unchanged.
int BattleMapManager::readLocalData()
{
    int result = ModelParseUtil::loadTable(m_table->rows);
    m_table->index();
    engine::log("rebuildBattleMaps: battlenpcs_size(%d)", m_table->rows.battlenpcs_size());
    return result;
}

// Clears the rows but keeps the table object, so later calls find nothing instead of using a null
// pointer.
void BattleMapManager::ReleaseData()
{
    m_table->rows.Clear();
    m_table->index();
}
