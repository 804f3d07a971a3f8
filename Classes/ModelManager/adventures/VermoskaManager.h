#pragma once

#include "ModelManager/adventures/TowerRing.h"
#include "ModelManager/campaign/RankManager.h"
#include "ModelManager/StoryListener.h"
#include "network/commands/DataReceiveHandler.h"
#include "network/protocol/TowerMessages.h"

namespace vmk {
class exchangeinfo;
}

struct VmkProgressData {
    bool storyFirst = false; // the next floor begins with its story
    int remainTimes = 0, usedTimes = 0; // today's climbs
    int floor = 0;
    int fightsWon = 0; // on this floor
    bool inRun = false; // the server has a run to resume
    int infoValue1 = 0, infoValue2 = 0; // the player's best floor and fight
    int jumpFloors = 0, jumpStartFights = 0; // the floor and the fight where a paid start would begin
    int retriesUsed = 0;
    bool retryPending = false; // after a lost fight, the player has yet to decide about a revival
    int eventIndex = -1; // -1: before the first step
};

struct VmkRankItem {
    uint64_t guid = 0;
    std::string name;
    int face = 0, level = 0, vip = 0;
    int position = 0; // the rank, from 1
    int rankValue = 0;
    int floor = 0, fights = 0;
    bool isFriend = false;
};

// What the tower's panel in the hub can show. The maze is a popup above it.
class TowerPanel : public engine::Delegate {
public:
    virtual void showCoverView() = 0;
    virtual void returnToCover() = 0; // from the maze, if that's open
    virtual void showRank() = 0;

    // These open the maze, at the player's place.
    virtual void showStillMaze() = 0; // without any road to choose
    virtual void showFloorStartAnimation(bool nextFloor) = 0;
    virtual void showFinishedFloor(int floor, int fightsWon, TowerRoad exit) = 0;
    virtual void showLostView() = 0;
    virtual void showRetryView() = 0;

    // These do nothing while the maze is closed.
    virtual void playMoveAnimation() = 0;
    virtual void showMoveView() = 0;
    virtual void showEvent(const VermoskaEvent& event, TowerPhase phase) = 0;
    virtual void closeMigongView() = 0;
};

// The tower: a run through its floors, the exchange and the ranking. The server decides every event, and the manager
// leads the panel from one to the next, if there is a panel. A fight closes the hub; afterwards the new panel calls
// `recover`.
class VermoskaManager : public engine::Object,
                        public ModelBaseManager,
                        public MDataReceiveHandler,
                        public TowerRankListener,
                        public IStoryListener {
public:
    enum State { kIdle, kOutcomeWaits, kPlayerFightWaits, kEnded };

    static VermoskaManager* Instance();
    void Initialize() { m.state = kIdle; }
    void setScene(TowerPanel* panel);

    const VmkProgressData& getProgress() const { return m.progress; }
    State getState() const { return m.state; }
    int getRemainTimes() const { return m.progress.remainTimes; }
    int getRecordLv() const { return m.progress.floor; }
    int getJumpMoney() const { return m.jumpCost; }
    const TowerRing& getRing() const { return m.ring; }
    TowerRoad getCurrentRoad() const { return m.ring.getRoad(m.progress.eventIndex); }
    void setTimes(int used, int left);

    // Starting. While floors are skipped, the popup about a new level has to wait.
    void queryProgress();
    void play(int floorsToSkip);
    bool isInJump() const { return m.inJump; }
    void clearInJump() { m.inJump = false; }
    void onJumpOver();
    void nextFloor();
    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) override;

    // Walking
    void move(bool animate);
    void moveComplete();
    void eventComplete(); // called when the event's view has finished
    void showAwardDetail(int chest);
    void showCoverView();

    // The player's actions in the current event
    void pveBattle();
    void pvpBattle();
    void pvpAvoid();
    void openBox();
    void qiyuSelectItem(int option);
    void battleComplete(bool won);
    void recover();
    void giveUpUnasked(); // without asking the player, as there's no revival to offer

    // The exchange
    void onExgList();
    void onExgReward();
    int getYesterdayRank() const { return m.yesterdayRank; } // negative: none
    int getRankRewardNum() const { return m.rankRewards; } // negative: already taken
    int getExgLeftNum(int slot) const;
    int getExgTickNum(bool refresh);
    bool checkExgValide(const vmk::exchangeinfo* offer); // it's in stock, and the player has enough tickets
    bool hasExgOrAward() const { return m.rankRewards > 0 || m.exchangeRed; }

    // The ranking
    void queryRank();
    int getRankItemCount() const;
    const VmkRankItem* getRankItemByIndex(int index) const; // counted from the last one that's shown; or null
    int getVmkServerRank() const; // -1: none

    // The server
    void parseZQCMD_QUERY_PROGRESS(const CProto::ZQCMD_QUERY_PROGRESSSC& reply);
    void parseZQCMD_LEVEL_START(const CProto::ZQCMD_LEVEL_STARTSC& reply);
    void parseZQCMD_LEVEL_NEXT(const CProto::ZQCMD_LEVEL_NEXTSC& reply);
    void parseZQCMD_PROCESS_EVENT(const CProto::ZQCMD_PROCESS_EVENTSC& reply);
    void parsePVPSyn(const CProto::ZQCMD_PVPDATA_SYNSC& push);
    void parseVmkRetry(const CProto::ZQCMD_RESUSCITATESC& reply);
    void parseVmkExchange(const CProto::ZQCMD_VMK_EXCHANGESC& reply);
    void parseVmkExgQuerry(const CProto::ZQCMD_VMK_EXCHANGE_QUERYSC& reply);
    void parseVmkRankReward(const CProto::ZQCMD_VMK_RANK_REWARDSC& reply);
    void parseZQCMD_CSC_RANKLIST(
        std::span<const CProto::RankInfo> entries, const CProto::RankInfo& own, int ownPlace) override;
    void setRankLimit(int limit) override { m.rankLimit = limit; }
    int HandelDataReceive(unsigned command) override;

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    VermoskaManager();
    ~VermoskaManager() override;

    VermoskaEvent* currentEvent() { return m.ring.getEvent(m.progress.eventIndex); }
    bool awaitsRevival() const { return m.progress.inRun && m.progress.retryPending; }
    void showEvent(TowerPhase phase);
    void showOutcome(TowerPhase phase);
    void tellStory(int floor, bool nextFloor);
    void storyCompleted(bool nextFloor);
    void takeFightResult(int result);
    void recoverFromFight(bool guardian);
    void markExchangeAtMidnight();
    void resetExgRed(float) { m.exchangeRed = true; }

    struct {
        VmkProgressData progress;
        TowerRing ring;
        State state = kIdle;
        bool fightWon = false;
        bool battleSeen = false; // a battle record has come since the last fight was requested
        bool topCleared = false;
        bool inJump = false;
        int jumpCost = 0;

        std::vector<uint8_t> exchangesLeft; // by slot
        int yesterdayRank = -1, rankRewards = 0;
        bool exchangeRed = false; // the exchange gets a badge: a new day has begun after a climb
        int tickets = -1; // -1: not counted yet

        std::vector<VmkRankItem> ranking;
        int rankLimit = 20, ownRank = -1;
    } m;
    engine::WeakRef<TowerPanel> m_panel;
};
