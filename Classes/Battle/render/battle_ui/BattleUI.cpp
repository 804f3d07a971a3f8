/*
 * Runs the battle HUD: it builds the widgets from the scene file and then polls BattleUIManager
 * through three scheduled updates for score, turn and wave, and rage. Each update compares the
 * manager's value with what is on screen and changes the widgets only where needed. Score gains
 * pass through a small cycle of flying, counting up and finishing, guarded by m_addingScore. The
 * skip button opens through a countdown that playStarter begins, and the play speed acts on the
 * engine's whole time scale.
 */
#include "Battle/render/battle_ui/BattleUI.h"

#include "Battle/BattleMovie.h"
#include "Battle/render/battle_ui/BattleUI_SpeedOrder.h"
#include "Battle/render/battle_ui/BattleUIManager.h"
#include "Battle/render/battle_ui/PlaySpeed.h"
#include "engine/action/actions.h"
#include "engine/scene/particles.h"
#include "engine/ui/button.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQProgressView.h"
#include "Framework/CGame.h"
#include "Model/global.pb.h"
#include "ModelManager/GlobalManager.h"

#include <numeric>

using namespace engine;

static BattleUIManager& hudState()
{
    return *BattleUIManager::Instance();
}

bool BattleUI::init()
{
    m_scene = ZQCCBNode::create("publish/Game/UI/zdn_updown.ccbi");
    // Comes before the check for the scene, so that the time scale is set even without one, but
    // after the scene is created, so that the caption can be written.
    setPlaySpeed(PlaySpeed::atStart(BattleMovie::Instance()->getCharacterLevelForBattle()));
    if (!m_scene)
        return true;
    initNode();
    initScore();
    initButtons();
    initPets();
    schedule(&BattleUI::updateScore);
    schedule(&BattleUI::updateRoundNum);
    schedule(&BattleUI::updateRageRatio);
    return true;
}

void BattleUI::initNode()
{
    m_scene->setAnchorPoint({});
    addChild(m_scene);
    m_turnLabel = m_scene->member<BitmapLabel>("roundValue");
    m_waveLabel = m_scene->member<BitmapLabel>("repetNum");
    if ((m_rageBar = m_scene->member<ZQProgressView>("stateBar")))
        m_rageBar->AddParticle("publish/Common/Particles/texiao_lianxietiao_s.ccbi");
    if ((m_rageParticle = m_scene->member<Particles>("rageParticle"))) {
        m_rageParticle->setVisible(false);
        m_rageParticle->stop();
    }

    m_speedOrder = BattleUI_SpeedOrder::create();
    m_speedOrder->setPosition(m_speedOrder->getBtnW() / 2, 480);
    addChild(m_speedOrder);
    hudState().setSpeedListRoot(m_speedOrder);
    // onShowSpeedList toggles the state, so storing false first makes every battle begin with the
    // drawer open, whatever the state was before.
    hudState().setIsSpeedListShown(false);
    m_speedOrder->onShowSpeedList();
}

void BattleUI::initScore()
{
    m_scorePlate = m_scene->member("right_score_node");
    if ((m_scoreLabel = m_scene->member<ZQNumberBMFont>("gameScore"))) {
        // The label reports the end of its count-up to animationFinish, which lets the next
        // addition start.
        m_scoreLabel->setDelegate(this);
        m_scoreLabel->setString("0");
    }
    if ((m_additionLabel = m_scene->member<BitmapLabel>("gameScorePlus"))) {
        m_additionLabel->setVisible(false);
        m_additionLabel->setScale(0.8f);
    }
    show("scoreEffect", false);
}

void BattleUI::initButtons()
{
    m_skipButton = m_scene->member<Button>("skipBtn");
    ENGINE_ASSERT(m_skipButton, "can't find the skip button");
    SetSkipBUttonEnable(false);
    m_scene->bind(this,
        { { "skipBtn", [] { BattleMovie::Instance()->DoSkipBattle(); }, kTouchUp },
            { "speedUpBtn", &BattleUI::DoSpeedUpButtonEvent, kTouchUp } });
    m_scene->with<Node>("progress_node", [this](Node& holder) {
        auto* bar = ZQProgressView::create();
        bar->setFrame(FrameCache::frame("zdn_tiaoguo1.png"));
        holder.addChild(m_skipProgress = bar);
    });
}

void BattleUI::initPets()
{
    show("node_pet_root", true);
    // The bool serves as the array index: false is 0, the lower pet, and true is 1, the upper one.
    // An entry stays null if its holder or scene is missing, so the pet setters check for that.
    for (bool upper : { true, false })
        m_scene->with<Node>(upper ? "node_pet_up" : "node_pet_down", [&](Node& holder) {
            if ((m_pets[upper] = ZQCCBNode::create("publish/Card/cw_t_dh.ccbi")))
                holder.addChild(m_pets[upper]);
        });
}

void BattleUI::destroyRes()
{
    // Must come before the manager is destroyed: the updates call Instance(), which would create a
    // new manager in the next frame.
    unscheduleAll();
    if (hudState().getSpeedListRoot() == m_speedOrder) // keeps the manager if the next battle's HUD already uses it
        BattleUIManager::Destroy();
}

void BattleUI::show(const char* member, bool visible)
{
    if (m_scene)
        m_scene->setChildVisible(member, visible);
}

void BattleUI::setPlaySpeed(float speed)
{
    m_playSpeed = speed;
    Scheduler::get().setTimeScale(speed);
    if (m_scene)
        m_scene->setLableBMFont("speedUpFont", PlaySpeed::caption(speed));
}

void BattleUI::DoSpeedUpButtonEvent()
{
    // A locked speed comes back unchanged, and then there is nothing to apply. PlaySpeed::next has
    // already saved a new choice.
    float speed = PlaySpeed::next(m_playSpeed, BattleMovie::Instance()->getCharacterLevelForBattle());
    if (speed != m_playSpeed)
        setPlaySpeed(speed);
}

void BattleUI::playStarter()
{
    auto& movie = *BattleMovie::Instance();
    movie.playStarter();
    if (!m_skipProgress)
        return;
    auto* wait = GlobalManager::Instance()->getGlobalRecordByID(17);
    int realMilliseconds = wait && wait->intvalue_size() > 0 ? wait->intvalue(0) : 800;
    // Actions run on scaled time, so the duration is multiplied by the play speed to keep the wait
    // constant for the player. With 800 ms and a time scale of 2, the bar gets 1.6 scaled seconds,
    // which pass in 0.8 real ones.
    auto* filling = ProgressFromTo::create(realMilliseconds * 0.001f * m_playSpeed, 0, 100);
    m_skipProgress->setVisible(movie.CanSkipBattle());
    // Drops a countdown that is still running, so that its callback can't enable the button too
    // early.
    m_skipProgress->stopAllActions();
    m_skipProgress->runAction(
        Sequence::create(EaseIn::create(filling, 2), Call::create([this] { callBackForSkip(); })));
}

void BattleUI::callBackForSkip()
{
    setProgressVisible(false);
    if (m_skipAllowed)
        SetSkipBUttonEnable(true);
}

void BattleUI::SetSkipButton(bool allowed)
{
    // Only remembered here. callBackForSkip reads it when the countdown ends, so it has to be set
    // before then.
    m_skipAllowed = allowed;
    SetSkipBUttonEnable(false);
}

void BattleUI::SetSkipBUttonEnable(bool enabled)
{
    if (m_skipButton)
        m_skipButton->setEnabled(enabled);
}

void BattleUI::update(float)
{
    if (CGame::Instance()->GetTime() < 3)
        return;
    SetSkipBUttonEnable(true);
    unscheduleUpdate();
}

void BattleUI::setProgressVisible(bool visible)
{
    if (m_skipProgress)
        m_skipProgress->setVisible(visible);
}

void BattleUI::setPetInfo(bool upper, const std::string& picture)
{
    for (auto* face : { "sprite_face", "sprite_face_02" })
        if (m_pets[upper])
            m_pets[upper]->setSprite(face, picture);
}

void BattleUI::setPetVisible(bool upper, bool visible)
{
    if (m_pets[upper])
        m_pets[upper]->setVisible(visible);
}

void BattleUI::setPetFight(bool upper, bool fighting)
{
    if (m_pets[upper])
        m_pets[upper]->runAnimationByName(fighting ? "Skill Timeline" : "Default Timeline");
}

void BattleUI::setElementTypeIcon(const std::string& picture)
{
    auto* icon = m_scene ? m_scene->member<Sprite>("elementType") : nullptr;
    if (icon && !icon->initWithFile(picture))
        log("setElementTypeIcon error: %s", picture);
}

void BattleUI::resetScore()
{
    // Clears the manager's queue along with the label's actions below. Otherwise additions from
    // the old battle would fly into the new score.
    hudState().ResetSocre();
    hudState().changeRageRatio(0);
    m_shownTurn = m_shownWave = 0; // makes the HUD write turn and wave again, with the next battle's totals
    // Stopping the flight below also drops its final callback, so the flag has to be cleared by
    // hand or no later addition would start.
    m_addingScore = false;
    show("scoreEffect", false);
    if (m_additionLabel) {
        m_additionLabel->stopAllActions();
        m_additionLabel->setVisible(false);
    }
    if (m_scoreLabel) {
        m_scoreLabel->stopAllActions();
        m_scoreLabel->setValue(0);
    }
}

// If there are several additions, they fly to the score one after the other.
void BattleUI::updateScore(float)
{
    auto& state = hudState();
    for (Node* node : { m_scorePlate, static_cast<Node*>(m_scoreLabel) })
        if (node)
            node->setVisible(state.isShowScore());
    // The addition is only read here and stays at the front of the queue until it lands, when
    // FinishScoreAnimation removes it. The flag keeps the same entry from being started again in
    // the next frame.
    if (state.isShowScore() && m_scoreLabel && m_additionLabel && !m_addingScore && !state.AddScoreArray().empty())
        StartScoreAnimation(state.AddScoreArray().front());
}

void BattleUI::StartScoreAnimation(int64_t addition)
{
    m_addingScore = true;
    show("scoreEffect", true);
    auto* mark = m_scene->member("scoreNode");
    // The addition flies to the marker node if the scene has one, otherwise to the score itself.
    // It starts 100 units below, waits 0.2 seconds and arrives 0.3 seconds later.
    auto goal = (mark ? mark : m_scoreLabel)->getPosition();
    m_additionLabel->setString(format("+%d", addition));
    m_additionLabel->setVisible(true);
    m_additionLabel->setPosition(goal.x, goal.y - 100);
    m_additionLabel->runAction(Sequence::create(Delay::create(0.2f), ExpIn::create(MoveTo::create(0.3f, goal)),
        Call::create([this] { FinishScoreAnimation(); })));
}

void BattleUI::FinishScoreAnimation()
{
    m_additionLabel->setVisible(false);
    auto& waiting = hudState().AddScoreArray();
    if (!waiting.empty())
        waiting.pop_front();
    // The manager's score already contains the additions that are still waiting, so they are
    // subtracted to get the value to show now. If the score went from 0 to 200 and then to 500,
    // the queue was 200, 300. After the first lands, 500 - 300 = 200 is shown, and after the
    // second, 500. Additions queued during a flight are covered too, since they are in both the
    // score and the queue.
    int score = int(std::accumulate(waiting.begin(), waiting.end(), int64_t(hudState().getScore()), std::minus()));
    // With no difference left to count, the cycle is ended directly instead of through the label.
    if (score == m_scoreLabel->getValue())
        return animationFinish(m_scoreLabel);
    m_scoreLabel->setValue(score, 0.2f);
}

void BattleUI::animationFinish(Node*)
{
    m_addingScore = false;
    show("scoreEffect", false);
}

void BattleUI::updateRoundNum(float)
{
    // Rewrites a label only when its current number changes, for example to "3/20". A new total
    // alone doesn't trigger it, which is why resetScore sets the shown numbers to 0. Without a
    // label, the shown number isn't updated either.
    auto count = [](BitmapLabel* label, int& shown, int current, int total) {
        if (label && std::exchange(shown, current) != current)
            label->setString(format("%d/%d", current, total));
    };
    auto& state = hudState();
    count(m_turnLabel, m_shownTurn, state.getCurTurnNum(), state.getTotalTurnNum());
    count(m_waveLabel, m_shownWave, state.getCurFightNum(), state.getTotalFightNum());
}

// The rage bar rises by one percent per frame, but falls to a lower value at once.
void BattleUI::updateRageRatio(float)
{
    int rage = hudState().getCurRageRatio();
    if (rage == m_shownRage)
        return;
    // From 40 to a target of 43, the bar shows 41, 42 and 43 in three frames. If the target then
    // drops to 10, the next frame shows 10.
    m_shownRage = m_shownRage < rage ? m_shownRage + 1 : rage;
    if (m_rageBar)
        m_rageBar->setPercentage(float(m_shownRage));
    if (!m_rageParticle)
        return;
    // Reached only when the shown value has changed, so a bar resting at 100 doesn't restart its
    // particles in every frame.
    bool full = m_shownRage >= 100;
    m_rageParticle->setVisible(full);
    full ? m_rageParticle->restart() : m_rageParticle->stop();
}
