// The trial's popups: the rewards of a fight, the rules, the ranking, and the list of all rewards.

#include "Base/TextIds.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/ScrollColumn.h"
#include "GameUI/XianMeng/activities/TrialAwards.h"
#include "GameUI/XianMeng/activities/TrialViews.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// When this popup opens for the first time after a fight, it shows the rewards of that fight. At any other time, it
// shows the player's share of the boss's treasure, which can be claimed here.
class XMBossPopupView : public CCBCommonView {
public:
    bool init() override
    {
        if (!initCCBRoot("publish/xianmeng/tip_shilian_gift.ccbi"))
            return false;
        auto* manager = XMBossManager::Instance();
        m_isOfBattle = manager->gethaveBattleAwards();
        manager->sethaveBattleAwards(false);
        scene()->setChildVisible("node_battle", m_isOfBattle);
        scene()->setChildVisible("node_final", !m_isOfBattle);
        if (m_isOfBattle) {
            scene()->setLableBMFont("font_get", kTextOk);
            show(manager->getBattleAwards());
        } else if (auto& trial = manager->trial(); trial.isRewardDue()) {
            show(TrialAwards::ofTable(int(trial.boss.reward_id), trial.player.reward_percent));
        }
        bind({ { "btn_get", &XMBossPopupView::take, kTouchUp }, { "btn_close", &XMBossPopupView::goBack, kTouchUp } });
        return true;
    }

    void goBack() override
    {
        const bool wasOfBattle = m_isOfBattle;
        CGame::Instance()->ClosePopups();
        // The league may have defeated the boss during the player's fight.
        if (wasOfBattle && XMBossManager::Instance()->trial().isRewardDue() && openView(kTrialEntryView))
            CGame::Instance()->ShowPopup(kTrialPrizeView);
    }

private:
    void take()
    {
        if (!m_isOfBattle)
            XMBossManager::Instance()->askForTrialReward();
        goBack();
    }

    void show(std::span<const XMBOSS_AWARD> awards)
    {
        constexpr float kStep = 116;
        TrialAwards::show(*scene(), awards, TrialAwards::kWithNamesAndCounts);
        scene()->setChildPosX("awards", kStep / 2 * float(5 - std::min<size_t>(awards.size(), 5))); // centres the icons
    }

    bool m_isOfBattle = false; // whether the popup shows the rewards of a fight
};

class XMBossDetailView : public CCBCommonView {
public:
    bool init() override
    {
        if (!initCCBRoot("publish/xianmeng/tip_shuoming_trial.ccbi"))
            return false;
        bind("btn_back", &Screen::close, kTouchUp);
        return true;
    }
};

// If the boss's screen is open, this shows the ranking of the running trial, which can be reloaded. Otherwise it shows
// the ranking of the last trial.
class XMBossRankView : public CCBCommonView {
public:
    bool init() override
    {
        if (!initCCBRoot("publish/xianmeng/shilian_paihang_tip.ccbi"))
            return false;
        const bool isRunning = openView(kTrialFinalView);
        scene()->setChildVisible("node_last", !isRunning);
        scene()->setChildVisible("node_final", isRunning);
        bind("btn_back", &Screen::close, kTouchUp);
        bind("btn_fresh", askForRanking, kTouchUp);
        listen({ ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFO }, &XMBossRankView::showRanking);
        requestOnOpen(*this, askForRanking);
        return true;
    }

private:
    static void askForRanking() { XMBossManager::Instance()->askForTrialLiveInfo(true); }

    void showRanking()
    {
        ScrollColumn column(node<ScrollView>("scroll_view"));
        for (int rank = 0; auto& member : XMBossManager::Instance()->feed().ranking) {
            ++rank;
            auto* row = member.damage < 0 ? nullptr : ZQCCBNode::create("publish/xianmeng/shilian_rank_item.ccbi");
            if (!row)
                continue;
            showMedal(*row, rank);
            row->setLableTTF("label_rank", rank);
            showUntrustedLine(*row, "label_name", member.name, 270);
            row->setLableTTF("label_hurt", member.damage);
            column.add(row, 46);
        }
        scene()->setChildVisible("empty", column.height() == 0);
    }
};

class XMBossAwardsView : public CCBCommonView {
public:
    bool init() override
    {
        if (!initCCBRoot("publish/xianmeng/shilian_jiangli_tip.ccbi"))
            return false;
        bind("btn_back", &Screen::close, kTouchUp);
        if (auto* list = ZQCCBNode::create("publish/xianmeng/shilian_jiangli_list.ccbi"))
            ScrollColumn(node<ScrollView>("scroll_view")).add(list, list->getChildContentSize("node_root").height);
        return true;
    }
};

}

void addTrialPopups()
{
    ViewRegistry::add<XMBossPopupView>(kTrialPrizeView);
    ViewRegistry::add<XMBossDetailView>(kTrialDetailView);
    ViewRegistry::add<XMBossRankView>(kTrialRankingView);
    ViewRegistry::add<XMBossAwardsView>(kTrialAwardsView);
}
