#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The campaign as its screens show it: chapters with their maps and stages. PveManager rebuilds the whole tree after
// each message from the server, so screens should keep indexes instead of pointers.
//
// The index of a map or a stage (m_mapIndex, m_stageIndex) is its slot in the table. The lists below skip empty slots,
// so the entry with index 5 isn't always the one at position 5.

// The slots of a chapter: first its main maps, then hidden maps, then the elite maps.
inline constexpr int kMainMaps = 6;
inline constexpr int kFirstEliteMap = 9;
inline constexpr int kMapsOfChapter = 15;
inline constexpr int kChestStage = 10; // a map's chest has this slot among the map's stages

// A stage's `stage_type`.
enum PveStageType : int {
    kPlainStage = -1,
    kEliteStage = 0,
    kBossStage = 1,
    kStoryStage = 2, // after it's finished, the player can only watch its story again
    kHiddenStage = 3,
    kAwardStage = 4, // the chest of a map
};

enum PveStageState : int {
    kStageLocked,
    kStageOpen,
    kStageFinished,
    kStageSettled, // neither open nor finished, such as a chest that the player has emptied
};

// The position of a stage in the campaign.
struct PveLocation {
    int chapter = 0, map = 0, stage = 0;

    bool operator==(const PveLocation&) const = default;
};

struct ZQStageInfo {
    int m_chapterIndex = 0, m_mapIndex = 0, m_stageIndex = 0;
    PveStageType m_type = kPlainStage;
    std::string m_typeIcon;
    bool m_firstIn = false; // true until the player has entered the stage
    PveStageState m_state = kStageLocked;
    int m_stars = 0;
    // The state and the stars that the map's screen has shown last. If the current values differ, the screen animates
    // the change, and then stores the current values here.
    PveStageState m_lastState = kStageLocked;
    int m_lastStars = 0;
    bool isNewlyWon() const { return m_state == kStageFinished && m_lastState == kStageOpen; }
    bool hasNewStars() const { return m_lastState == kStageFinished && m_lastStars < m_stars; }
    int m_fightsUsed = 0;
    int m_fightsMaxStatic = 0; // the table's limit of fights; negative if there's none
    int m_fightsMax = 0; // the server's limit of fights; ignored if the table has no limit
    int m_fightsLeft = 0; // includes the additional fights of the player's VIP level
};

struct ZQMapInfo {
    int m_chapterIndex = 0, m_mapIndex = 0;
    std::string m_picture; // the name of a frame, without ".png"
    std::string m_title; // the name in the list of maps
    std::string m_name; // the name on the map itself
    std::string m_background; // the name of a scene file in publish/Scene
    int m_limitLevel = 0; // the level that the chapter requires
    bool m_opened = false;
    bool m_firstIn = false; // true until the player has entered the map
    bool m_isNew = false; // the map is marked as new
    // These stay 0 or empty until the map is open to the player.
    int m_stars = 0, m_maxStars = 0;
    std::vector<ZQStageInfo> m_stages;
};

struct ZQSectionInfo {
    int m_index = 0;
    std::string m_name;
    int m_limitLevel = 0; // the level that the player needs for the chapter's maps
    bool m_opened = false;
    bool m_firstFinish = false; // true until the player has seen that the chapter is finished
    bool m_boardShown = true; // not used by any screen; kept when the tree is rebuilt
    std::vector<ZQMapInfo> m_normalMaps, m_eliteMaps;
};
