#pragma once

#include "engine/base/object.h"
#include "ModelManager/Countdown.h"
#include "network/protocol/LeagueTrialMessages.h"

#include <array>
#include <string>
#include <vector>

struct XMBOSS_AWARD {
    int awardType = 0; // a CProto::eRewardType
    int awardId = 0;
    int awardCount = 0;
};

// Implemented by the three screens of the trial.
class TrialListener : public engine::Delegate {
public:
    virtual void trialInfoCame() = 0; // called when new data has arrived, unless the data leads to another screen
};

// The league's trial. The members first fight four guards, which makes the boss angrier. When its anger is full, they
// fight the boss, until it's beaten or the time is up. The server decides everything, and its last message determines
// which screen the player sees.
class XMBossManager {
public:
    static constexpr int kGuards = 4, kBoss = -1; // the target of a fight is a guard's index or kBoss
    static constexpr CProto::TrialGuardInfo kNobody { .mark = -1, .npc_id = ~0u, .effect_id = ~0u };

    struct Trial {
        Countdown clock; // until the trial starts or, once it has begun, until it ends
        bool hasBegun = false;
        int level = 0; // the level of the trial's building
        std::string notice; // a notice from the league's leader
        CProto::TrialBossInfo boss { .anger_limit = 100, .life_limit = 100, .life = 100 };
        std::array<CProto::TrialGuardInfo, kGuards> guards { kNobody, kNobody, kNobody, kNobody };
        uint32_t guardFightLimit = 0; // how often each member can fight guards
        CProto::TrialUserInfo player { .reward_taken = ~0u };
        Countdown inspireWait, recoveryWait; // the two waits in `player`, as countdowns

        // The seconds until the trial ends. Before the trial starts, the seconds until its start, as a negative number.
        int time() const { return hasBegun ? clock.left() : -clock.left(); }
        bool isBossBeaten() const { return boss.life <= 0; }
        bool isBossOut() const { return boss.anger >= boss.anger_limit; }
        bool isRewardDue() const { return player.reward_taken == 0 && player.reward_percent > 0; }
    };
    // The latest hits on the boss, and the ranking of the members by damage.
    struct Feed {
        uint32_t sequence = 0; // the number of the last known hit; the next reply has the hits after it
        std::vector<CProto::TrialLiveItem> hits; // the hits from the last reply
        std::vector<CProto::TrialRank> ranking;
        int ownRank = 0; // below 1 if the player has no rank
        uint32_t ownDamage = 0;
    };

    static XMBossManager* Instance();

    const Trial& trial() const { return m.trial; }
    // If `wait` is true, the player waits for the reply, which then opens the screen for the trial's current phase. If
    // `wait` is false, the reply opens that screen only if the player is on one of the trial's screens.
    void askForTrialInfo(bool wait);
    void stopAwaitingInfo() { m.isInfoAwaited = false; } // called if the connection is lost before the reply
    void parseTrialInfo(const CProto::ZQCMD_CSC_LEAGUE_TRIAL_INFOSC& reply);

    const Feed& feed() const { return m.feed; }
    void rewindFeed(); // makes the next reply contain all hits again
    void askForTrialLiveInfo(bool wait);
    void parseTrialLiveInfo(const CProto::ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOSC& reply);
    void lowerBossLife(int life); // ignores higher values, because hits can arrive out of order

    void askForTrialBattle(int target);
    void askForTrialIspire(CProto::eIspireType type);
    void askForTrialNotice(const std::string& notice);
    void askForTrialRestClear();
    void askForTrialReward();
    void parseTrialIspire(const CProto::ZQCMD_CSC_LEAGUE_TRIAL_ISPIRESC& reply);
    void parseTrialRestClear(const CProto::ZQCMD_CSC_LEAGUE_TRIAL_REST_CLEARSC& reply);

    // The rewards for the last fight that the player has lost. gethaveBattleAwards returns true until the popup has
    // shown them.
    std::vector<XMBOSS_AWARD>& getBattleAwards() { return m.battleAwards; }
    bool gethaveBattleAwards() const { return m.haveBattleAwards; }
    void sethaveBattleAwards(bool have) { m.haveBattleAwards = have; }

    void ReleaseData() { m = {}; }

private:
    XMBossManager() = default;
    void refresh();

    struct State {
        Trial trial;
        Feed feed;
        bool isInfoAwaited = false;
        std::vector<XMBOSS_AWARD> battleAwards;
        bool haveBattleAwards = false;
    };
    State m;
};
