/*
 * Shows the boss's anger, the guards with their life and fight buttons, the awards and the
 * league's notice. The data is requested every 10 seconds without blocking the screen, and refresh
 * redraws all of it from the manager's Trial. The notice box is the one part that holds the
 * player's own input, so showNotice leaves it alone during editing.
 */
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQEditBox.h"
#include "GameUI/XianMeng/activities/LeagueActivityParts.h"
#include "GameUI/XianMeng/activities/TrialAwards.h"
#include "GameUI/XianMeng/activities/TrialViews.h"
#include "Model/league_trial.pb.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/league/XMBossDPManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

static constexpr int kLongestTrialNotice = 16; // in characters

bool XMBossGuardView::init()
{
    if (!loadTrialScene("publish/xianmeng/shilian_hufa_bg.ccbi", "boss3"))
        return false;
    m_hidesButtonBar = true;
    // The box doesn't react to taps itself. It's opened through btn_notice, which showNotice
    // offers to the leader alone.
    scene()->setBtnEnable("edit_box_notice", false);
    bind(
        "btn_notice", [this] { node<ZQEditBox>("edit_box_notice").open(); }, kTouchUp);
    bindInput("edit_box_notice", kLongestTrialNotice,
        [](const std::string& notice) { manager()->askForTrialNotice(notice); });
    // Only the leader of the league can change the notice. So the input box is updated when the player's role changes.
    listen({ ZQCMD_CSC_LEAGUE_ATTR_SYNC }, &XMBossGuardView::showNotice);
    schedule(&XMBossGuardView::askForInfo, kTrialPollSeconds);
    return true;
}

void XMBossGuardView::refresh()
{
    const double anger = LeagueActivityParts::percentOf(trial().boss.anger, trial().boss.anger_limit);
    // An anger of 65 percent gives the warm bar, and from 80 on it's the hot one.
    showGauge("node_anger", anger < 50 ? kCalm : anger < 80 ? kWarm : kHot, anger);
    for (int slot = 0; auto& guard : trial().guards)
        showGuard(slot++, guard);
    showClocks();
    scene()->setLableTTF("label_fight_cnt", format("%d/%d", trial().player.guard_fights, trial().guardFightLimit));
    scene()->setLableTTF("label_building_level", trial().level);
    // If the table has no row for this level, the awards are left as they are.
    if (auto* level = XMBossDPManager::Instance()->getTrialLVByLevel(trial().level))
        TrialAwards::show(*scene(), TrialAwards::ofTable(level->guardrewardid()), TrialAwards::kIconsOnly);
    showEffects();
    showNotice();
}

void XMBossGuardView::showGuard(int slot, const CProto::TrialGuardInfo& guard)
{
    const auto holder = format("node_guard_0%d", slot + 1);
    scene()->setChildVisible(holder, guard.mark >= 0);
    if (guard.mark < 0)
        return;
    // The button sends the guard's index in trial().guards, which starts at 0, while the node
    // names start at 01.
    auto& figure = place(holder, "publish/xianmeng/shilian_hufa_gj.ccbi",
        { { "btn_fight", [slot] { manager()->askForTrialBattle(slot); } } });
    auto* effect = XMBossDPManager::Instance()->getTrialEffectById(int(guard.effect_id));
    // A guard counts as beaten when its effect has level 0. A guard without an effect isn't
    // beaten: it has an empty title, keeps its life bar as it is and can be fought while fights
    // are left.
    const bool isBeaten = effect && effect->effectlevel() == 0;
    figure.setScale(0.9f);
    figure.setLableTTF("label_type", effectTitle(guard));
    figure.fitChildWidth("label_type", 172);
    showFigure(figure, guard);
    figure.setSpriteGray("sprite_guard", isBeaten);
    figure.setChildVisible("font_defeat", isBeaten);
    figure.setBtnEnable("btn_fight", !isBeaten && trial().player.guard_fights < trial().guardFightLimit);
    if (effect) {
        // With a limit of 5000 and damage of 1200, 3800 is left and the bar goes to 76 percent. A
        // beaten guard gets 0 whatever its damage says.
        const int64_t life = effect->effectlevel() > 0 ? int64_t(guard.life_limit) - guard.damage : 0;
        LeagueActivityParts::rollBar(figure, "progress_life", LeagueActivityParts::percentOf(life, guard.life_limit));
    }
}

void XMBossGuardView::showNotice()
{
    // A refresh during typing would otherwise replace the player's text with the old notice.
    if (auto& box = node<ZQEditBox>("edit_box_notice"); !box.isEditing())
        box.setText(wholeCharacters(trial().notice, 2 * kLongestTrialNotice)); // cut to what fits
    const bool leads = XianMengDPManager::Instance()->getMyXianmengIdentity() == CProto::eIdentity::leader;
    scene()->setBtnEnable("btn_notice", leads);
    scene()->setChildVisible("btn_notice", leads);
    scene()->setChildVisible("font_notice", leads);
}
