/*
 * Builds a map in two steps and then plays the player's new progress on it. reloadMapCCB creates
 * the ground with hidden markers, and setMapInfo reveals them up to the last stage reached. New
 * stars and the dots to a newly opened stage go into queues, which two timers empty one item at a
 * time. Both the animated and the quiet way end in onProgressShown, which opens the requested
 * details and moves the guide on. All state of a map sits in m, so a reload can drop it at once.
 */
#include "GameUI/pve/PveMapView.h"

#include "engine/action/actions.h"
#include "engine/draw/sprite.h"
#include "engine/scene/particles.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/pve/StagePath.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"

using namespace engine;

namespace {

constexpr float kProgressPace = 0.3f; // seconds from one animated star or dot to the next

ZQCCBNode& showStageIcon(ZQCCBNode& marker, const ZQStageInfo& stage, const char* timeline)
{
    auto& icon = fileInPlaceholder(marker, "stagenode", format("publish/Home/UI/%s.ccbi", stage.m_typeIcon));
    icon.runAnimationByName(timeline);
    return icon;
}

// How a stage has changed since it was last shown.
enum class StageChange { None, Finished, MoreStars };

// Returns how the stage has changed, and marks the change as shown, so that it's animated only once.
StageChange takeChange(ZQStageInfo& stage)
{
    // Asked before the last state and stars are overwritten below, and kept for the return value.
    // A first win counts as Finished, even though it brings new stars as well.
    const bool finished = stage.isNewlyWon();
    if (!finished && !stage.hasNewStars())
        return StageChange::None;
    stage.m_lastState = kStageFinished;
    stage.m_lastStars = stage.m_stars;
    return finished ? StageChange::Finished : StageChange::MoreStars;
}

}

void PveMapView::reloadMapCCB(const std::string& path)
{
    constexpr int kMostMarkers = 20;
    // Actions and timers go first, because they work on nodes that removeAllChildren takes away.
    // Resetting m then drops the raw pointers and the queues, and clears hasProgress so that
    // setMapInfo works again.
    stopAllActions();
    unscheduleAll();
    removeAllChildren();
    m = {};
    if (!(m.ground = ZQCCBNode::create(path)))
        return;
    m.ground->setAnchorPoint({});
    addChild(m.ground);
    for (int stage = 0; stage < kMostMarkers; ++stage) {
        // Stages count from 0 but the points in the ground's file count from 1, so stage 0 sits at
        // "point1".
        auto* marker = addMarker(format("point%d", stage + 1), [this, stage] {
            if (m_delegate)
                m_delegate->onStageBtn(stage);
        });
        // Stopping at the first gap keeps a marker's place in the vector equal to its stage's
        // index, which setMapInfo relies on.
        if (!marker)
            break;
        m.markers.push_back(marker);
    }
    m.chest = addMarker("pointgift", &PveMapView::onClickGiftBtn);
}

ZQCCBNode* PveMapView::addMarker(const std::string& point, const Handler::OnPress& action)
{
    auto* holder = m.ground->optionalMember(point);
    auto* marker = holder ? ZQCCBNode::create("publish/Home/UI/texiao_pve_guang.ccbi") : nullptr;
    if (!marker)
        return nullptr;
    // Stays hidden until setMapInfo or the end of the dotted path reveals it, so stages out of
    // reach can't be seen.
    marker->setVisible(false);
    marker->bind(this, { { "stagebtn", action } });
    holder->addChild(marker);
    return marker;
}

void PveMapView::setMapInfo(ZQMapInfo& map)
{
    // takeChange marks changes as shown, so a second pass over the same map would find nothing new
    // and add its dots twice.
    if (std::exchange(m.hasProgress, true))
        return;
    m.chapter = map.m_chapterIndex;
    m.map = map.m_mapIndex;
    setAllowTouch(true);

    int reached = 0;
    bool justFinished = false, starsFlash = false;
    // The chest is a stage in the data but has a separate marker, so there may be more stages than
    // markers.
    for (size_t index = 0; index < std::min(map.m_stages.size(), m.markers.size()); ++index) {
        auto& stage = map.m_stages[index];
        auto& marker = *m.markers[index];
        const auto change = takeChange(stage);
        // Stays true for all later stages in the loop. If stage 3 has just been won and stage 4 is
        // open, stage 3 flashes its stars and stage 4 becomes newlyOpened, hidden until the dots
        // reach it.
        justFinished |= change == StageChange::Finished;
        if (stage.m_state == kStageFinished) {
            const bool animated = justFinished || change == StageChange::MoreStars;
            starsFlash |= animated;
            showStageIcon(marker, stage, "finished");
            marker.setVisible(true);
            showStars(marker, stage.m_stars, animated);
        } else if (stage.m_state == kStageOpen) {
            showStageIcon(marker, stage, "Default Timeline");
            if (justFinished)
                m.newlyOpened = &marker;
            else
                showStageAnim(marker);
        } else {
            break;
        }
        reached = int(index);
    }
    showChest(map);

    auto* campaign = PveManager::Instance();
    // With nothing beyond the first stage there is no path to draw, and a pending request for
    // details is dropped.
    if (reached == 0)
        campaign->clearSettedDetailPop();
    else
        showPath(reached, m.newlyOpened);
    // With a newly opened stage, updateAnim calls onProgressShown instead. Otherwise a delay does
    // it: the third star of a stage starts after 3 * 0.3 = 0.9 seconds, so one second lets it
    // begin first.
    if (!m.newlyOpened && m.map == campaign->getCurrentMapIndex())
        runAction(Sequence::create(
            Delay::create(starsFlash ? 1 : 0.1f), Call::create(Callback(this, &PveMapView::onProgressShown))));
}

void PveMapView::onExit()
{
    Node::onExit();
    // A request that is still pending must not open the details on a later visit.
    PveManager::Instance()->clearSettedDetailPop();
}

// Makes the marker visible. The marker also glows, unless another one on this map already does.
void PveMapView::showStageAnim(ZQCCBNode& marker)
{
    marker.setVisible(true);
    // The first caller gets the glow. An open stage met in setMapInfo comes before the chest, but
    // a newly opened one comes after it, since its call waits for the dots.
    if (std::exchange(m.hasGlow, true))
        return;
    for (int number = 1; number <= 5; ++number)
        marker.with<Particles>(format("particle%d", number), [](Particles& sparks) {
            sparks.setVisible(true);
            sparks.restart();
        });
}

void PveMapView::showChest(const ZQMapInfo& map)
{
    if (!m.chest || map.m_stages.empty())
        return;
    auto& stage = map.m_stages.back();
    // The chest's marker stays hidden if the map doesn't end with an award stage, or if that stage
    // is already finished or settled.
    if (stage.m_type != kAwardStage || stage.m_state == kStageFinished || stage.m_state == kStageSettled)
        return;
    const bool full = PveManager::isMapAwardNeedFetch(&map);
    auto& icon = showStageIcon(*m.chest, stage, full ? "open" : "close");
    icon.setChildVisible("gifteff0", full);
    icon.setChildVisible("gifteff1", full);
    m.chest->setVisible(true);
    if (full)
        showStageAnim(*m.chest);
}

void PveMapView::onClickGiftBtn()
{
    auto* campaign = PveManager::Instance();
    // Looked up anew at each tap, by the indices that setMapInfo stored, so the answer fits the
    // map on display even if the model has moved to another one.
    auto* map = campaign->getMapInfo(m.chapter, m.map);
    if (!map || !m_delegate)
        return;
    if (PveManager::isMapAwardNeedFetch(map))
        m_delegate->onStageGiftBtn(int(map->m_stages.size()) - 1);
    else
        campaign->showMapChest();
}

void PveMapView::showStars(ZQCCBNode& marker, int stars, bool animated)
{
    // The number goes up inside the call below, so it's 1 to 3 from there on. With two stars, the
    // sprites of star1 and star2 show and star3 keeps an empty place.
    for (int number = 0; int file : { 2, 1, 4 }) {
        auto& star = fileInPlaceholder(
            marker, format("star%d", ++number), format("publish/Home/UI/pve_tuitu_star%02d.ccbi", file));
        star.setChildVisible("starsprite", number <= stars);
        if (number > stars || !animated)
            continue;
        star.runAnimationByName("Appear Timeline");
        // One queue serves all markers, so the stars flash one after another in the order of the
        // stages.
        m.pendingStars.push_back(&star);
        schedule(&PveMapView::updateStarAnim, kProgressPace);
    }
}

void PveMapView::updateStarAnim(float)
{
    // The timer stops on the tick after the last star, when it finds the queue empty.
    if (m.pendingStars.empty())
        return unschedule(&PveMapView::updateStarAnim);
    auto* star = m.pendingStars.front();
    m.pendingStars.pop_front();
    if (auto* flash = ZQCCBNode::create("publish/Home/UI/pve_tuitu_star03.ccbi"))
        star->addChild(flash);
    star->runAnimationByName("Star Timeline");
}

void PveMapView::showPath(int reached, bool animated)
{
    std::vector<Point> stages;
    // The holder's position counts, because the marker is its child and its own position is
    // relative to it.
    for (auto* marker : m.markers)
        stages.push_back(marker->getParent()->getPosition());
    for (auto [position, leadsTo] : stagePath(stages, reached)) {
        // Just the last stretch grows. If stage 4 has opened, the dots from 3 to 4 are queued and
        // the earlier ones appear at once.
        if (animated && leadsTo == reached)
            m.pendingDots.push_back(position);
        else
            addDot(position);
    }
    if (!animated)
        return;
    // Touches stay blocked until the new marker's animation completes, which is where updateAnim
    // allows them again.
    setAllowTouch(false);
    schedule(&PveMapView::updateAnim, kProgressPace);
}

void PveMapView::addDot(Point position)
{
    auto* panel = m.ground->member("dianpanel");
    if (auto* dot = Sprite::createWithFrameName("icon_dian01.png"); dot && panel) {
        dot->setPosition(position);
        panel->addChild(dot);
    }
}

void PveMapView::updateAnim(float)
{
    // One dot for each tick, then the marker on the tick after the last. Four dots appear at 0.3
    // to 1.2 seconds and the marker follows at 1.5. Without dots, the marker comes on the first
    // tick.
    if (!m.pendingDots.empty()) {
        addDot(m.pendingDots.front());
        return m.pendingDots.pop_front();
    }
    unschedule(&PveMapView::updateAnim);
    // newlyOpened can't be null here, because showPath starts this timer only when setMapInfo has
    // found such a marker.
    showStageAnim(*m.newlyOpened);
    m.newlyOpened->setAnimationCompletedCallback([this](ZQCCBNode*, const std::string&) {
        setAllowTouch(true);
        onProgressShown();
    });
    m.newlyOpened->runAnimationByName("Default Timeline");
}

void PveMapView::onProgressShown()
{
    auto* game = CGame::Instance();
    // Doesn't cover what the player has opened meanwhile.
    if (PveManager::Instance()->isSettedDetailPop() && game->CurViewID() == kCampaignMapView)
        game->ShowPopup(kStageView);
    // Step 1 of these two guides is a text, shown while the path to the new stage appears. Step 2 points at the stage.
    auto* guide = GuideManager::Instance();
    const int progress = guide->ForceGuideProgress();
    if ((progress == kSecondFightGuide || progress == kEighthFightGuide) && game->CurViewID() == kCampaignMapView)
        guide->onViewChange(0, kCampaignMapView, 2);
}
