// Which parts of the campaign are open or finished, and how the player moves through it.

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/explore.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/campaign/PveProgress.h"
#include "ModelManager/Character.h"
#include "story/StoryScene.h"

#include <algorithm>

namespace {

// A range of a chapter's maps, through which the player goes in order. If `crossesChapters` is set, the last map is
// followed by the first map of the same range in the next chapter.
struct MapRun {
    int first, last;
    bool crossesChapters;
};
// openNeighbour takes the first run whose `last` isn't below the current map, so the runs must
// stay in ascending order. Only the middle run ends with its chapter.
constexpr MapRun kMapRuns[] = {
    { 0, kMainMaps - 1, true },
    { kMainMaps, kFirstEliteMap - 1, false },
    { kFirstEliteMap, kMapsOfChapter - 1, true },
};

std::span<const ZQMapInfo> firstSix(std::span<const ZQMapInfo> maps)
{
    return maps.first(std::min<size_t>(maps.size(), kMainMaps));
}

}

int PveManager::getSectionOpenedCount() const
{
    if (m_elite) {
        auto opened = [](auto& chapter) { return !chapter.m_eliteMaps.empty() && chapter.m_eliteMaps[0].m_opened; };
        return int(std::ranges::find_if_not(m_chapters, opened) - m_chapters.begin());
    }
    int opened = std::min(m_progress->openChapterCount(), m_table->sections_size());
    // Returning here keeps the result within the tree when a chapter is added below, and
    // getOpenedSections relies on that. With 3 open chapters out of 10 and the third one's boss
    // beaten, the result is 4.
    if (opened >= int(m_chapters.size()))
        return int(m_chapters.size());
    return isAllUnlockInSection(opened - 1) ? opened + 1 : opened;
}

bool PveManager::isAllUnlockInSection(int chapter) const
{
    auto* section = atIndex(m_chapters, chapter);
    if (!section || section->m_normalMaps.empty())
        return false;
    // The last of the first six maps decides. A closed map has no stages, so its boss doesn't
    // count as beaten.
    return std::ranges::any_of(firstSix(section->m_normalMaps).back().m_stages,
        [](auto& stage) { return stage.m_type == kBossStage && stage.m_stars > 0; });
}

std::vector<const ZQSectionInfo*> PveManager::getOpenedSections() const
{
    std::vector<const ZQSectionInfo*> opened;
    for (auto& chapter : getAllSectionInfoArray().first(size_t(getSectionOpenedCount())))
        opened.push_back(&chapter);
    return opened;
}

void PveManager::setSectionToLastOpened()
{
    // Stores at least 0, even if no chapter is open, because a negative number would let the next
    // call select a chapter again.
    if (m_lastSectionIndex < 0)
        here().chapter = m_lastSectionIndex = std::max(getSectionOpenedCount() - 1, 0);
}

bool PveManager::isSectionFighted(int chapter) const
{
    return std::ranges::any_of(firstSix(mapsOfMode(chapter)), [](auto& map) { return map.m_stars > 0; });
}

bool PveManager::isSectionFinished(int chapter) const
{
    return std::ranges::all_of(firstSix(mapsOfMode(chapter)), [](auto& map) { return isMapFinished(&map); });
}

std::span<const ZQMapInfo> PveManager::mapsOfMode(int chapter) const
{
    auto* section = atIndex(m_chapters, chapter);
    if (!section)
        return {};
    return m_elite ? section->m_eliteMaps : section->m_normalMaps;
}

// Stops at the first closed map. If the maps are open, open, closed, open, the result has two
// maps.
std::span<const ZQMapInfo> PveManager::openedMaps(int chapter) const
{
    auto maps = mapsOfMode(chapter);
    return { maps.begin(), std::ranges::find(maps, false, &ZQMapInfo::m_opened) };
}

int PveManager::getOpenedMapCount(int chapter) const
{
    return chapter < getSectionOpenedCount() ? int(openedMaps(chapter).size()) : 0;
}

std::span<const ZQMapInfo> PveManager::getOpenedMapsOfCurSection() const
{
    return openedMaps(getCurrentSectionIndex());
}

// Looks only among the current mode's maps, so an elite map can't be entered in normal mode, even
// if it's open.
bool PveManager::canMapEnter(int chapter, int map) const
{
    auto maps = mapsOfMode(chapter).first(size_t(getOpenedMapCount(chapter)));
    auto* info = firstWith(maps, &ZQMapInfo::m_mapIndex, map);
    return info && int16_t(Character::Instance()->getLevel()) >= info->m_limitLevel;
}

// The chest isn't a fight, so an unopened one doesn't keep the map from being finished.
bool PveManager::isMapFinished(const ZQMapInfo* map)
{
    auto done = [](auto& stage) { return stage.m_type == kAwardStage || stage.m_state == kStageFinished; };
    return map && std::ranges::all_of(map->m_stages, done);
}

bool PveManager::isMapAwardNeedFetch(const ZQMapInfo* map)
{
    auto fullChest = [](auto& stage) { return stage.m_type == kAwardStage && stage.m_state == kStageOpen; };
    return map && map->m_stars == map->m_maxStars && std::ranges::any_of(map->m_stages, fullChest);
}

ZQMapInfo* PveManager::openNeighbour(int step)
{
    auto [chapter, map, stage] = here();
    if (map < 0 && step > 0)
        return nullptr;
    auto* run = firstWhere(kMapRuns, [this](auto& each) { return here().map <= each.last; });
    if (!run)
        return nullptr;
    map += step;
    // With six main maps, a step forward from chapter 2, map 5 gives map 6, which is past the run,
    // so it becomes chapter 3, map 0. A step back from there gives -1 and leads to chapter 2, map
    // 5 again.
    if (map < run->first || map > run->last) {
        if (!run->crossesChapters)
            return nullptr;
        chapter += step;
        map = step > 0 ? run->first : run->last;
    }
    auto* neighbour = getMapInfo(chapter, map);
    return neighbour && neighbour->m_opened ? neighbour : nullptr;
}

ZQMapInfo* PveManager::moveTo(ZQMapInfo* map)
{
    if (map)
        setCurrentLocation(map->m_chapterIndex, map->m_mapIndex, here().stage);
    return map;
}

bool PveManager::hasNextMapInStaticData() const
{
    // Ignores the runs that openNeighbour follows, so a hidden map after the last main map counts
    // too.
    return fetchMapStatic(getCurrentSectionIndex(), getCurrentMapIndex() + 1) != nullptr;
}

bool PveManager::onSwitchMap(const ZQMapInfo* map)
{
    if (!map || !map->m_opened || !map->m_firstIn)
        return true;
    auto* row = fetchMapStatic(map->m_chapterIndex, map->m_mapIndex);
    int story = row && map->m_stars == 0 ? row->story_id() : 0;
    // Cleared before the story starts, and even if there's none, so that showing the map again
    // afterwards doesn't start the story a second time.
    clearMapFirstInFlag(map->m_chapterIndex, map->m_mapIndex);
    if (story <= 0)
        return true;
    StoryScene::setCanSkip(false);
    StoryScene::setGotoSceneID(story);
    StoryScene::setStoryListener(this, kFirstMapVisit);
    CGame::Instance()->ShowPopup(kStoryView);
    return false;
}

bool PveManager::setCurrentStageToNext()
{
    // A boss stage can be the next stage, but not the one to move on from. Hidden and award stages
    // can be neither.
    auto leadsOn = [](PveStageType type) { return type == kPlainStage || type == kEliteStage || type == kStoryStage; };
    auto* stage = currentStage();
    if (!stage || !leadsOn(stage->m_type))
        return false;
    // getStageInfo brings the state up to date before it's tested below. The location changes only
    // after all tests have passed.
    auto* next = getStageInfo(here().chapter, here().map, here().stage + 1);
    if (!next || !(leadsOn(next->m_type) || next->m_type == kBossStage))
        return false;
    if (next->m_state != kStageOpen && next->m_state != kStageFinished)
        return false;
    ++here().stage;
    return true;
}
