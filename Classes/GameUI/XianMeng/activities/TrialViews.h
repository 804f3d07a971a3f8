#pragma once

#include "GameUI/XianMeng/activities/TrialScreen.h"

// Shown before the trial begins and after it has ended. It has a countdown, the guards, and buttons that open the
// trial's popups.
class XMBossEnterView : public TrialScreen {
public:
    bool init() override;
    void refresh() override;
    void trialInfoCame() override;
    void onEnter() override;

private:
    void offerHoard();
    void enter();

    // Set after a reconnect. As soon as the server has sent the trial's data, the screen checks again whether there's
    // an unclaimed reward.
    bool m_offersAnew = false;
};

// The fight against the guards. Each defeated guard makes the boss angrier.
class XMBossGuardView : public TrialScreen {
public:
    bool init() override;
    void refresh() override;

private:
    void showGuard(int slot, const CProto::TrialGuardInfo& guard);
    void showNotice();
    void askForInfo(float) { manager()->askForTrialInfo(false); }
};

// The fight against the boss. The hits of all members are animated as the server reports them.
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
    void askForLive(float) { manager()->askForTrialLiveInfo(false); }
    ZQCCBNode& boss() { return place("node_boss", "publish/xianmeng/shilian_boss.ccbi"); }

    LoadedSheets m_sheets { "publish/xianmeng/shilian.plist" };
};

void addTrialPopups();
