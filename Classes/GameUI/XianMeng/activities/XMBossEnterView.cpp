/*
 * Shows how far the trial has come and sends the player to the right fight. refresh derives the
 * state from the trial's time and the boss's defeat, and enter tests the same two values.
 * Unclaimed rewards are offered on entering and once more after a reconnect, when the new data has
 * come.
 */
#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/XianMeng/activities/TrialViews.h"
#include "Model/league_trial.pb.h"
#include "ModelManager/league/XMBossDPManager.h"

bool XMBossEnterView::init()
{
    if (!loadTrialScene("publish/xianmeng/shilian_view_01.ccbi", "boss3"))
        return false;
    bind("button", &XMBossEnterView::enter, kTouchUp);
    for (auto [button, popup] : { std::pair { "btn_detail", kTrialDetailView }, { "btn_rank", kTrialRankingView },
             { "btn_awards", kTrialAwardsView } })
        bind(
            button, [view = popup] { CGame::Instance()->ShowPopup(view); }, kTouchUp);
    scene()->setLableBMFont("label", kTextEnter);
    listen({ kBackInGame }, [this] { m_offersAnew = true; });
    return true;
}

void XMBossEnterView::onEnter()
{
    TrialScreen::onEnter();
    offerHoard();
}

void XMBossEnterView::trialInfoCame()
{
    TrialScreen::trialInfoCame();
    // The exchange clears the flag, so the regular replies that follow don't offer the reward
    // again.
    if (std::exchange(m_offersAnew, false))
        offerHoard();
}

void XMBossEnterView::offerHoard()
{
    if (trial().isRewardDue() && !openView(kTrialPrizeView))
        CGame::Instance()->ShowPopup(kTrialPrizeView);
}

void XMBossEnterView::refresh()
{
    for (int number = 0; auto& guard : trial().guards) {
        // The number goes up for hidden guards too. If the second guard is hidden, the third still
        // stands in node_guard_03.
        const auto holder = engine::format("node_guard_0%d", ++number);
        scene()->setChildVisible(holder, guard.mark >= 0);
        if (guard.mark < 0)
            continue;
        auto& figure = place(holder, "publish/xianmeng/shilian_hufa.ccbi");
        auto* effect = XMBossDPManager::Instance()->getTrialEffectById(int(guard.effect_id));
        if (!effect)
            engine::log("error skill ID: %d", int(guard.effect_id));
        figure.setLableBMFont("font_type", effect ? effect->name() : "");
        figure.fitChildWidth("font_type", 140);
        showFigure(figure, guard);
    }

    // With time -90, the start label and the clock are shown and the button is off. With time 300,
    // it's the end label, the clock and an active button, or just the finish label if the boss is
    // beaten.
    const bool hasBegun = trial().time() > 0, isOver = hasBegun && trial().isBossBeaten();
    showClocks();
    scene()->setChildVisible("label_start", !hasBegun);
    scene()->setChildVisible("label_end", hasBegun && !isOver);
    scene()->setChildVisible("label_time", !isOver);
    scene()->setChildVisible("label_finish", isOver);
    scene()->setBtnEnable("button", hasBegun && !isOver);
}

void XMBossEnterView::enter()
{
    // Tested again because the button's state dates from the last refresh.
    if (trial().time() > 0 && !trial().isBossBeaten())
        CGame::Instance()->ClosePopupsAndChangeView(
            kGameScene, trial().isBossOut() ? kTrialFinalView : kTrialGuardsView);
}
