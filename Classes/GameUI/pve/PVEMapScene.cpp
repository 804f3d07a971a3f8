/*
 * Drives the campaign's map screen and decides when the map view may show progress. A change of
 * map first switches the model in PveManager. The closing clouds then cover the old map,
 * reloadMapPageView rebuilds everything from the model's current map, and the opening clouds
 * uncover it. A reload empties the map view first and adds progress afterwards, unless a story is
 * running. In that case notifyNewMapFinish adds the progress and starts the guide that onEnter
 * held back.
 */
#include "GameUI/pve/PVEMapScene.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

ZQMapInfo* currentMap()
{
    auto* campaign = PveManager::Instance();
    return campaign->getMapInfo(campaign->getCurrentSectionIndex(), campaign->getCurrentMapIndex());
}

// A null map counts as out of reach, so callers pass on what PveManager returns without a check.
// The required level itself is enough: with a limit of 20, level 20 passes and level 19 doesn't.
bool isWithinReach(const ZQMapInfo* map)
{
    return map && Character::Instance()->getLevel() >= map->m_limitLevel;
}

}

Point tickerBelowTopBar()
{
    auto* game = CGame::Instance();
    return game->getBorderType() == kPlainBorder ? Point { 320, 795 } : game->getScreenScale() + Point { 320, 810 };
}

bool PVEMapScene::init()
{
    if (!loadScene("publish/Home/UI/pve_map.ccbi"))
        return false;
    m_music = "zhujiemian";
    auto* swipes = TouchLayer::create();
    swipes->setContentSize(CGame::GetGameSize());
    swipes->setDelegate(this);
    m_path = make<PveMapView>();
    m_path->setDelegate(this);
    node("mapnode").addChild(swipes);
    node("mapnode").addChild(m_path);

    m_closing = &place("closing", "publish/Common/UI/changjingqiehuan_he.ccbi");
    m_opening = &place("opening", "publish/Common/UI/changjingqiehuan_kai.ccbi");
    m_closing->setVisible(false);
    m_opening->setVisible(false);
    // The reload hangs on the end of this animation, so the old map is fully covered when its
    // nodes are removed.
    m_closing->setAnimationCompletedCallback([this](ZQCCBNode*, const std::string&) { openClouds(); });
    m_opening->setAnimationCompletedCallback([this](ZQCCBNode* clouds, const std::string&) {
        clouds->setVisible(false);
        m_path->setAllowTouch(true);
    });
    bind({ { "leftbtn", &PVEMapScene::onLeft }, { "rightbtn", &PVEMapScene::onRight },
        { "backbtn", [] { CGame::Instance()->ChangeView(kGameScene, kChapterView); } } });
    // A sweep may raise the player to the level that the next map requires.
    listen({ ZQCMD_CSC_USERINFO_SYN }, &PVEMapScene::showArrows);
    return true;
}

void PVEMapScene::onEnter()
{
    Screen::onEnter();
    // The flag is copied because notifyNewMapFinish resets m_tellingStory before it looks at
    // whether a guide is still owed.
    m_guideWaits = m_tellingStory;
    if (!m_guideWaits)
        tellGuide();
}

void PVEMapScene::onForGround()
{
    // Coming back to the foreground repeats the guide in this one case: the card draw guide is due
    // and isn't on screen yet.
    if (auto* guide = GuideManager::Instance(); guide->ForceGuideProgress() == kCardDrawGuide && !guide->isGuideShow())
        tellGuide();
}

Point PVEMapScene::getTickerPosition() const
{
    return tickerBelowTopBar();
}

void PVEMapScene::reloadMapPageView()
{
    auto* map = currentMap();
    // Comes before the null check, so the arrows follow the model even when there is no current
    // map to draw.
    showArrows();
    if (!map)
        return;
    m_path->reloadMapCCB(format("publish/Scene/%s.ccbi", map->m_background));
    showTitle(*map);
    // While a story runs, the map has its ground and title but no markers, because reloadMapCCB
    // has just emptied it. notifyNewMapFinish makes up for the skipped setMapInfo.
    m_tellingStory = !PveManager::Instance()->onSwitchMap(map) && openView(kStoryView);
    if (!m_tellingStory)
        m_path->setMapInfo(*map);
    celebrateChapter();
}

void PVEMapScene::showTitle(const ZQMapInfo& map)
{
    // The boundaries belong to the upper group: index kMainMaps - 1 still has the first
    // background, index kMainMaps has the second, and kFirstEliteMap has the third.
    scene()->setChildVisible("titlebg", map.m_mapIndex < kMainMaps);
    scene()->setChildVisible("titlebgyincang", map.m_mapIndex >= kMainMaps && map.m_mapIndex < kFirstEliteMap);
    scene()->setChildVisible("titlebgzhixian", map.m_mapIndex >= kFirstEliteMap);
    showVerticalText(*scene(), "titlelabel", map.m_name);
}

void PVEMapScene::showArrows()
{
    auto* campaign = PveManager::Instance();
    auto* next = campaign->getNextOpenMap();
    scene()->setChildVisible("leftbtn", isWithinReach(campaign->getLastOpenMap()));
    scene()->setChildVisible("rightbtn", isWithinReach(next));
    // isWithinReach must stay the first operand, since it's also the null check for the access to
    // next.
    place("rightguide", "publish/Common/Particles/texiao_yingdao.ccbi")
        .setVisible(isWithinReach(next) && next->m_firstIn);
}

void PVEMapScene::celebrateChapter()
{
    auto* campaign = PveManager::Instance();
    auto* chapter = campaign->getOpeningSectionInfo();
    // The popup belongs to the last main map of a chapter, whose index is kMainMaps - 1, and to
    // the first time that the chapter is finished.
    if (!chapter || campaign->getCurrentMapIndex() != kMainMaps - 1 || !chapter->m_firstFinish
        || !campaign->isSectionFinished(chapter->m_index))
        return;
    // Cleared before the popup, and also when no popup follows because the next chapter has been
    // fought in already. Otherwise each reload of this map would celebrate again.
    campaign->clearSectionFirstFinishFlag(chapter->m_index);
    if (!campaign->isSectionFighted(chapter->m_index + 1))
        CGame::Instance()->ShowPopup(kNewMapView);
}

// When the player fights on a stage for the first time, a story may play before the fight is shown. The server has
// already sent the result by then. The map isn't updated during the story, because it would reveal who wins.
static bool isStoryBeforeFight()
{
    auto* result = ResultManager::Instance();
    return openView(kStoryView) && result->getStoryIDBeforeBattle() > 0 && !result->isCurStageFinished();
}

void PVEMapScene::refresh()
{
    if (!isStoryBeforeFight())
        reloadMapPageView();
}

void PVEMapScene::notifySyncData()
{
    // The news of a victory may come before the fight itself.
    if (isStoryBeforeFight() || PveManager::Instance()->isFightAwaited())
        return;
    // setMapInfo allows touches again at the end of the chain. If a stage has just opened, the map
    // view blocks them once more until its marker has appeared.
    m_path->setAllowTouch(false);
    reloadMapPageView();
}

void PVEMapScene::notifyNewMapFinish()
{
    m_tellingStory = false;
    AudioManager::Instance()->PlayMusic(m_music, true);
    // If the progress is on the map already, setMapInfo returns at once, so this call changes
    // nothing then.
    if (auto* map = currentMap())
        m_path->setMapInfo(*map);
    // The exchange stands on the left of the || so that it runs in each case and the waiting guide
    // is told a single time.
    if (std::exchange(m_guideWaits, false) || GuideManager::Instance()->ForceGuideProgress() == kLastForcedGuide)
        tellGuide();
}

void PVEMapScene::onStageBtn(int stage)
{
    PveManager::Instance()->setCurrentStageIndex(stage);
    CGame::Instance()->ShowPopup(kStageView);
}

void PVEMapScene::onStageGiftBtn(int stage)
{
    PveManager::Instance()->requestPveChallenge(stage);
}

void PVEMapScene::onTouchLeft()
{
    if (hasAllowTouchParents())
        onLeft();
}

void PVEMapScene::onTouchRight()
{
    // A swipe has no button that can be hidden, so the level is checked here as showArrows does
    // for the right arrow. Without it, a swipe would ask for a map above the player's level.
    if (hasAllowTouchParents() && isWithinReach(PveManager::Instance()->getNextOpenMap()))
        onRight();
}

void PVEMapScene::onLeft()
{
    // The model moves to the other map at once, while the screen keeps showing the old one until
    // openClouds reloads it.
    if (PveManager::Instance()->switchCurMapToLastAndGetMap())
        closeClouds();
}

void PVEMapScene::onRight()
{
    auto* campaign = PveManager::Instance();
    if (campaign->switchCurMapToNextAndGetMap())
        closeClouds();
    else
        tip(campaign->hasNextMapInStaticData() ? kTextFinishMapFirst : kTextLastMap);
}

void PVEMapScene::closeClouds()
{
    PveManager::Instance()->clearSettedDetailPop(); // the request was about a stage of the map that the player leaves
    m_path->setAllowTouch(false);
    // The arrows stay usable while the clouds open, so the opening clouds of the previous change
    // may still be visible here.
    m_opening->setVisible(false);
    m_closing->setVisible(true);
    m_closing->runAnimationByName("Default Timeline");
}

void PVEMapScene::openClouds()
{
    m_closing->setVisible(false);
    // Must come before the opening clouds start, or they would uncover the old map.
    reloadMapPageView();
    m_opening->setVisible(true);
    m_opening->runAnimationByName("Default Timeline");
}
