// The campaign's tables and the player's progress, and the tree of chapters that's built from both.

#include "ModelManager/campaign/PveManager.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/explore.pb.h"
#include "Model/stage.pb.h"
#include "Model/vip.pb.h"
#include "ModelManager/campaign/PveProgress.h"
#include "ModelManager/campaign/TableUpdates.h"
#include "ModelManager/News.h"
#include "ModelManager/VersionManager.h"
#include "ModelManager/VipManager.h"

using namespace CProto;

namespace {

void showProgress()
{
    withView<PveMapListener>(kCampaignMapView, [](auto& view) { view.notifySyncData(); });
}

// Searches by the stored index, because a position can differ from it: buildChapters skips maps
// without a table row, and elite maps start their own list at position 0.
ZQMapInfo* findMap(std::vector<ZQSectionInfo>& chapters, int chapter, int map)
{
    auto* section = atIndex(chapters, chapter);
    if (!section)
        return nullptr;
    return firstWith(map < kFirstEliteMap ? section->m_normalMaps : section->m_eliteMaps, &ZQMapInfo::m_mapIndex, map);
}

// Returns the newly opened map that should be announced. That's the last new main map. If no main map is new, it's the
// last new one among the hidden maps and the first three elite maps.
const ZQMapInfo* newlyOpened(std::vector<ZQSectionInfo>& before, std::vector<ZQSectionInfo>& now)
{
    constexpr int kAnnouncedMaps = 12;
    const ZQMapInfo *main = nullptr, *other = nullptr;
    for (auto& chapter : now)
        for (int index = 0; index < kAnnouncedMaps; ++index) {
            auto* map = findMap(now, chapter.m_index, index);
            auto* old = findMap(before, chapter.m_index, index);
            // A map that the old tree lacks doesn't count as new, so nothing is announced when the
            // first tree replaces an empty one.
            if (map && old && map->m_opened && !old->m_opened)
                (index < kMainMaps ? main : other) = map;
        }
    return main ? main : other;
}

// Clears a map's flag. Returns false and changes nothing if the list doesn't have flags for the whole chapter.
bool clearMapFlag(BitString& flags, int chapter, int map)
{
    return flags.holds(PveProgress::mapSlot(chapter, PveProgress::kSlots - 1))
        && flags.set(PveProgress::mapSlot(chapter, map), false);
}

// Takes over only what the record's `present` bits mark as sent: bit 0 covers the state and bit 2
// the fight counts. The rest keeps the values from the table and the flags.
void applyTypedRecord(ZQStageInfo& stage, const SpecialStageState& record)
{
    enum { kLocked, kSettled, kOpen };
    if (bit(record.present, 0)) {
        // A locked or settled record overrides even a finished stage. An open record doesn't, so a
        // stage that's been won stays finished.
        if (record.state == kLocked)
            stage.m_state = kStageLocked;
        else if (record.state == kSettled)
            stage.m_state = kStageSettled;
        else if (record.state == kOpen && stage.m_state != kStageFinished)
            stage.m_state = kStageOpen;
    }
    if (bit(record.present, 2)) {
        stage.m_fightsUsed = record.fights_used;
        // A negative maximum in the table wins over the server's number. With -1 in the table and
        // 5 allowed, the maximum stays -1. With 3 in the table, it becomes 5.
        stage.m_fightsMax = stage.m_fightsMaxStatic < 0 ? stage.m_fightsMaxStatic : record.fights_allowed;
        stage.m_fightsLeft = std::max<int>(record.fights_left, 0);
    }
}

}

PveManager* PveManager::Instance()
{
    static PveManager manager;
    return &manager;
}

PveManager::PveManager()
    : m_table(std::make_unique<explore::explorelist>())
    , m_progress(std::make_unique<PveProgress>())
{
}

// Defined here, where PveProgress and explorelist are complete types. The header only declares
// them, and a unique_ptr can't delete an incomplete type.
PveManager::~PveManager() = default;

const explore::mapinfo* PveManager::fetchMapStatic(int chapter, int map) const
{
    auto* section = atIndex(m_table->sections(), chapter);
    if (!section || map >= std::min(section->map_num(), kMapsOfChapter))
        return nullptr;
    auto* position = atIndex(section->map_id(), map);
    // An entry of map_id is a position in the list of maps, not the id that getMapInfoOrignal
    // searches for.
    return position ? atIndex(m_table->maps(), *position) : nullptr;
}

const explore::mapinfo* PveManager::getMapInfoOrignal(int id) const
{
    return firstWith(m_table->maps(), &explore::mapinfo::id, id);
}

const stage::stageinfo* PveManager::getStageInfoStatic(int chapter, int map, int stage) const
{
    auto* row = fetchMapStatic(chapter, map);
    if (!row || stage >= std::min(row->stage_num(), PveProgress::kSlots))
        return nullptr;
    auto* id = atIndex(row->stage_id(), stage);
    return id ? getStageById(*id) : nullptr;
}

ZQSectionInfo* PveManager::getSectionInfo(int chapter)
{
    return atIndex(m_chapters, chapter);
}

ZQMapInfo* PveManager::getMapInfo(int chapter, int map)
{
    return findMap(m_chapters, chapter, map);
}

ZQStageInfo* PveManager::getStageInfo(int chapter, int map, int stage)
{
    auto* owner = getMapInfo(chapter, map);
    auto* info = owner ? firstWith(owner->m_stages, &ZQStageInfo::m_stageIndex, stage) : nullptr;
    if (!info)
        return nullptr;
    // Hidden and award stages are locked unless there's a record. If the stage before an award
    // stage is finished, buildStage marks the award stage as open, and this locks it again. Elite
    // and boss stages without a record keep their state.
    if (auto* record = m_progress->typedStage(info->m_type, chapter, map, stage))
        applyTypedRecord(*info, *record);
    else if (info->m_type == kHiddenStage || info->m_type == kAwardStage)
        info->m_state = kStageLocked;
    return info;
}

bool PveManager::getStageFinished(int chapter, int map, int stage) const
{
    return getStageInfoStatic(chapter, map, stage) && m_progress->stages[PveProgress::stageSlot(chapter, map, stage)];
}

// Rebuilds the tree of chapters. The old tree stays until the server has sent the progress for all open chapters.
const ZQMapInfo* PveManager::resetAllSectionInfos()
{
    auto chapters = buildChapters();
    if (!chapters)
        return nullptr;
    // After the swap, `chapters` holds the old tree, so the two can be compared. The old tree is
    // destroyed on return, and the result points into the new one.
    m_chapters.swap(*chapters);
    return newlyOpened(*chapters, m_chapters);
}

std::optional<std::vector<ZQSectionInfo>> PveManager::buildChapters()
{
    auto& progress = *m_progress;
    // mapSlot(opened, 0) is the number of flags that the open chapters take up, so 3 open chapters
    // need 3 * kSlots. Without any progress the count is 0 and this test passes. Then the test of
    // each map's flag below stops the build.
    int opened = progress.openChapterCount();
    if (progress.mapflags.size() < PveProgress::mapSlot(opened, 0)
        || progress.stagesfirstin.size() < PveProgress::stageSlot(opened, 0, 0))
        return {};

    std::vector<ZQSectionInfo> chapters;
    for (auto& row : m_table->sections()) {
        int index = int(chapters.size());
        auto* old = getSectionInfo(index);
        auto& chapter = chapters.emplace_back();
        chapter.m_index = index;
        chapter.m_name = row.name();
        chapter.m_limitLevel = int(row.limit_level());
        chapter.m_opened = index < opened;
        chapter.m_firstFinish = progress.sectionfirstfinish[index];
        chapter.m_boardShown = !old || old->m_boardShown;
        for (int map = 0; map < kMapsOfChapter; ++map) {
            auto* mapRow = fetchMapStatic(index, map);
            if (!mapRow)
                continue;
            // Maps of closed chapters need a flag too. A single missing one discards the whole new
            // tree.
            if (!progress.mapflags.holds(PveProgress::mapSlot(index, map)))
                return {};
            auto& maps = map < kFirstEliteMap ? chapter.m_normalMaps : chapter.m_eliteMaps;
            maps.push_back(buildMap(chapter, map, *mapRow));
        }
    }
    return chapters;
}

ZQMapInfo PveManager::buildMap(const ZQSectionInfo& chapter, int index, const explore::mapinfo& row)
{
    auto& progress = *m_progress;
    auto slot = PveProgress::mapSlot(chapter.m_index, index);
    ZQMapInfo map;
    map.m_chapterIndex = chapter.m_index;
    map.m_mapIndex = index;
    map.m_picture = row.form_name();
    map.m_title = row.name_on_section();
    map.m_name = row.name();
    map.m_background = row.background_id();
    map.m_limitLevel = chapter.m_limitLevel;
    map.m_opened = progress.mapflags[slot];
    map.m_firstIn = progress.mapfirstinflags[slot];
    map.m_isNew = progress.mapnewbrandflags[slot];
    if (!map.m_opened)
        return map;

    map.m_maxStars = uint8_t(row.max_star_num());
    map.m_stars = progress.starsOfMap(chapter.m_index, index, row.stage_num());
    // The slot where the next chapter starts is the number of flags needed up to the end of this
    // one. If there are fewer, the map has its stars but no stages.
    if (progress.stages.size() < PveProgress::stageSlot(chapter.m_index + 1, 0, 0))
        return map;
    for (int stage = 0; stage < PveProgress::kSlots; ++stage)
        if (auto* stageRow = getStageInfoStatic(chapter.m_index, index, stage))
            map.m_stages.push_back(buildStage({ chapter.m_index, index, stage }, *stageRow));
    if (firstWith(map.m_stages, &ZQStageInfo::m_state, kStageFinished))
        map.m_isNew = false;
    return map;
}

ZQStageInfo PveManager::buildStage(PveLocation at, const stage::stageinfo& row)
{
    auto& progress = *m_progress;
    auto slot = PveProgress::stageSlot(at.chapter, at.map, at.stage);
    ZQStageInfo stage;
    stage.m_chapterIndex = at.chapter;
    stage.m_mapIndex = at.map;
    stage.m_stageIndex = at.stage;
    stage.m_type = PveStageType(row.stage_type());
    stage.m_typeIcon = row.type_icon_name();
    stage.m_firstIn = progress.stagesfirstin[slot];
    stage.m_stars = progress.starsOfStage(at.chapter, at.map, at.stage);
    stage.m_fightsMax = stage.m_fightsMaxStatic = int8_t(row.max_fight_times());
    // A stage opens when the one before it is finished. Stage 0 is tested first, because slot - 1
    // wouldn't belong to this map. If neither applies, the stage keeps its default state.
    if (progress.stages[slot])
        stage.m_state = kStageFinished;
    else if (at.stage == 0 || progress.stages[slot - 1])
        stage.m_state = kStageOpen;

    auto* old = getStageInfo(at.chapter, at.map, at.stage);
    const bool isUnshown = old && (old->isNewlyWon() || old->hasNewStars()); // the server may send its news twice
    // While a change is unshown, the values from before it are kept. If the stars go from 1 to 3,
    // m_lastStars is 1. If the same 3 arrives again before the gain was shown, m_lastStars stays 1
    // instead of becoming 3. A stage without an old entry starts with equal values.
    stage.m_lastState = isUnshown ? old->m_lastState : (old ? *old : stage).m_state;
    stage.m_lastStars = isUnshown ? old->m_lastStars : (old ? *old : stage).m_stars;
    return stage;
}

// Changes both copies: the tree, so that screens see it at once, and the stored flag, so that the
// next rebuild doesn't bring the mark back. The result is about the stored flag only.
bool PveManager::clearMapFirstInFlag(int chapter, int map)
{
    if (auto* info = getMapInfo(chapter, map))
        info->m_firstIn = false;
    return clearMapFlag(m_progress->mapfirstinflags, chapter, map);
}

bool PveManager::clearMapNewBrandFlag(int chapter, int map)
{
    if (auto* info = getMapInfo(chapter, map))
        info->m_isNew = false;
    return clearMapFlag(m_progress->mapnewbrandflags, chapter, map);
}

bool PveManager::clearStageFirstInFlag(int chapter, int map, int stage)
{
    if (auto* info = getStageInfo(chapter, map, stage))
        info->m_firstIn = false;
    return m_progress->stagesfirstin.set(PveProgress::stageSlot(chapter, map, stage), false);
}

bool PveManager::clearSectionFirstFinishFlag(int chapter)
{
    constexpr int kLeastChapters = 20;
    if (auto* info = getSectionInfo(chapter))
        info->m_firstFinish = false;
    auto& flags = m_progress->sectionfirstfinish;
    return flags.size() >= kLeastChapters && flags.set(chapter, false);
}

void PveManager::parseDymic_full(const ZQCMD_CSC_USEREXPLORE_FULLDATASC& all)
{
    // Must be read before `take` fills the flags. forgetProgress empties them, so this recognizes
    // the first reply after the data was read or released.
    const bool isFirst = m_progress->sectionflags.bytes().empty();
    if (isFirst)
        m_elite = false; // only at first, because a later reply must not change the mode that the player has chosen
    m_progress->take(all);
    // After a reconnect there may be an old tree to compare with, but maps that the first reply
    // opens aren't announced.
    followProgress(!isFirst);
}

void PveManager::parseDymic_sync(const ZQCMD_CSC_USEREXPLORE_SYNSC& change)
{
    VersionManager::Instance()->setVersion_dynamic(kExploringData, uint32_t(change.version));
    m_progress->take(change);
    followProgress(true);
}

// The title is stored before showNews, so that tellOpenedMap can find it. It's copied, because the
// next rebuild makes the pointer invalid. If no map is new, a title that's still waiting is kept.
void PveManager::followProgress(bool isNews)
{
    if (auto* opened = resetAllSectionInfos(); opened && isNews)
        m_openedMap = opened->m_title;
    showProgress();
    showNews();
}

void PveManager::tellOpenedMap()
{
    if (auto map = std::exchange(m_openedMap, ""); !map.empty())
        ZQTipManager::Instance()->ShowCenterTip(StringManager::Format(kTextNewMapOpen, map), 3);
}

void PveManager::parseDymic_batch(const ZQCMD_CSC_USEREXPLORE_SYN_BATCHSC& batch)
{
    if (m_progress->take(batch))
        resetAllSectionInfos();
}

void PveManager::parseDymic_syncData(const ZQCMD_CSC_USEREXPLORE_RES_SYNSC& tables)
{
    constexpr uint32_t kChapterTable = 4, kStageTable = 5;
    VersionManager::Instance()->setVersion_static(kChapterTable, tables.chapters.version);
    VersionManager::Instance()->setVersion_static(kStageTable, tables.stages.version);
    if (tables.chapters.form == kWholeTable) {
        // Unpacked into a separate table, so that damaged data leaves m_table as it was. The stage
        // table and the tree aren't touched then either.
        explore::explorelist table;
        auto unpacked = unpack(tables.chapters, table);
        if (unpacked == Unpacked::Damaged)
            return;
        if (unpacked == Unpacked::Table)
            *m_table = std::move(table);
    }
    m_stages.parseDymic_StageData(tables.stages);
    resetAllSectionInfos();
    showProgress();
}

void PveManager::updateFightExMaxByVipLv(int vipLevel)
{
    constexpr std::pair<int, PveStageType> kPrivileges[] = { { 10, kEliteStage }, { 11, kBossStage } };
    for (auto [id, type] : kPrivileges) {
        auto* privilege = VipManager::Instance()->getvipAddInfoByID(id);
        // The list starts with VIP level 1, so level 3 reads entry 2. Without an entry, the
        // records stay as they are.
        if (auto* granted = privilege ? atIndex(privilege->vip(), vipLevel - 1) : nullptr)
            m_progress->updateFightExMaxByVipAdd(granted->content(), type);
    }
}

// The emptied section flags make parseDymic_full treat its next message as the first one.
// Resetting m_lastSectionIndex lets setSectionToLastOpened work again. The tree and the mode
// aren't touched.
void PveManager::forgetProgress()
{
    *m_progress = {};
    m_locations = {};
    m_lastSectionIndex = -1;
    m_lastFriendRank = 0;
}

// The old tree of chapters stays until the server has sent the player's progress again, because open screens still use
// the tree after a reconnect.
int PveManager::readLocalData()
{
    int result = ModelParseUtil::loadTable(*m_table);
    forgetProgress();
    m_stages.readStageData();
    resetAllSectionInfos();
    return result;
}

// Unlike readLocalData, this clears the tree, so pointers into it are invalid afterwards. A map
// name that's still waiting for its tip is dropped too.
void PveManager::ReleaseData()
{
    forgetProgress();
    m_table->Clear();
    m_stages.ReleaseData();
    m_chapters.clear();
    m_openedMap.clear();
}
