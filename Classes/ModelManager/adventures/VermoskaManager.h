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
    bool storyFirst = false; // whether a story is played before the next floor
    // How often the player can still enter the tower today, and how often they already have.
    int remainTimes = 0, usedTimes = 0;
    int floor = 0;
    int fightsWon = 0; // the fights that the player has won on this floor
    bool inRun = false; // whether the server has a run to resume
    int infoValue1 = 0, infoValue2 = 0; // the player's best run: the floor and the fight that it has reached
    // If the player pays to skip floors, the run begins on this floor, with this number of fights already won.
    int jumpFloors = 0, jumpStartFights = 0;
    int retriesUsed = 0;
    bool retryPending = false; // whether the player has yet to decide about a revival after a lost fight
    int eventIndex = -1; // the current event; -1 before the first one
};

struct VmkRankItem {
    uint64_t guid = 0;
    std::string name;
    int face = 0, level = 0, vip = 0;
    int position = 0; // the player's rank, from 1
    int rankValue = 0;
    int floor = 0, fights = 0;
    bool isFriend = false;
};

// The tower's panel in the adventure hub. The maze, in which the player moves, is a popup above it.
class TowerPanel : public engine::Delegate {
public:
    virtual void showCoverView() = 0;
    virtual void returnToCover() = 0; // also closes the maze if it's open
    virtual void showRank() = 0;

    // These open the maze at the player's position.
    virtual void showStillMaze() = 0; // shows the maze without directions to choose from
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
// tells the panel what to show next, if there is a panel. The panel is destroyed when a fight begins. After the fight,
// a new panel calls `recover`.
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

    // Starting a run. While floors are skipped (isInJump), the popup about the player's new level is delayed.
    void queryProgress();
    void play(int floorsToSkip);
    bool isInJump() const { return m.inJump; }
    void clearInJump() { m.inJump = false; }
    void onJumpOver();
    void nextFloor();
    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) override;

    // Moving to the next event.
    void move(bool animate);
    void moveComplete();
    void eventComplete(); // called when the event's view has finished
    void showAwardDetail(int chest);
    void showCoverView();

    // The player's actions at the current event.
    void pveBattle();
    void pvpBattle();
    void pvpAvoid();
    void openBox();
    void qiyuSelectItem(int option);
    void battleComplete(bool won);
    void recover();
    void giveUpUnasked(); // ends the run after a lost fight if the player has no revivals left

    // The exchange, where the player trades tickets for rewards.
    void onExgList();
    void onExgReward();
    int getYesterdayRank() const { return m.yesterdayRank; } // negative if the player had no rank
    // The number of rewards for the ranking; negative if the player has taken them.
    int getRankRewardNum() const { return m.rankRewards; }
    int getExgLeftNum(int slot) const;
    int getExgTickNum(bool refresh);
    // Returns true if the offer is in stock and the player has enough tickets.
    bool checkExgValide(const vmk::exchangeinfo* offer);
    bool hasExgOrAward() const { return m.rankRewards > 0 || m.exchangeRed; }

    // The ranking of all players in the tower.
    void queryRank();
    int getRankItemCount() const;
    // Counts from the bottom of the list: index 0 is the lowest rank that's shown. Null if there's no such row.
    const VmkRankItem* getRankItemByIndex(int index) const;
    int getVmkServerRank() const; // -1 if the player has no rank

    // Replies and pushes from the server.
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
    bool lostBattle() const;
    void takeFightResult(int result);
    void recoverFromFight(bool guardian);
    void markExchangeAtMidnight();
    void resetExgRed(float) { m.exchangeRed = true; }

    struct {
        VmkProgressData progress;
        TowerRing ring;
        State state = kIdle;
        bool fightWon = false;
        bool battleSeen = false; // whether a battle record has arrived since the last fight was requested
        bool topCleared = false;
        bool inJump = false;
        int jumpCost = 0;

        std::vector<uint8_t> exchangesLeft; // how often each offer can still be used; the index is the offer's slot
        int yesterdayRank = -1, rankRewards = 0;
        // Marks the exchange with a badge until the player has collected the reward for yesterday's ranking there. Set
        // at midnight if the player had at most two of the day's runs left.
        bool exchangeRed = false;
        int tickets = -1; // -1 until the player's tickets are counted

        std::vector<VmkRankItem> ranking;
        int rankLimit = 20, ownRank = -1;
        bool rankingAwaited = false; // whether the ranking opens when it arrives
    } m;
    engine::WeakRef<TowerPanel> m_panel;
};
