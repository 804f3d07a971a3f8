#include "ModelManager/GuideManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/GuideIds.h"

#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ZQTipManager.h"
#include "Model/guide.pb.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GuideRules.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/GuideMessages.h"

#include <algorithm>

using engine::log;
using namespace GuideRules;
static bool contains(const auto& values, auto value)
{
    return std::ranges::find(values, value) != std::end(values);
}

static bool isOnMapOf(int guide)
{
    auto* place = firstWhere(kResume, [guide](auto& row) { return row.guide == guide; });
    auto [chapter, map, stage] = PveManager::Instance()->getCurrentLocation();
    return !place || place->map < 0 || (chapter == 0 && map == place->map);
}

GuideManager* GuideManager::Instance()
{
    static GuideManager manager;
    return &manager;
}

GuideManager::GuideManager()
    : m_table(std::make_unique<guide::guidelist>())
{
}

GuideManager::~GuideManager() = default;

GuideManager::Choice GuideManager::forcedChoice(unsigned view, int next) const
{
    int current = 1;
    while (current < kAllForced && m_progress != current
        && !(m_guide == current && contains(kContinueAfterCounted, current)))
        ++current;
    auto* row = firstWhere(kForcedSteps, [=](auto& step) { return step.guide == current && step.view == view; });
    if (!row || (row->step == kNext && next > row->last) || (view == kCampaignMapView && !isOnMapOf(current)))
        return {};
    return { row->guide, row->step == kNext ? next : row->step };
}

GuideManager::Choice GuideManager::individualChoice(unsigned view, int next) const
{
    auto fits = [&](const IndividualStep& row) {
        if (view == 0 || !contains(row.views, view) || m_step > row.until)
            return false;
        switch (row.when) {
        case Fresh:
        case Open: return isNeedShowGuide(row.guide, row.when == Fresh);
        case Running: return m_guide == row.guide;
        case Called: return m_states[size_t(row.guide)] == State::Called;
        }
        return false;
    };
    Choice choice;
    for (auto& row : kIndividualSteps)
        if (fits(row))
            choice = { row.guide, row.step == kNext ? next : row.step };
    return choice;
}

void GuideManager::onViewChange(unsigned, unsigned viewId, int step)
{
    log("GuideManager::onViewChange_start[toView = %d, cur_guideID = %d, cur_stepID = %d, needshow_step = %d]", viewId,
        m_guide, m_step, step);
    if (m_passing)
        return;
    int next = step >= 1 ? step : m_step + 1;
    const bool forced = m_progress <= kLastForcedGuide;
    auto choice = forced ? forcedChoice(viewId, next) : individualChoice(viewId, next);
    log("GuideManager::onViewChange_end[toView = %d, readyshow_guideId = %d, readyshow_stepID = %d]", viewId,
        choice.guide, choice.step);
    // A screen may open again below its own step, for example after a reconnect. The step stays until it's touched.
    const bool isWaiting = choice.guide == m_guide && step == 0 && !m_touched;
    if (!forced && isGuideShow() && viewId == m_shownOn && (choice.guide == 0 || isWaiting))
        return;
    getGuideData(choice.guide);
    showGuide(choice.guide, choice.step);
    if (choice.guide != 0)
        pointOn(viewId);
    else if (!forced && m_guide != 0)
        finishUnlessItGoesOn(); // a guide is running, but has no step for this screen
}

void GuideManager::pointOn(unsigned viewId)
{
    m_shownOn = viewId;
    withView<GuidedScreen>(viewId, [this](auto& screen) {
        if (m_overlay && !screen.pointGuide(*m_overlay, m_guide))
            giveUp();
    });
}

bool GuideManager::isNeedShowGuide(int guide, bool onlyNewFeature) const
{
    auto* subject = firstWhere(kSubjects, [guide](auto& row) { return row.guide == guide; });
    if (!subject || m_states[size_t(guide)] != State::Unseen || m_guide != 0)
        return false;
    if (subject->event >= 0 && ActivityManager::Instance()->getActivityShownIndex(subject->event) < 0)
        return false;
    auto* player = Character::Instance();
    if (player->getLevel() < subject->level || (subject->sex >= 0 && player->getSex() != subject->sex))
        return false;
    if (subject->feature < 0)
        return true;
    auto* features = ButtonManager::Instance();
    return (!onlyNewFeature || contains(features->getNews(), subject->feature)) && features->isOpened(subject->feature);
}

const std::vector<const guide::guideinfo*>& GuideManager::getGuideData(int guide)
{
    m_steps.clear();
    for (auto& row : m_table->guideinfos())
        if (guide != 0 && row.guide_id() == guide)
            m_steps.push_back(&row);
    log("GuideManager::getGuideData[guide_id = %d, dataSize = %d]", guide, m_steps.size());
    return m_steps;
}

void GuideManager::showGuide(int guide, int step)
{
    if (!UserManager::Instance()->isShowGuide() || guide < 1 || guide >= kGuidesEnd)
        return;
    log("GuideManager::showGuide[guideID = %d, stepID = %d]", guide, step);
    removeGuideLayer();
    m_guide = guide;
    m_step = step;
    m_shownOn = 0;
    m_touched = false;
    auto* row = atIndex(m_steps, step - 1);
    if (guide == kFirstFightGuide && step == 2) {
        // Shows the popup about the player's first general. A touch on the popup continues the guide.
        GeneralManager::Instance()->SetGainGeneralID(0);
        if (!CGame::Instance()->ShowPopup(kGainGeneralView))
            return showGuide(kFirstFightGuide, 3);
    } else if (!row) {
        finish();
    } else if ((m_overlay = featureHooks().showGuideStep(**row))) {
        reportGuide();
    } else {
        m_guide = m_step = 0; // the step couldn't be shown, so the guide has to start again
    }
    allowBackKey();
}

// Tells the server that the player has seen a guide about a feature. This is sent at the guide's first steps, so an
// interrupted guide doesn't start again after the next login.
void GuideManager::reportGuide()
{
    if (m_guide > kAllForced && m_step <= 2)
        DataPacketFactory::SendGuideIdvFinish(m_guide);
}

void GuideManager::finish()
{
    if (auto& state = m_states[size_t(m_guide)]; state != State::Seen)
        state = State::Finished;
    m_guide = m_step = 0;
}

// Called when the guide's next step has to wait for another screen. If the current step is still shown, it blocks all
// touches, so the guide is given up after a few seconds. Otherwise the guide keeps waiting, but no longer blocks the
// back key.
void GuideManager::finishUnlessItGoesOn()
{
    constexpr float kPatience = 3; // seconds
    if (!m_overlay)
        return blockBackKey(false);
    // The timer belongs to the current step's overlay and is cancelled with it, so the timer can't remove the next
    // step. The other screen may open only with the server's reply, so the guide waits at least as long as the player.
    auto decide = [this](float) { ZQTipManager::Instance()->isWaiting() ? finishUnlessItGoesOn() : giveUp(); };
    m_overlay->scheduleCallback(decide, 0, 0, kPatience);
}

void GuideManager::giveUp()
{
    removeGuideLayer();
    finish();
    allowBackKey();
}

void GuideManager::nextStep(bool anywhere)
{
    int next = m_step + 1;
    m_touched = true;
    if (size_t(next) > m_steps.size()) {
        log("GuideManager::nextStep_no()[guideID = %d, stepID = %d, size = %lu]", m_guide, m_step, m_steps.size());
        // After the last step of a forced guide, the overlay usually stays and blocks touches until the tapped button
        // has opened its screen. It's removed at once if no button was tapped, or if the current screen has no steps.
        if (m_progress > kLastForcedGuide || anywhere || m_steps.empty())
            removeGuideLayer();
        finish();
    } else {
        log("GuideManager::nextStep_yes_showOnViewChange()[guideID = %d, stepID = %d]", m_guide, m_step);
        advance(next, anywhere);
    }
    allowBackKey();
}

// Continues with step `next` after a touch. If the player touched a button, step `next` usually waits for the screen
// that the button opens.
void GuideManager::advance(int next, bool anywhere)
{
    if (anywhere) {
        if ((m_guide == kNewFighterGuide || m_guide == kLevelGiftsGuide) && next == 2)
            leadTo(kHomeView); // the home screen shows step 2
        else if (m_guide == kDivinationGuide && next == 4)
            removeGuideLayer(); // the next step comes with the divination's result
        else
            showGuide(m_guide, next);
    } else if (m_guide == kFirstFightGuide && next == 3) {
        CGame::Instance()->ClosePopup(kGainGeneralView);
        showGuide(kFirstFightGuide, 3);
    } else if (((m_guide == kHisFirstVisitGuide || m_guide == kHerFirstVisitGuide) && (next == 7 || next == 8))
        || (m_guide == kDatingGuide && (next == 3 || next == 4))) {
        removeGuideLayer(); // the next step comes after a talk or a gift
    } else if (m_guide > kLastForcedGuide) {
        finishUnlessItGoesOn();
    }
}

void GuideManager::leadTo(unsigned viewId)
{
    bool wasOpen = openView(viewId);
    std::pair before { m_guide, m_step };
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, viewId);
    // A screen that was already open below the popups isn't opened again, and usually doesn't call onViewChange. So the
    // call is made here.
    if (wasOpen && before == std::pair { m_guide, m_step })
        onViewChange(0, viewId);
}

void GuideManager::passThrough(unsigned viewId, const std::function<void()>& goOn)
{
    m_passing = true;
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, viewId);
    m_passing = false;
    goOn();
    if (CGame::Instance()->CurViewID() == viewId) // `goOn` has opened nothing
        onViewChange(0, viewId);
}

bool GuideManager::IsCloseEnable() const
{
    return m_progress > kLastForcedGuide && m_guide == 0 && !isGuideShow();
}

void GuideManager::allowBackKey()
{
    blockBackKey(!IsCloseEnable());
}

// Guides and popups block the back key independently of each other. It works again when nothing blocks it any more.
void GuideManager::blockBackKey(bool block)
{
    if (std::exchange(m_blocksBackKey, block) != block)
        block ? CGame::Instance()->blockClose() : CGame::Instance()->unblockClose();
}

void GuideManager::removeGuideLayer()
{
    if (m_overlay) {
        log("---------- removeGuideLayer -----------");
        m_overlay->removeFromParent();
    }
    m_overlay = nullptr;
}

void GuideManager::leaveForcedStep()
{
    if (m_progress <= kLastForcedGuide)
        removeGuideLayer();
}

void GuideManager::setGuideVisible(bool visible)
{
    if (m_overlay)
        m_overlay->setGuideVisible(visible);
}

void GuideManager::handleGuideStateData(const CProto::ZQCMD_NEWBIE_GUIDE_SYNSC& sync)
{
    const bool isOn = UserManager::Instance()->isShowGuide();
    const int before = std::exchange(m_progress, isOn ? int(sync.progress) : kAllForced);
    log("Guide_state[old_force_progress = %d,force_progress = %d]", before, m_progress);
    for (int guide = kAllForced; guide < kGuidesEnd; ++guide) {
        // Called and finished guides keep their state until the server reports them as seen.
        auto& state = m_states[size_t(guide)];
        if (!isOn || CProto::bit(sync.idvstates, guide))
            state = State::Seen;
        else if (state == State::Seen)
            state = State::Unseen;
    }
    if (m_progress != before)
        allowBackKey();
    if (!CGame::Instance()->isInGame())
        return; // during a login, enterGame opens the screen where the guide continues
    auto* counted = firstWhere(kCountedSteps, [this](auto& row) { return row.guide == m_guide; });
    if (counted && m_progress == m_guide + 1)
        onViewChange(0, counted->view, counted->step);
    else if (before == kFirstChestGuide && m_progress == kCardDrawGuide)
        onViewChange(0, kCampaignMapView, 1);
    else if (before == kCardDrawGuide && m_progress == kNewFighterGuide) {
        setGuideVisible(false);
        // If the screen with the drawn card was open before this message arrived, it doesn't show the guide yet.
        if (CGame::Instance()->CurViewID() == kCardDrawResultView)
            onViewChange(0, kCardDrawResultView);
    }
}

void GuideManager::handleGuideNotify(const CProto::ZQCMD_NEWBIE_GUIDE_NOFITYSC& notice)
{
    constexpr std::pair<int, unsigned> kCalls[] = { { kSummoningGuide, kCampaignMapView },
        { kInnateSkillGuide, kFormationView } };
    if (auto* call = atIndex(kCalls, notice.code)) {
        m_states[size_t(call->first)] = State::Called;
        // If the screen where the guide begins is open, starts the guide now. Otherwise the guide starts when the
        // player opens that screen.
        if (CGame::Instance()->CurViewID() == call->second)
            onViewChange(0, call->second);
    }
}

void GuideManager::forceGuideProgressSync(const CProto::ZQCMD_NEWBIE_FG_CORRECTIONSC& correction)
{
    if (!UserManager::Instance()->isShowGuide())
        return;
    const bool isLed = isGuideShow() && m_progress == correction.progress;
    m_progress = correction.progress;
    allowBackKey();
    if (!isLed && !isPlayerBusy()) // if the player is busy, the guide goes on by itself later
        changeViewByGuideProgress();
}

void GuideManager::changeViewByGuideProgress()
{
    auto* resume = firstWhere(kResume, [this](auto& row) { return row.guide == m_progress; });
    if (!resume)
        return;
    removeGuideLayer(); // the guide starts with its first step, even if a later one was shown
    m_guide = m_step = 0;
    if (resume->map >= 0)
        PveManager::Instance()->setCurrentLocation(0, resume->map, std::max(resume->stage, 0));
    if (resume->stage >= 0)
        PveManager::Instance()->requestPveChallengeNext();
    leadTo(resume->view);
}

int GuideManager::readLocalData()
{
    removeGuideLayer();
    m_guide = m_step = 0;
    m_steps.clear();
    return ModelParseUtil::loadTable(*m_table);
}

void GuideManager::ReleaseData()
{
    m_guide = m_step = 0;
    m_states = {};
    removeGuideLayer();
    blockBackKey(false);
    // The title screen needs the back key, which a story or a battle's result may have switched off.
    CGame::Instance()->setCloseEnable(true);
}
