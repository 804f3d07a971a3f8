#include "walk/guide_follower.h"

#include "Battle/BattleMovie.h"
#include "engine/app/director.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/ui/control.h"
#include "engine/ui/menu.h"
#include "engine/ui/table_view.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/Lookup.h"
#include "walk/finger.h"
#include "walk/names.h"
#include "walk/script.h"
#include "walk/story_reader.h"
#include "walk/visible_nodes.h"
#include "walk/walk.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace engine;

namespace walk {

namespace {

constexpr double kLongestWay = 3600, kLongestHalt = 20; // time limits in seconds: in total, and without any progress

// The steps that close a popup and continue the game. The second step is tried only if the first isn't possible.
struct WaysOn {
    unsigned view;
    std::array<const char*, 2> steps;
};
constexpr WaysOn kWaysOn[] = {
    { kGainGeneralView, { "tap 320,480" } },
    { kBattleResultView, { "tap \"Next\"", "tap \"Close\"" } },
    { kLevelUpView, { "tap btn_ok_02" } },
    { kStageView, { "tap fightbtn" } },
    { kPrizeView, { "tap btn_close" } },
    { kNewTitleView, { "tap compareBtn2" } },
    { kNewMapView, { "tap action_btn" } },
    { kStageRankingView, { "back" } },
};

GuideOverlay* overlayOnStage()
{
    auto* scene = Director::get().getNextScene() ? nullptr : Director::get().getRunningScene();
    for (auto* node : scene ? visibleBelow(*scene) : std::vector<Node*> {})
        if (auto* overlay = as<GuideOverlay>(node))
            return overlay;
    return nullptr;
}

// Whether a guide points at a gap between things instead of at one thing.
bool pointsAtNothing(const Rect& opening)
{
    constexpr float kAnywhere = 600, kBeside = 30;
    if (opening.size.width > kAnywhere)
        return false;
    const Point wanted { opening.midX(), opening.midY() };
    return std::ranges::none_of(visibleBelow(*Director::get().getRunningScene()), [&](Node* node) {
        const Point place = middleOf(*node);
        return (as<Control>(node) || as<TableCell>(node) || as<MenuItem>(node))
            && std::abs(place.x - wanted.x) < kBeside && std::abs(place.y - wanted.y) < kBeside
            && ownObstacleTo(*node, place).empty();
    });
}

// Taps where the guide points. First takes a screenshot, if the walk was given a folder for screenshots.
void followOverlay(Walk& walk, const GuideOverlay& overlay)
{
    const auto opening = overlay.opening().intersection({ {}, Director::get().getWinSize() });
    if (opening.size == Size {})
        return;
    auto* guide = GuideManager::Instance();
    walk.shot(format("guide_%02d_%d.png", guide->showId(), guide->showStep()), false);
    if (pointsAtNothing(opening))
        flaw("Step %d of guide %d points at nothing", guide->showStep(), guide->showId());
    walk.finger.press(Point { opening.midX(), opening.midY() });
    walk.finger.release();
    walk.wait(0.6); // waits for the guide's next step, because a second tap now would skip it
}

// Continues the campaign at the last open stage of the newest map. Called when no guide says what to do next.
void goBackToTheRoad(Walk& walk)
{
    auto tries = [&](const std::string& step) { return canDo(walk, parseStep(step), 0.05); };
    if (CGame::Instance()->CurViewID() == kChapterView) {
        tries("tap sectionlist[-1].highlightimg");
    } else if (CGame::Instance()->CurViewID() == kCampaignMapView) {
        int stage = tries("tap rightbtn") ? 0 : 10;
        while (stage > 0 && !tries(format("tap point%d.stagebtn", stage)))
            --stage;
    } else if (!tries("tap button_tansuo")) {
        tries("back");
    }
    walk.wait(1);
}

// Closes a popup by tapping the button that continues the game. In a dialog, this is the left button, or the only one.
void takeWayOn(Walk& walk)
{
    if (ZQTipManager::Instance()->getDialog()) {
        canDo(walk, parseStep("tap leftNode"), 1) || canDo(walk, parseStep("tap centerNode"), 1);
        return;
    }
    if (auto* ways = firstWith(kWaysOn, &WaysOn::view, CGame::Instance()->CurViewID()))
        for (auto* step : ways->steps)
            if (step && canDo(walk, parseStep(step), 1))
                break;
}

}

void followGuide(Walk& walk, const std::function<bool()>& hasArrived)
{
    std::string place;
    double since = walk.time();
    auto moveOn = [&]() -> std::string {
        if (openView(kStoryView)) {
            readStory(walk);
            return "a story";
        }
        if (auto* overlay = overlayOnStage()) {
            followOverlay(walk, *overlay);
            return format(
                "step %d of guide %d", GuideManager::Instance()->showStep(), GuideManager::Instance()->showId());
        }
        if (BattleMovie::Instance()->getState() == BattleMovie::kPlaying) {
            // Skips the battle if there's a button for that. A new player's first battle has none.
            canDo(walk, parseStep("tap skipBtn"), 0.1);
            since = walk.time();
            return "a battle";
        }
        takeWayOn(walk);
        const bool isOnHisOwn = GuideManager::Instance()->ForceGuideProgress() > kLastForcedGuide;
        if (walk.time() - since > 3 && isOnHisOwn && CGame::Instance()->CurSceneID() == kGameScene)
            goBackToTheRoad(walk);
        return nameOfView(CGame::Instance()->CurViewID());
    };
    walk.until(
        [&]() -> std::string {
            if (hasArrived())
                return "";
            if (auto before = std::exchange(place, moveOn()); place != before)
                since = walk.time();
            if (walk.time() - since > kLongestHalt)
                throw StepFailed(format("no progress for %g s at %s", kLongestHalt, place));
            return "the guide has only led to " + place;
        },
        kLongestWay);
}

}
