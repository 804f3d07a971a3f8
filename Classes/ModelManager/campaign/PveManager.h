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

// Implemented by the screen of a campaign's map.
class PveMapListener : public engine::Delegate {
public:
    virtual void notifySyncData() = 0; // called when the progress or the tables have changed
    virtual void notifyNewMapFinish() = 0; // called after the story that a map shows on the first visit
    // `allow` is false while a story before a battle covers the map.
    virtual void setPveMapViewAllowTouch(bool allow) = 0;
};

// Which of a stage's two awards the award popup shows.
enum AWARD_TIP_TYPE : int { kStageAwardTip, kExtraAwardTip };

// The campaign: its chapters, maps and stages (see PveTree.h), the player's current location, and starting fights.
//
// There's a normal and an elite mode, each with its own maps and its own current location. Pointers into the tree and
// the tables are valid until the server's next message about the campaign. They're null if there's no such entry.
class PveManager : public ModelBaseManager, public IStoryListener {
public:
    static PveManager* Instance();

    // The tree of chapters, maps and stages.
    std::span<const ZQSectionInfo> getAllSectionInfoArray() const { return m_chapters; }
    ZQSectionInfo* getSectionInfo(int chapter);
    ZQMapInfo* getMapInfo(int chapter, int map);
    // Returns the stage, after updating its state from the server's record. Until this function is called for a stage,
    // its state in the tree may be out of date.
    ZQStageInfo* getStageInfo(int chapter, int map, int stage);
    bool getStageFinished(int chapter, int map, int stage) const;

    // Rows of the campaign's tables.
    const explore::mapinfo* fetchMapStatic(int chapter, int map) const;
    const explore::mapinfo* getMapInfoOrignal(int id) const;
    const stage::stageinfo* getStageInfoStatic(int chapter, int map, int stage) const;
    const stage::stageinfo* getStageById(int id) const { return m_stages.getStageById(id); }
    const stage::depleteinfo* getDepleteById(int id) const { return m_stages.getDepleteById(id); }
    const stage::awardinfo* getAwardById(int id) const { return m_stages.getAwardById(id); }
    const PveStageManager* getPveStageManager() const { return &m_stages; }

    // The player's current location in the current mode.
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

    // Selects the last opened chapter for the chapter list. Works only once after each login.
    void setSectionToLastOpened();
    // The chapter that setSectionToLastOpened has selected. -1 until that function is called.
    int getLastSectionIndex() const { return m_lastSectionIndex; }
    void setLastSectionIndex(int chapter) { m_lastSectionIndex = chapter; }

    // What is open in the current mode. If the last open chapter's boss is beaten, the next chapter counts as open,
    // even before the server has opened it.
    int getSectionOpenedCount() const;
    bool isAllUnlockInSection(int chapter) const; // whether the boss of the chapter's main maps is beaten
    std::vector<const ZQSectionInfo*> getOpenedSections() const;
    int getOpenedMapCount(int chapter) const; // how many maps are open before the first closed one
    std::span<const ZQMapInfo> getOpenedMapsOfCurSection() const;
    // Whether the map is open and the player has reached the chapter's level.
    bool canMapEnter(int chapter, int map) const;

    // What the player has finished. For a chapter, only the first six maps of the current mode count.
    static bool isMapFinished(const ZQMapInfo* map);
    // Whether the player has all stars of the map, but hasn't opened its chest yet.
    static bool isMapAwardNeedFetch(const ZQMapInfo* map);
    bool isSectionFighted(int chapter) const;
    bool isSectionFinished(int chapter) const; // also true if there's no such chapter

    // The maps before and after the current one, or null if they're closed. The last main map of a chapter is followed
    // by the first main map of the next chapter. The same goes for elite maps.
    ZQMapInfo* getNextOpenMap() { return openNeighbour(1); }
    ZQMapInfo* getLastOpenMap() { return openNeighbour(-1); }
    ZQMapInfo* switchCurMapToNextAndGetMap() { return moveTo(getNextOpenMap()); }
    ZQMapInfo* switchCurMapToLastAndGetMap() { return moveTo(getLastOpenMap()); }
    bool hasNextMapInStaticData() const; // whether the chapter has a map after the current one, open or not
    // On the first visit to a map that has a story, starts the story and returns false. After the story,
    // notifyNewMapFinish is called.
    bool onSwitchMap(const ZQMapInfo* map);

    // These functions record that the player has seen a map, stage or chapter. They return false if the flag couldn't
    // be stored. In that case, the next message about the progress marks the map, stage or chapter as new again.
    bool clearMapFirstInFlag(int chapter, int map);
    bool clearMapNewBrandFlag(int chapter, int map);
    bool clearStageFirstInFlag(int chapter, int map, int stage);
    bool clearSectionFirstFinishFlag(int chapter);

    // Moving on to the next stage. Its details open the next time that the map is shown.
    bool setCurrentStageToNext(); // returns false if there's no next stage
    void requestPveChallengeNext() { m_detailPopRequested = true; }
    // Whether the stage's details should open. Returns true only once for each request.
    bool isSettedDetailPop() { return std::exchange(m_detailPopRequested, false); }
    void clearSettedDetailPop() { m_detailPopRequested = false; }

    // Starting a fight. The screen with a stage's details sets the id of the stage on which the player would fight.
    int getCurFightStageID() const { return m_curFightStageId; }
    void setCurFightStageID(int id) { m_curFightStageId = id; }
    void onFight();
    void onSearch(int times); // gets the rewards of `times` fights without fighting; if that's impossible, shows a tip
    void requestPveChallenge(int stage); // starts a stage of the current map, or opens its chest
    void requestPveChallengeAgain() { requestPveChallenge(getCurrentStageIndex()); }
    bool isFightAwaited() const; // whether the player has started a stage, but the server hasn't sent the fight yet
    void requestPveChallengeBat(int stage);
    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool skipped) override;

    // The award that the award popup shows.
    int getAwardStageId() const { return m_awardStageId; }
    int getAwardStageType() const { return m_awardStageType; }
    AWARD_TIP_TYPE getAwardTipType() const { return m_awardTipType; }
    void setAwardStageId(int id) { m_awardStageId = id; }
    void setAwardStageType(int type) { m_awardStageType = type; }
    void setAwardTipType(AWARD_TIP_TYPE type) { m_awardTipType = type; }
    void showMapChest(); // opens the popup about the current map's chest, if there is one

    // The rank from which the game counts how many friends the player has overtaken. 0 is the best rank.
    int getLastPveFriendRank() const { return m_lastFriendRank; }
    void setLastPveFriendRank(int rank) { m_lastFriendRank = rank; }

    // Messages from the server.
    void parseDymic_full(const CProto::ZQCMD_CSC_USEREXPLORE_FULLDATASC& all);
    void parseDymic_sync(const CProto::ZQCMD_CSC_USEREXPLORE_SYNSC& change);
    void parseDymic_batch(const CProto::ZQCMD_CSC_USEREXPLORE_SYN_BATCHSC& batch);
    // Takes the server's tables, which replace those from the files until the files are read again.
    void parseDymic_syncData(const CProto::ZQCMD_CSC_USEREXPLORE_RES_SYNSC& tables);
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
    const ZQMapInfo* resetAllSectionInfos(); // returns the newly opened map that should be announced, or null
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
    std::array<PveLocation, 2> m_locations; // one for the normal mode and one for the elite mode
    int m_lastFriendRank = 0;
    std::string m_openedMap; // the name of a newly opened map, until a tip has told the player about it

    // A logout doesn't reset these, except for m_lastSectionIndex.
    bool m_elite = false;
    bool m_detailPopRequested = false;
    int m_lastSectionIndex = -1;
    int m_curFightStageId = 0;
    int m_awardStageId = 0, m_awardStageType = 0;
    AWARD_TIP_TYPE m_awardTipType = kStageAwardTip;
};
