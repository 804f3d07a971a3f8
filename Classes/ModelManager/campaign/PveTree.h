#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The campaign as its screens show it: chapters, their maps, their stages. PveManager rebuilds all of it after every
// message from the server, so screens keep indexes instead of pointers.
//
// A map's or a stage's index is its slot in the table. Empty slots have no entry in the lists here.

// The slots of a chapter: its main run, a further run of hidden maps, and the elite maps.
inline constexpr int kMainMaps = 6;
inline constexpr int kFirstEliteMap = 9;
inline constexpr int kMapsOfChapter = 15;
inline constexpr int kChestStage = 10; // the slot of a map that holds its chest

// A stage's `stage_type`.
enum PveStageType : int {
    kPlainStage = -1,
    kEliteStage = 0,
    kBossStage = 1,
    kStoryStage = 2, // once finished, it only plays its story again
    kHiddenStage = 3,
    kAwardStage = 4, // a map's chest
};

enum PveStageState : int {
    kStageLocked,
    kStageOpen,
    kStageFinished,
    kStageSettled, // according to the server neither open nor finished: a chest that was emptied
};

// Where a stage is.
struct PveLocation {
    int chapter = 0, map = 0, stage = 0;

    bool operator==(const PveLocation&) const = default;
};

struct ZQStageInfo {
    int m_chapterIndex = 0, m_mapIndex = 0, m_stageIndex = 0;
    PveStageType m_type = kPlainStage;
    std::string m_typeIcon;
    bool m_firstIn = false; // not entered yet
    PveStageState m_state = kStageLocked;
    int m_stars = 0;
    // The values before the last change. The map animates the differences, then copies the current values here.
    PveStageState m_lastState = kStageLocked;
    int m_lastStars = 0;
    int m_fightsUsed = 0;
    int m_fightsMaxStatic = 0; // the table's limit; negative: none
    int m_fightsMax = 0; // the server's limit, if the table has one at all
    int m_fightsLeft = 0; // including the fights that the VIP level adds
};

struct ZQMapInfo {
    int m_chapterIndex = 0, m_mapIndex = 0;
    std::string m_picture; // a frame's name, without ".png"
    std::string m_title; // shown in the list of the chapter's maps
    std::string m_name; // shown on the map itself
    std::string m_background; // a scene file of publish/Scene
    int m_limitLevel = 0; // the chapter's
    bool m_opened = false;
    bool m_firstIn = false; // not entered yet
    bool m_isNew = false; // the map is marked as new
    // A closed map has none of these.
    int m_stars = 0, m_maxStars = 0;
    std::vector<ZQStageInfo> m_stages;
};

struct ZQSectionInfo {
    int m_index = 0;
    std::string m_name;
    int m_limitLevel = 0; // the level that the player needs to enter its maps
    bool m_opened = false;
    bool m_firstFinish = false; // the player hasn't seen yet that the chapter is finished
    bool m_boardShown = true; // kept when the tree is rebuilt; nothing in the game reads it
    std::vector<ZQMapInfo> m_normalMaps, m_eliteMaps;
};
