// The confirmed formation, the edited copy, and the server's messages that change them.

#include "ModelManager/formation/BattleArrayManager.h"

#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Model/battleArray.pb.h"
#include "Model/battlemap.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/GeneralRequests.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/VersionManager.h"
#include "network/protocol/GeneralMessages.h"

#include <algorithm>

using battleArray::battleArrayGridData;

namespace {

using WornList = google::protobuf::RepeatedPtrField<battleArray::battleArrayEquip>;
using WornOnWire = decltype(CProto::stBattleArrayGeneral::equips);

// Appends exactly four entries and fills the slots that the message lacks with -1: two ids a and b
// become a, b, -1, -1. `to` has to be empty, as it is in a new Column.
void takeWorn(const WornOnWire& from, WornList& to)
{
    for (int slot = 0; slot < kEquipSlots; ++slot)
        to.Add()->set_index(slot < from.size() ? from[slot].index : -1);
}

// `slots` is the number that the server sent, not the length of `worn`, so the padding added by
// takeWorn isn't sent back. It mustn't exceed the four entries, because worn[slot] isn't checked.
WornOnWire wornOnWire(const WornList& worn, int slots)
{
    WornOnWire list;
    for (int slot = 0; slot < slots; ++slot)
        list.push_back({ int16_t(worn[slot].index()) });
    return list;
}

// Overwrites the entries instead of clearing the list, because wornOnWire still reads them by
// slot.
void takeAllOff(WornList& worn)
{
    for (auto& slot : worn)
        slot.set_index(-1);
}

// The result is -1 for a missing column, a slot out of range and an empty slot alike. Any role but
// kAssistGeneral reads the fighting general's list, so takeColumns checks the role before it calls
// this.
int wornIn(const battleArrayGridData* column, int role, int slot)
{
    if (!column)
        return -1;
    auto* worn = atIndex(role == kAssistGeneral ? column->assistgeneralequip() : column->fightgeneralequip(), slot);
    return worn ? worn->index() : -1;
}

// In messages, a map's id is a byte. 255 means that there's no map.
int mapIdOf(uint8_t byte)
{
    return byte == UINT8_MAX ? -1 : byte;
}

// Maps with the same level keep their previous order. An id that isn't in the table counts as
// level 0 and goes to the front.
void sortByOpenLevel(std::vector<int>& maps)
{
    std::ranges::stable_sort(maps, {}, [](int id) { return BattleMapManager::Instance()->getBattleMapOpenLevel(id); });
}

// With 3 positions, columns 0 and 4 are closed and 1 to 3 remain. With 4 positions, only column 4
// is closed. Any other type closes nothing, including 0 for an unknown map.
bool isClosed(int column, int mapType)
{
    return (mapType == 3 && column == 0) || ((mapType == 3 || mapType == 4) && column == 4);
}

}

// Holds its data by value, so copying a vector of columns makes an independent formation, and
// edits to one copy can't reach the other.
struct BattleArrayManager::Column {
    explicit Column(const CProto::stBattleArrayGeneral& from)
        : slots(from.equips.size())
        , assistSlots(from.assist_equips.size())
    {
        record.set_generalindex(from.general_id);
        record.set_assistindex(from.assist_id);
        record.set_equip_skill(from.skill);
        takeWorn(from.equips, *record.mutable_fightgeneralequip());
        takeWorn(from.assist_equips, *record.mutable_assistgeneralequip());
    }

    // Reverses the constructor. The ids -1 and kAssistLocked fit into int16_t, so both go back to
    // the server unchanged.
    CProto::stBattleArrayGeneral onWire() const
    {
        return { .general_id = int16_t(record.generalindex()),
            .assist_id = int16_t(record.assistindex()),
            .skill = int16_t(record.equip_skill()),
            .equips = wornOnWire(record.fightgeneralequip(), slots),
            .assist_equips = wornOnWire(record.assistgeneralequip(), assistSlots) };
    }

    // Comparing the serialized records covers both generals, the skill and both equipment lists at
    // once. takeColumns uses this when it compares whole vectors.
    bool operator==(const Column& other) const
    {
        return record.SerializeAsString() == other.record.SerializeAsString();
    }

    void dismissAssist()
    {
        // The lock has to survive. If -1 replaced kAssistLocked, the place would look unlocked
        // once this column became the confirmed one.
        if (record.assistindex() != kAssistLocked)
            record.set_assistindex(-1);
        takeAllOff(*record.mutable_assistgeneralequip());
    }

    // The numbers of slots stay as they are, so an emptied column is still uploaded with lists of
    // the expected length, filled with -1.
    void dismissAll()
    {
        record.set_generalindex(-1);
        record.set_equip_skill(-1);
        takeAllOff(*record.mutable_fightgeneralequip());
        dismissAssist();
    }

    // The fighting generals, their equipment and their skills stay where they are. The number of
    // slots moves along with the equipment list that it describes.
    void swapAssists(Column& other)
    {
        int mine = record.assistindex();
        record.set_assistindex(other.record.assistindex());
        other.record.set_assistindex(mine);
        record.mutable_assistgeneralequip()->Swap(other.record.mutable_assistgeneralequip());
        std::swap(assistSlots, other.assistSlots);
    }

    battleArrayGridData record;
    // How many equipment slots the server has sent: at most four. An upload has to contain the same number.
    int slots, assistSlots;
};

BattleArrayManager* BattleArrayManager::Instance()
{
    static BattleArrayManager manager;
    return &manager;
}

// Defined here because the vectors of Column need the complete type, which the header only
// declares.
BattleArrayManager::BattleArrayManager() = default;
BattleArrayManager::~BattleArrayManager() = default;

// Don't keep the pointer. takeColumns, parseChangeResult and readLocalData replace or clear the
// vector that it points into.
const battleArrayGridData* BattleArrayManager::getBackupBattleGeneral(int column) const
{
    auto* found = atIndex(m_backupGrids, column);
    return found ? &found->record : nullptr;
}

int BattleArrayManager::getBattleGeneralId(int column) const
{
    auto* record = getBackupBattleGeneral(column);
    return record ? record->generalindex() : -1;
}

// Besides -1, this can return kAssistLocked, so a caller that looks for a real assistant has to
// rule out both.
int BattleArrayManager::getAssistGeneralId(int column) const
{
    auto* record = getBackupBattleGeneral(column);
    return record ? record->assistindex() : -1;
}

int BattleArrayManager::getBattleGeneralEquipId(int slot, int column) const
{
    return wornIn(getBackupBattleGeneral(column), kFightingGeneral, slot);
}

int BattleArrayManager::getYuanhuEquipId(int slot, int column) const
{
    return wornIn(getBackupBattleGeneral(column), kAssistGeneral, slot);
}

// Without the test for -1, "no general" would match the first empty column and count as being in
// battle.
bool BattleArrayManager::isGeneralOnBattle(int generalId) const
{
    return generalId != -1 && GeneralManager::isIDinList(getBattleGeneralIndex(false), generalId) >= 0;
}

// Finds the column in which the general assists, then returns that column's fighting general. With
// the assistants -1, 12, -1, -1, -1, the id 12 leads to column 1. If the id isn't found, the
// negative column makes getBattleGeneralId return -1. An id of -1 is handled first, as it would
// match an empty place.
int BattleArrayManager::isAnyGeneralsYuanhu(int generalId) const
{
    return generalId == -1 ? -1
                           : getBattleGeneralId(GeneralManager::isIDinList(getAssistGeneralIndex(false), generalId));
}

// The ids are filled with -1 first, so columns that the server hasn't sent read as empty.
BattleArrayManager::Generals BattleArrayManager::getBattleGeneralIndex(bool edited) const
{
    Generals ids;
    ids.fill(-1);
    std::ranges::transform(
        edited ? m_newGrids : m_backupGrids, ids.begin(), [](auto& column) { return column.record.generalindex(); });
    return ids;
}

// A locked place appears as kAssistLocked, not as -1.
BattleArrayManager::Generals BattleArrayManager::getAssistGeneralIndex(bool edited) const
{
    Generals ids;
    ids.fill(-1);
    std::ranges::transform(
        edited ? m_newGrids : m_backupGrids, ids.begin(), [](auto& column) { return column.record.assistindex(); });
    return ids;
}

const battleArrayGridData* BattleArrayManager::getNewBattleGeneral(int column) const
{
    auto* found = atIndex(m_newGrids, column);
    return found ? &found->record : nullptr;
}

int BattleArrayManager::getNewBattleGeneralId(int column) const
{
    auto* record = getNewBattleGeneral(column);
    return record ? record->generalindex() : -1;
}

// Changes only the id. The equipment and the skill stay with the column, so the new general takes
// them over. Another role or a missing column changes nothing.
void BattleArrayManager::updateBattleGeneralManIndex(int role, int generalId, int column)
{
    auto* found = atIndex(m_newGrids, column);
    if (found && role == kFightingGeneral)
        found->record.set_generalindex(generalId);
    else if (found && role == kAssistGeneral)
        found->record.set_assistindex(generalId);
}

// A negative column does nothing. sendChangeGeneral relies on this if the chosen general assists
// nowhere.
void BattleArrayManager::removeBattleAssist(int column)
{
    if (auto* found = atIndex(m_newGrids, column))
        found->dismissAssist();
}

// Does nothing if a column is missing or both are the same, so callers can pass the result of a
// search without checking it. autoArrayGenerals does so for generals who are already in place or
// aren't part of the arrangement.
void BattleArrayManager::exChangeBattleGeneralData(int a, int b, bool assistOnly)
{
    auto *one = atIndex(m_newGrids, a), *other = atIndex(m_newGrids, b);
    if (!one || !other || one == other)
        return;
    if (assistOnly)
        one->swapAssists(*other);
    else
        std::swap(*one, *other);
}

void BattleArrayManager::sendChangeGeneral(int column, int generalId)
{
    if (generalId == -1)
        return;
    // A general who already assists in this column stays there, with their equipment.
    const int assisted = GeneralManager::isIDinList(getAssistGeneralIndex(true), generalId);
    // Suppose that the general assists in column 2. Chosen as the assistant of column 2, they
    // stay. Chosen as its fighting general, or for another column, they first leave the old place,
    // so they don't hold two places at once.
    if (assisted != column || m_changedSeat.role != kAssistGeneral)
        removeBattleAssist(assisted);
    updateBattleGeneralManIndex(m_changedSeat.role, generalId, column);
    if (m_battleMapId == m_newBattleMapId)
        DataPacketFactory::SendUpdateMyBattleArray(m_battleMapId);
    else
        CGame::Instance()->ClosePopup(kGeneralsView); // the change will be uploaded together with the new map
}

// Compares only the fighting generals and the map; a different assistant, skill or equipment
// doesn't count. The shorter length is used because the two vectors can differ in size, for
// example after readLocalData has cleared only the confirmed one.
bool BattleArrayManager::isBattleArrayDataChanged() const
{
    for (size_t column = 0; column < std::min(m_backupGrids.size(), m_newGrids.size()); ++column)
        if (m_backupGrids[column].record.generalindex() != m_newGrids[column].record.generalindex())
            return true;
    return m_battleMapId != m_newBattleMapId;
}

void BattleArrayManager::dropEdits()
{
    m_newGrids = m_backupGrids;
    m_newBattleMapId = m_battleMapId;
}

int BattleArrayManager::getAvaliableMapByIndex(int index) const
{
    return numberAt(m_availableMaps, index);
}

// The result is negative if the player doesn't have the map; listLockedMaps depends on that.
int BattleArrayManager::getarrayIdIndexInAvaliableArray(int mapId) const
{
    return GeneralManager::isIDinList(m_availableMaps, mapId);
}

int BattleArrayManager::getnotAvaliableMapByIndex(int index) const
{
    return numberAt(m_notAvailableMaps, index);
}

// Lists the maps that the player will get at higher levels. Leaves out maps with fewer positions than the current one,
// because they're no improvement. Also leaves out maps that the server has already given to the player.
void BattleArrayManager::listLockedMaps()
{
    // The limit is the most maps that the server's own list can hold. It's applied in table order,
    // before sorting.
    constexpr size_t kMost = decltype(CProto::ZQCMD_SC_USERGENERAL_BATTLEARRAYSC::maps)::capacity;
    auto* maps = BattleMapManager::Instance();
    // Uses the confirmed map and, further down, the available maps, so both have to be up to date
    // before this runs. Without a map, the type is 0 and no map is left out for its size.
    int level = Character::Instance()->getLevel(), type = maps->getBattleMapType(m_battleMapId);
    m_notAvailableMaps.clear();
    for (int index = 0; index < maps->getMapTableLen() && m_notAvailableMaps.size() < kMost; ++index) {
        int id = int(maps->getBattleMapInfoByIndex(index)->id());
        if (maps->getBattleMapOpenLevel(id) > level && maps->getBattleMapType(id) >= type
            && getarrayIdIndexInAvaliableArray(id) < 0)
            m_notAvailableMaps.push_back(id);
    }
    sortByOpenLevel(m_notAvailableMaps);
}

// While resyncing, even a changed formation sets m_staysAsItWas rather than m_arrayReceived.
void BattleArrayManager::parseBattleGeneralsData(const CProto::ZQCMD_SC_USERGENERAL_BATTLEARRAYSC& message)
{
    VersionManager::Instance()->setVersion_dynamic(CProto::kFormationData, uint32_t(message.version));
    const int oldMap = std::exchange(m_battleMapId, mapIdOf(uint8_t(message.map)));
    // takeColumns has to be the left operand. On the right, it would be skipped whenever the map
    // had changed, and the new columns would be lost.
    const bool hasChanged = takeColumns(message.formation) || m_battleMapId != oldMap;
    // If the server repeats the same formation, the player's unfinished edits are kept.
    if (hasChanged)
        dropEdits();

    m_availableMaps.resize(size_t(message.maps.size()));
    std::ranges::transform(message.maps, m_availableMaps.begin(), mapIdOf);
    sortByOpenLevel(m_availableMaps);
    listLockedMaps();
    NoticeManager::Instance()->updateBattleGenCanPractise();
    // m_arrayReceived makes the screen close the bag, where the player may be choosing equipment. If nothing has
    // changed, the bag must stay open.
    (hasChanged && !isResyncing() ? m_arrayReceived : m_staysAsItWas) = true;
}

bool BattleArrayManager::takeColumns(const CProto::stBattleArray& formation)
{
    // The old columns are moved out rather than discarded, since they're needed for the comparison
    // and for the flags below.
    auto old = std::exchange(m_backupGrids, { formation.grids.begin(), formation.grids.end() });
    if (m_backupGrids == old)
        return false;

    // Clears the flags of an earlier message, because the early return below leaves them untouched
    // if no general's equipment is being edited.
    resetEquipSkillChangeFlag();
    int role = m_changedSeat.role;
    auto* now = getBackupBattleGeneral(m_changedSeat.column);
    if (isResyncing() || !now || (role != kFightingGeneral && role != kAssistGeneral))
        return true;
    // The old formation may lack this column, as with the first message. `before` is then null and
    // every slot counts as empty, so each piece of equipment now worn is reported as changed.
    auto* oldColumn = atIndex(old, m_changedSeat.column);
    auto* before = oldColumn ? &oldColumn->record : nullptr;
    // If the equipment goes from 10, 11, -1, -1 to 10, 15, -1, -1, only the flag of slot 1 is set.
    for (int slot = 0; bool& changed : m_equipChanged) {
        changed = wornIn(now, role, slot) != wornIn(before, role, slot);
        ++slot;
    }
    // The skill belongs to the fighting general, so it's never reported as changed while the
    // assistant is being edited.
    m_skillChanged = role == kFightingGeneral && now->equip_skill() != (before ? before->equip_skill() : -1);
    return true;
}

void BattleArrayManager::resetEquipSkillChangeFlag()
{
    m_equipChanged = {};
    m_skillChanged = false;
}

void BattleArrayManager::setNewDataUptoserverBattleArray(CProto::stBattleArray& upload)
{
    int type = BattleMapManager::Instance()->getBattleMapType(m_newBattleMapId);
    upload.grids.clear();
    // Works on the edited columns by reference. Closed columns are emptied there too, so that
    // parseChangeResult later confirms the same formation that was uploaded.
    for (auto& column : m_newGrids) {
        // The number of columns already copied is the index of the current one, which is why the
        // list is cleared first. Closed columns are still sent, but empty.
        if (isClosed(upload.grids.size(), type))
            column.dismissAll();
        upload.grids.push_back(column.onWire());
    }
}

// Only the result is taken from the reply. The accepted formation comes from m_newGrids and
// m_newBattleMapId, which therefore must still hold what was uploaded.
void BattleArrayManager::parseChangeResult(const CProto::ZQCMD_SC_USERGENERAL_BATTLEARRAY_CHANGE_RETSC& reply)
{
    m_changeAccepted = reply.result == 1;
    if (m_changeAccepted) {
        m_battleMapId = m_newBattleMapId;
        m_backupGrids = m_newGrids;
    } else {
        dropEdits();
        m_staysAsItWas = true;
    }
}

// Nothing is stored locally. This only empties what the server will send again; the map ids and
// the edited columns stay.
int BattleArrayManager::readLocalData()
{
    m_backupGrids.clear();
    m_availableMaps.clear();
    m_notAvailableMaps.clear();
    return 0;
}

// The manager is a single object that outlives the player's session data, so each field has to be
// reset by hand. A new field needs a line here or in readLocalData.
void BattleArrayManager::ReleaseData()
{
    readLocalData();
    m_newGrids.clear();
    m_battleMapId = m_newBattleMapId = -1;
    m_changedSeat = {};
    m_equipGuidColumIndex = -1;
    m_opponent = {};
    m_arrayReceived = m_changeAccepted = m_staysAsItWas = false;
    resetEquipSkillChangeFlag();
}
