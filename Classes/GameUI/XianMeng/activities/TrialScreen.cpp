/*
 * Runs the countdown and draws the parts that the trial's screens share. A derived screen calls
 * loadTrialScene from its init and fills its own nodes in refresh. After that, updateTime and
 * trialInfoCame take turns: at time 0 the first stops the timer and asks for new data, and the
 * second starts the timer again when the data has come. What they show is read from the manager's
 * Trial each time.
 */
#include "GameUI/XianMeng/activities/TrialScreen.h"

#include "Base/TextIds.h"
#include "Base/TimeText.h"
#include "engine/text/label.h"
#include "Extensions/ZQProgressView.h"
#include "Framework/Reconnect.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "GameUI/common/ScrollColumn.h"
#include "GameUI/XianMeng/activities/LeagueActivityParts.h"
#include "Model/league_trial.pb.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/league/XMBossDPManager.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

using namespace engine;

bool TrialScreen::loadTrialScene(const std::string& path, const char* music)
{
    if (!initCCBRoot(path))
        return false;
    m_music = music;
    bind("backbtn", LeagueActivityParts::backToLeague, kTouchUp);
    schedule(&TrialScreen::updateTime, 1);
    listen({ kBackInGame }, [] { manager()->askForTrialInfo(true); });
    return true;
}

void TrialScreen::onEnter()
{
    CCBCommonView::onEnter();
    showButtonBar(false);
}

void TrialScreen::onExit()
{
    showButtonBar(true);
    CCBCommonView::onExit();
}

void TrialScreen::showButtonBar(bool shown)
{
    if (auto* stage = ZQSceneManager::Shared()->CurrScene(); stage && m_hidesButtonBar)
        stage->setVisibleButtonBar(shown);
}

void TrialScreen::trialInfoCame()
{
    // Replies that still have time 0 stretch the pace to 2, 3, 4 and so on up to 10 seconds. The
    // first reply with another time sets it back to 1.
    m_pace = trial().time() == 0 ? std::min(m_pace + 1, kTrialPollSeconds) : 1;
    schedule(&TrialScreen::updateTime, m_pace);
    refresh();
}

// When the countdown reaches 0, requests the trial's new data and blocks the screen until the reply. If the reply
// doesn't start a new countdown, the data is requested again, but less and less often and without blocking the screen.
void TrialScreen::updateTime(float)
{
    const bool isRunning = trial().time() != 0, wasRunning = std::exchange(m_isRunning, isRunning);
    if (!isRunning) {
        // Without this, another request would go out at each tick until the reply comes.
        unschedule(&TrialScreen::updateTime);
        manager()->askForTrialInfo(wasRunning);
    }
    showClocks();
}

void TrialScreen::showClocks()
{
    // The time is negative before the trial begins, so -90 is shown as 90 seconds.
    scene()->setLableTTF("label_time", clockText(std::abs(trial().time())));
}

std::string TrialScreen::effectTitle(const CProto::TrialGuardInfo& guard)
{
    auto* effect = XMBossDPManager::Instance()->getTrialEffectById(int(guard.effect_id));
    return effect ? format("%s%d%s", effect->name(), effect->effectlevel(), StringManager::GetString(kTextEffectLevel))
                  : "";
}

void TrialScreen::showEffects()
{
    auto& window = node<ScrollView>("scroll_view");
    ScrollColumn column(window);
    for (auto& guard : trial().guards) {
        auto* effect = XMBossDPManager::Instance()->getTrialEffectById(int(guard.effect_id));
        if (!effect)
            continue;
        // The label is as wide as the window, and the height its text then takes is what the
        // column needs to place the next line.
        auto* line = Label::create(format("◆ %s: %s", effectTitle(guard), effect->desc()), "FZZhuanYuan-M02S", 20,
            { window.getViewSize().width, 0 });
        line->setHorizontalAlignment(0);
        line->setAnchorPoint({ 0, 1 });
        column.add(line, line->getContentSize().height);
    }
}

ZQCCBNode& TrialScreen::showGauge(const std::string& holder, Gauge look, double percent)
{
    // Indexed by Gauge, so the order must match the enum: kHot takes the file with number 20.
    constexpr int kFileNumbers[] = { 60, 50, 20 };
    auto& gauge = place(holder, format("publish/Common/Particles/shilian_nu%d.ccbi", kFileNumbers[look]));
    gauge.with<ZQProgressView>("progress_anger", [=](ZQProgressView& bar) { bar.setPercentage(float(percent)); });
    return gauge;
}

void TrialScreen::showFigure(ZQCCBNode& file, const CProto::TrialGuardInfo& guard)
{
    auto* enemies = BattleMapManager::Instance();
    // For an unknown NPC, the sprite stays as the scene file has it.
    if (!enemies->getNpcInfoByIndex(int(guard.npc_id)))
        return;
    file.setSprite("sprite_guard", enemies->getModelFullPath(int(guard.npc_id)));
    file.fitChildWidth("sprite_guard", 150);
}
