/*
 * Shows the total affection in two places: a bar on the map screens and a popup that compares
 * bonuses. Both read it from EmotionManager and update on ZQCMD_SC_EMOTION_SYNC. A tap on the bar
 * opens the popup through its view ID.
 */
#include "GameUI/emotion/AdmireAddBar.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/ExpBar.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/emotion/EmotionGeneralPanel.h"
#include "ModelManager/affection/EmotionManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

void showAdmireLevels(ZQCCBNode& file, const _TotalAdmireAdd& admire)
{
    file.setLableBMFont("lv_cur", admire.level);
    file.setLableBMFont("lv_next", admire.level + 1);
    // At the top level, the "lv_next" set above would name a level that doesn't exist, so "next"
    // is hidden.
    file.setChildVisible("next", !admire.isAtTheTop());
}

}

EmotionGeneralPanel* addPanelAndAdmireBar(Screen& screen)
{
    // The panel is made first because the bar needs it to decide whether to react to taps.
    auto* panel = make<EmotionGeneralPanel>();
    screen.node("pos_panel").addChild(panel);
    fillPlaceholder(*screen.scene(), "pos_loading", make<AdmireAddBar>(panel));
    return panel;
}

bool AdmireAddBar::init(EmotionGeneralPanel* panel)
{
    if (!loadScene("publish/Scene/zrjc_loading.ccbi"))
        return false;
    m_panel = panel;
    bind("btn", &AdmireAddBar::onClickLoading);
    listen({ ZQCMD_SC_EMOTION_SYNC }, &AdmireAddBar::updateView);
    // Fills the bar at once, without waiting for the first sync message.
    updateView();
    return true;
}

void AdmireAddBar::updateView()
{
    auto* affection = EmotionManager::Instance();
    auto& admire = affection->getTotalAddInfo(false);
    showAdmireLevels(*scene(), admire);
    scene()->setLableTTF("admire", format("%d/%d", admire.total, admire.upper));
    scene()->setChildVisible("light", affection->isTotAdmireLvUp());

    // Only the part within the current level counts. With lower 100, upper 300 and total 150,
    // that's 50 of 200. If both limits are equal, the span becomes 1, so it's never 0.
    int percent = ExpBar::percent(admire.total - admire.lower, std::max(admire.upper - admire.lower, 1));
    if (m_percent == percent)
        return; // the bar may still be moving to this value
    scene()->setChildVisible("shine", false);
    // The first time, m_percent is empty, so the bar starts at its target and doesn't move. Later
    // it runs from the old value, for example from 25 to 40.
    scene()->runProgress("progress", m_percent.value_or(percent), percent, "shine", -5, false);
    m_percent = percent;
}

void AdmireAddBar::onClickLoading()
{
    // The reference is weak, so if the panel is gone, taps go straight to the popup.
    if (m_panel && m_panel->pauseInteract())
        return;
    // The light stays off until the next updateView sets it again.
    scene()->setChildVisible("light", false);
    CGame::Instance()->ShowPopup(kAffectionBonusesView);
}

bool AdmireAddDlg::init()
{
    if (!loadScene("publish/Scene/zric_tip.ccbi"))
        return false;
    bind("btn_close", [] { CGame::Instance()->ClosePopups(); });
    listen({ ZQCMD_SC_EMOTION_SYNC }, &Screen::refresh);
    tellGuideOnEnter();
    return true;
}

void AdmireAddDlg::refresh()
{
    auto& admire = EmotionManager::Instance()->getTotalAddInfo(true);
    showAdmireLevels(*scene(), admire);
    scene()->setLableTTF("msg", StringManager::Format(kTextTotalAffection, admire.total, admire.level, admire.level));

    const auto& daily = StringManager::GetString(kTextADay);
    const struct {
        std::string name;
        int gained, next, least; // if `next` is less than `least`, there's no higher level
        std::string unit;
    } bonuses[] = {
        { "energy", admire.gained.energy, admire.next.energy, 1, "" },
        { "attack", admire.gained.attack, admire.next.attack, 1, "" },
        { "chat", admire.gained.chats, admire.next.chats, 0, daily },
        { "date", admire.gained.dates, admire.next.dates, 0, daily },
    };
    for (auto& [name, gained, next, least, unit] : bonuses) {
        scene()->setLableTTF(name + "_cur", format("+%d%s", gained, unit));
        // `next` is the increase over `gained`: 20 and 5 give "+25". The sum is taken in 64 bits
        // so that it can't overflow an int. An increase of 0 means the highest level for energy
        // and attack, but not for chats and dates.
        scene()->setLableTTF(name + "_next",
            next < least ? StringManager::GetString(kTextHighestLevel) : format("+%d%s", int64_t(gained) + next, unit));
    }
}
