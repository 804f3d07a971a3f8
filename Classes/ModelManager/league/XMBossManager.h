#pragma once

#include "engine/base/object.h"
#include "network/protocol/LeagueTrialMessages.h"

#include <array>
#include <string>
#include <vector>

struct XMBOSS_AWARD {
    int awardType = 0; // a CProto::eRewardType
    int awardId = 0;
    int awardCount = 0;
};

// Each of the trial's three screens.
class TrialListener : public engine::Delegate {
public:
    virtual void trialInfoCame() = 0; // new data has come, and this is still the right screen for it
};

// The league's trial. Its members fight four guards until the boss's anger is full, then the boss until its life or the
// time is gone. The server decides everything, and its last message determines which screen the player sees.
class XMBossManager {
public:
    static constexpr int kGuards = 4, kBoss = -1; // targets: a guard's place, or the boss
    static constexpr CProto::TrialGuardInfo kNobody { .mark = -1, .npc_id = ~0u, .effect_id = ~0u };

    struct Trial {
        int time = 0; // seconds; below 0 until it starts, else until it ends
        int level = 0; // the level of the trial's building
        std::string notice; // written by the league's leader
        CProto::TrialBossInfo boss { .anger_limit = 100, .life_limit = 100, .life = 100 };
        std::array<CProto::TrialGuardInfo, kGuards> guards { kNobody, kNobody, kNobody, kNobody };
        uint32_t guardFightLimit = 0; // how many fights against guards each member has
        CProto::TrialUserInfo player { .reward_taken = ~0u };

        bool isBossBeaten() const { return boss.life <= 0; }
        bool isBossOut() const { return boss.anger >= boss.anger_limit; }
        bool isRewardDue() const { return player.reward_taken == 0 && player.reward_percent > 0; }
    };
    // How the members do against the boss.
    struct Feed {
        uint32_t sequence = 0; // the next reply brings the hits after it
        std::vector<CProto::TrialLiveItem> hits; // of the last reply
        std::vector<CProto::TrialRank> ranking;
        int ownRank = 0; // below 1: none
        uint32_t ownDamage = 0;
    };

    static XMBossManager* Instance();

    const Trial& trial() const { return m.trial; }
    void askForTrialInfo(bool wait); // the reply opens a screen if `wait` is set or one of the trial's is open
    void parseTrialInfo(const CProto::ZQCMD_CSC_LEAGUE_TRIAL_INFOSC& reply);
    bool updateTime(); // a second has passed; true: the trial's time stands at 0

    const Feed& feed() const { return m.feed; }
    void rewindFeed(); // the next reply brings all hits
    void askForTrialLiveInfo(bool wait);
    void parseTrialLiveInfo(const CProto::ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOSC& reply);
    void lowerBossLife(int life); // called when a hit is shown; an older hit can't raise the life again

    void askForTrialBattle(int target);
    void askForTrialIspire(CProto::eIspireType type);
    void askForTrialNotice(const std::string& notice);
    void askForTrialRestClear();
    void askForTrialReward();
    void parseTrialIspire(const CProto::ZQCMD_CSC_LEAGUE_TRIAL_ISPIRESC& reply);
    void parseTrialRestClear(const CProto::ZQCMD_CSC_LEAGUE_TRIAL_REST_CLEARSC& reply);

    // What the last fight has brought although it wasn't won, and whether that is still to be shown.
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
