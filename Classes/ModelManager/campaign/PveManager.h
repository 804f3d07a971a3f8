#pragma once

#include "ModelManager/campaign/PveStageManager.h"
#include "ModelManager/campaign/PveTree.h"
#include "ModelManager/ModelBaseManager.h"
#include "ModelManager/StoryListener.h"

#include <array>
#include <optional>
#include <span>

class PveProgress;
namespace CProto {
struct ZQCMD_CSC_USEREXPLORE_CHALLENGE_REWARDSC;
struct ZQCMD_CSC_USEREXPLORE_FULLDATASC;
struct ZQCMD_CSC_USEREXPLORE_RES_SYNSC;
struct ZQCMD_CSC_USEREXPLORE_SYN_BATCHSC;
struct ZQCMD_CSC_USEREXPLORE_SYNSC;
}
namespace explore {
class explorelist;
class mapinfo;
}

// The screen of a campaign's map.
class PveMapListener : public engine::Delegate {
public:
    virtual void notifySyncData() = 0; // the progress or the tables have changed
    virtual void notifyNewMapFinish() = 0; // the story of the first visit is over
    virtual void setPveMapViewAllowTouch(bool allow) = 0; // false while a story before a battle covers the map
};

// Which of a stage's awards the award popup shows.
enum AWARD_TIP_TYPE : int { kStageAwardTip, kExtraAwardTip };

// The campaign: its chapters, maps and stages (PveTree.h), the player's place in them, and the way into a fight.
//
// There's a normal and an elite mode, each with its own maps and its own current place. Pointers into the tree and the
// tables are valid until the server's next message about the campaign; null: there's no such entry.
class PveManager : public ModelBaseManager, public IStoryListener {
public: // nothing in the game uses getLastSectionIndex or setLastSectionIndex
    static PveManager* Instance();

    // The tree
    std::span<const ZQSectionInfo> getAllSectionInfoArray() const { return m_chapters; }
    ZQSectionInfo* getSectionInfo(int chapter);
    ZQMapInfo* getMapInfo(int chapter, int map);
    // Updates the stage from the server's record of its state and its fights. Until this is called, the stage in its
    // map's list has the state that follows from the finished stages.
    ZQStageInfo* getStageInfo(int chapter, int map, int stage);
    bool getStageFinished(int chapter, int map, int stage) const;

    // The tables
    const explore::mapinfo* fetchMapStatic(int chapter, int map) const;
    const explore::mapinfo* getMapInfoOrignal(int id) const;
    const stage::stageinfo* getStageInfoStatic(int chapter, int map, int stage) const;
    const stage::stageinfo* getStageById(int id) const { return m_stages.getStageById(id); }
    const stage::depleteinfo* getDepleteById(int id) const { return m_stages.getDepleteById(id); }
    const stage::awardinfo* getAwardById(int id) const { return m_stages.getAwardById(id); }
    const PveStageManager* getPveStageManager() const { return &m_stages; }

    // The player's place in the current mode
    bool isElite() const { return m_elite; }
    void setElit(bool elite) { m_elite = elite; }
    void checkAndSetElitFlag(int map) { m_elite = map >= kFirstEliteMap; }
    PveLocation getCurrentLocation() const { return m_locations[m_elite]; }
    int getCurrentSectionIndex() const { return getCurrentLocation().chapter; }
    int getCurrentMapIndex() const { return getCurrentLocation().map; }
    int getCurrentStageIndex() const { return getCurrentLocation().stage; }
    void setCurrentLocation(int chapter, int map, int stage) { here() = { chapter, map, stage }; }
    void setCurrentSectionIndex(int chapter) { here().chapter = chapter; }
    void setCurrentMapIndex(int map) { here().map = map; }
    void setCurrentStageIndex(int stage) { here().stage = stage; }
    ZQSectionInfo* getOpeningSectionInfo() { return getSectionInfo(getCurrentSectionIndex()); }

    // The chapter list opens at the last opened chapter, once after each login.
    void setSectionToLastOpened();
    int getLastSectionIndex() const { return m_lastSectionIndex; } // -1 until then
    void setLastSectionIndex(int chapter) { m_lastSectionIndex = chapter; }

    // What is open in the current mode
    int getSectionOpenedCount() const; // a beaten boss opens the next chapter before the server says so
    bool isAllUnlockInSection(int chapter) const; // the boss of its main run is beaten
    std::vector<const ZQSectionInfo*> getOpenedSections() const;
    int getOpenedMapCount(int chapter) const; // counts the maps up to the first closed one
    std::span<const ZQMapInfo> getOpenedMapsOfCurSection() const;
    bool canMapEnter(int chapter, int map) const; // the map is open, and the player has reached the chapter's level

    // What is done. For a chapter, only the first six maps of the current mode count.
    static bool isMapFinished(const ZQMapInfo* map);
    static bool isMapAwardNeedFetch(const ZQMapInfo* map); // all stars are earned, and the chest is still full
    bool isSectionFighted(int chapter) const;
    bool isSectionFinished(int chapter) const; // true for one that doesn't exist, too

    // The maps beside the current one, if they're open. Main runs and elite maps go on in the next chapter.
    ZQMapInfo* getNextOpenMap() { return openNeighbour(1); }
    ZQMapInfo* getLastOpenMap() { return openNeighbour(-1); }
    ZQMapInfo* switchCurMapToNextAndGetMap() { return moveTo(getNextOpenMap()); }
    ZQMapInfo* switchCurMapToLastAndGetMap() { return moveTo(getLastOpenMap()); }
    bool hasNextMapInStaticData() const; // in this chapter, open or not
    bool onSwitchMap(const ZQMapInfo* map); // false: its story is shown first, and notifyNewMapFinish follows

    // Marks something as seen by the player. False: the progress has no such flag, so the next change undoes this.
    bool clearMapFirstInFlag(int chapter, int map);
    bool clearMapNewBrandFlag(int chapter, int map);
    bool clearStageFirstInFlag(int chapter, int map, int stage);
    bool clearSectionFirstFinishFlag(int chapter);

    // Moving on to the next stage, whose detail opens when the map is next shown
    bool setCurrentStageToNext(); // false: there's no next stage
    void requestPveChallengeNext() { m_detailPopRequested = true; }
    bool isSettedDetailPop() { return std::exchange(m_detailPopRequested, false); } // true once
    void clearSettedDetailPop() { m_detailPopRequested = false; }

    // Fights on the current stage, whose id its detail has set
    int getCurFightStageID() const { return m_curFightStageId; }
    void setCurFightStageID(int id) { m_curFightStageId = id; }
    void onFight();
    void onSearch(int times); // sweeps the stage; if that isn't possible, a tip says why
    void requestPveChallenge(int stage); // a stage of the current map, or its chest, which this opens
    void requestPveChallengeAgain() { requestPveChallenge(getCurrentStageIndex()); }
    void requestPveChallengeBat(int stage);
    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool skipped) override;

    // What the award popup shows
    int getAwardStageId() const { return m_awardStageId; }
    int getAwardStageType() const { return m_awardStageType; }
    AWARD_TIP_TYPE getAwardTipType() const { return m_awardTipType; }
    void setAwardStageId(int id) { m_awardStageId = id; }
    void setAwardStageType(int type) { m_awardStageType = type; }
    void setAwardTipType(AWARD_TIP_TYPE type) { m_awardTipType = type; }
    void showMapChest(); // opens the popup on the current map's chest, if there is one

    // The player's place among friends, from 0, when it was last celebrated
    int getLastPveFriendRank() const { return m_lastFriendRank; }
    void setLastPveFriendRank(int rank) { m_lastFriendRank = rank; }

    // The server
    void parseDymic_full(const CProto::ZQCMD_CSC_USEREXPLORE_FULLDATASC& all);
    void parseDymic_sync(const CProto::ZQCMD_CSC_USEREXPLORE_SYNSC& change);
    void parseDymic_batch(const CProto::ZQCMD_CSC_USEREXPLORE_SYN_BATCHSC& batch);
    void parseDymic_syncData(const CProto::ZQCMD_CSC_USEREXPLORE_RES_SYNSC& tables); // until the files are read again
    void parseChallengeReward(const CProto::ZQCMD_CSC_USEREXPLORE_CHALLENGE_REWARDSC& reply);
    void updateFightExMaxByVipLv(int vipLevel);
    void tellOpenedMap(); // announces a newly opened map; called by News.cpp

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    PveManager();
    ~PveManager() override;

    void forgetProgress();
    void followProgress(bool isNews);
    const ZQMapInfo* resetAllSectionInfos(); // returns the newly opened map to announce, or null
    std::optional<std::vector<ZQSectionInfo>> buildChapters();
    ZQMapInfo buildMap(const ZQSectionInfo& chapter, int index, const explore::mapinfo& row);
    ZQStageInfo buildStage(PveLocation at, const stage::stageinfo& row);

    PveLocation& here() { return m_locations[m_elite]; }
    ZQStageInfo* currentStage() { return getStageInfo(here().chapter, here().map, here().stage); }
    std::span<const ZQMapInfo> mapsOfMode(int chapter) const;
    std::span<const ZQMapInfo> openedMaps(int chapter) const;
    ZQMapInfo* openNeighbour(int step);
    ZQMapInfo* moveTo(ZQMapInfo* map);

    std::unique_ptr<explore::explorelist> m_table;
    PveStageManager m_stages;
    std::unique_ptr<PveProgress> m_progress;
    std::vector<ZQSectionInfo> m_chapters;
    std::array<PveLocation, 2> m_locations; // normal, elite
    int m_lastFriendRank = 0;
    std::string m_openedMap; // the name of a map that is still to be announced

    // Except for m_lastSectionIndex, these outlast a logout.
    bool m_elite = false;
    bool m_detailPopRequested = false;
    int m_lastSectionIndex = -1;
    int m_curFightStageId = 0;
    int m_awardStageId = 0, m_awardStageType = 0;
    AWARD_TIP_TYPE m_awardTipType = kStageAwardTip;
};
