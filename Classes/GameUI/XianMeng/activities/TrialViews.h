#pragma once

#include "GameUI/XianMeng/activities/TrialScreen.h"

// Before the trial and after it: the countdown, the guards, and buttons that open the trial's popups.
class XMBossEnterView : public TrialScreen {
public:
    bool init() override;
    void refresh() override;
    void trialInfoCame() override;
    void onEnter() override;

private:
    void offerHoard();
    void enter();

    bool m_offersAnew = false; // offers the hoard again, once the server has said whether it's unclaimed
};

// The guards, whose defeats anger the boss.
class XMBossGuardView : public TrialScreen {
public:
    bool init() override;
    void refresh() override;

private:
    void showGuard(int slot, const CProto::TrialGuardInfo& guard);
    void showNotice();
    void askForInfo(float);
};

// The boss. The members' hits fly at it as the server reports them.
class XMBossFinalView : public TrialScreen {
public:
    bool init() override;
    void refresh() override;
    void trialInfoCame() override;
    void onEnter() override;

private:
    void showClocks() override;
    void showLife();
    void showRanks();
    void showBattleAwards();
    void playHits();
    void hitLanded(int lifeAfter);
    void fight();
    void askForLive(float);
    ZQCCBNode& boss() { return place("node_boss", "publish/xianmeng/shilian_boss.ccbi"); }

    LoadedSheets m_sheets { "publish/xianmeng/shilian.plist" };
};

inline constexpr float kTrialPollSeconds = 10;

void addTrialPopups();
