/*
 * Shows the fight against the boss and plays the members' hits one by one. A live request goes out
 * on opening and then every 10 seconds, and refresh turns the manager's feed into ranks and
 * animations. Each animation ends in hitLanded, which writes the boss's new life to the manager
 * and redraws the bar, so the bar falls in step with the hits. The base's timer calls showClocks,
 * which also decides what the buttons allow.
 */
#include "Base/TextIds.h"
#include "engine/action/actions.h"
#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "Extensions/ButtonFile.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/XianMeng/activities/LeagueActivityParts.h"
#include "GameUI/XianMeng/activities/TrialViews.h"
#include "Model/league_trial.pb.h"
#include "ModelManager/league/XMBossDPManager.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

static constexpr ButtonFile kFightButton { nullptr, "button", "label" };

bool XMBossFinalView::init()
{
    if (!loadTrialScene("publish/xianmeng/shilian_boss_bg.ccbi", "boss2"))
        return false;
    // Has to be set before onEnter, which reads it to hide the button bar.
    m_hidesButtonBar = true;
    for (auto* label : { "price_normal", "price_super", "price_rest" })
        Cost::showFixedPrice(*scene(), label);
    bind(
        "btn_ispire_normal", [] { manager()->askForTrialIspire(CProto::eIspireType::normal); }, kTouchUp);
    bind(
        "btn_ispire_super", [] { manager()->askForTrialIspire(CProto::eIspireType::super); }, kTouchUp);
    bind("button", &XMBossFinalView::fight, kTouchUp);
    bind(
        "btn_rank", [] { CGame::Instance()->ShowPopup(kTrialRankingView); }, kTouchUp);
    // Paying to skip the rest changes only the waits and the button, so there's no need for a full
    // refresh, which would also call playHits.
    listen({ ZQCMD_CSC_LEAGUE_TRIAL_REST_CLEAR }, &XMBossFinalView::showClocks);
    boss().runAnimationByName("nomal");
    schedule(&XMBossFinalView::askForLive, kTrialPollSeconds);
    manager()->rewindFeed();
    requestOnOpen(*this, [] { manager()->askForTrialLiveInfo(false); });
    return true;
}

void XMBossFinalView::onEnter()
{
    TrialScreen::onEnter();
    showBattleAwards();
}

void XMBossFinalView::trialInfoCame()
{
    TrialScreen::trialInfoCame();
    // Comes after the base has refreshed the screen, so the popup opens above current data.
    showBattleAwards();
}

void XMBossFinalView::showBattleAwards()
{
    if (manager()->gethaveBattleAwards())
        CGame::Instance()->ShowPopup(kTrialPrizeView);
}

void XMBossFinalView::refresh()
{
    auto* inspiration = XMBossDPManager::Instance()->getIspireSkill(int(trial().player.inspire_skill));
    if (!inspiration)
        log("error ispire skill id: %d", trial().player.inspire_skill);
    scene()->setLableTTF("label_ispire_desc", inspiration ? inspiration->desc() : "");
    scene()->setLableTTF("label_fight_boss_cnt", format("%d/%d", trial().player.boss_fights, trial().boss.fight_limit));
    showLife();
    showClocks();
    showRanks();
    showEffects();
    playHits();
}

void XMBossFinalView::showClocks()
{
    TrialScreen::showClocks();
    auto& player = trial().player;
    // With no fights left, both inspire buttons and the fight button are off, whatever the waits
    // say.
    const bool mayFight = player.boss_fights < trial().boss.fight_limit;
    auto secondsText = [](const Countdown& wait) {
        return format("%02d%s", wait.left(), StringManager::GetString(kTextTimerSeconds));
    };

    scene()->setLableTTF("label_ispire_cd", secondsText(trial().inspireWait));
    scene()->setChildVisible("node_ispire", !trial().inspireWait.isOver());
    for (auto* button : { "btn_ispire_normal", "btn_ispire_super" })
        scene()->setBtnEnable(button, mayFight && trial().inspireWait.isOver());

    scene()->setLableTTF("label_recovery_cd", secondsText(trial().recoveryWait));
    scene()->setChildVisible("node_recovery", mayFight && !trial().recoveryWait.isOver());
    // The button stays active during the rest, because a tap then asks to skip it. The caption
    // follows the same test as fight(), so the two must change together.
    setCaption(*scene(), kFightButton, trial().recoveryWait.isOver() ? kTextFight : kTextSkipRest);
    scene()->setBtnEnable("button", mayFight);
}

void XMBossFinalView::showLife()
{
    const double life = LeagueActivityParts::percentOf(trial().boss.life, trial().boss.life_limit);
    // The colours run the opposite way from the guards' anger bar: 90 percent is calm, 75 is warm
    // and 30 is hot.
    auto& gauge = showGauge("node_blood", life < 50 ? kHot : life < 80 ? kWarm : kCalm, life);
    gauge.setSpriteFrame("sprite_head", "ti.png");
    if (life < 50)
        // The red bar has flames, because it usually shows anger. For the boss's life, the flames are hidden.
        gauge.setChildVisible("node_particle", false);
}

void XMBossFinalView::showRanks()
{
    auto& feed = manager()->feed();
    scene()->setLableTTF("label_user_hurt", feed.ownDamage);
    scene()->setLableBMFont("font_user_rank", feed.ownRank);
    scene()->setChildVisible("node_my_rank", feed.ownRank > 0);
    for (int rank : { 1, 2, 3 }) {
        // Null if fewer members are ranked. The row's node is then hidden and its labels are left
        // alone.
        auto* row = atIndex(feed.ranking, rank - 1);
        scene()->setChildVisible(format("node_rank_0%d", rank), row && row->damage >= 0);
        if (!row)
            continue;
        showUntrustedLine(*scene(), format("label_rank_name_0%d", rank), row->name, 124);
        scene()->setLableTTF(format("label_rank_hurt_0%d", rank), row->damage);
    }
}

// Animates one hit per second: a member appears near the boss and charges at it.
void XMBossFinalView::playHits()
{
    // Gives 0 to 0.99, which puts a member between -200 and 196 on both axes around the boss.
    auto chance = [] { return float(Random::next() % 100) / 100; };
    for (float second = 0; auto& hit : manager()->feed().hits) {
        auto* member =
            Sprite::create(Random::next() % 2 == 0 ? "publish/Card/nanzhujue.png" : "publish/Card/nvzhujue.png");
        // A sprite that can't be created is skipped before the delay is counted, so it leaves no
        // gap, but its hit doesn't reach hitLanded either.
        if (!member)
            continue;
        member->setPosition({ chance() * 400 - 200, chance() * 400 - 200 });
        member->setScale(2);
        member->setOpacity(0);
        // The third hit waits between 2 and 2.5 seconds, as the random part keeps the rhythm
        // uneven. The member fades in for 0.1 seconds, charges to the boss's origin for 0.5 and
        // fades out for 0.2, so hitLanded runs 0.8 seconds after the wait. The life is copied into
        // the callback, because the feed may have changed by then.
        member->runAction(Sequence::create(Delay::create(second++ + chance() / 2), FadeIn::create(0.1f),
            EaseIn::create(Spawn::create(MoveTo::create(0.5f, {}), ScaleTo::create(0.5f, 0.6f)), 4),
            Call::create([this] { boss().runAnimationByName("Default Timeline"); }),
            Spawn::create(FadeOut::create(0.2f), ScaleTo::create(0.2f, 0.7f)),
            Call::create([this, life = hit.life_after] { hitLanded(life); }), RemoveSelf::create()));
        node("node_boss").addChild(member);
    }
}

void XMBossFinalView::hitLanded(int lifeAfter)
{
    manager()->lowerBossLife(lifeAfter);
    showLife();
    // At life 0 the fight is decided, so the trial's data is requested at once, this time blocking
    // the screen.
    if (lifeAfter < 1)
        manager()->askForTrialInfo(true);
}

void XMBossFinalView::fight()
{
    // Guards are fought through the same request with their slot number, and kBoss takes its place
    // here.
    if (trial().recoveryWait.isOver())
        manager()->askForTrialBattle(XMBossManager::kBoss);
    else
        manager()->askForTrialRestClear();
}
