#include "walk/reconnect_check.h"

#include "engine/app/director.h"
#include "engine/base/clock.h"
#include "engine/base/format.h"
#include "engine/ui/control.h"
#include "engine/ui/table_view.h"
#include "Framework/CGame.h"
#include "Framework/ModalDialog.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Framework/ZQView.h"
#include "ModelManager/GuideManager.h"
#include "network/SocketThread.h"
#include "walk/script.h"
#include "walk/text_pattern.h"
#include "walk/visible_nodes.h"
#include "walk/walk.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace walk {

namespace {

constexpr int kMostTouches = 12;
constexpr double kLongestLayout = 6; // seconds; a long chat takes that long to show all its lines

int rowOf(Node* node)
{
    for (; node; node = node->getParent())
        if (auto* row = as<TableCell>(node))
            return row->getIndex();
    return -1;
}

// Returns a text that identifies what is open: the names of the screens, the text of a dialog, the selected tabs, and
// the selected icon in a row of icons.
std::string screensOnStage()
{
    std::string screens;
    if (auto* scene = Director::get().getRunningScene())
        for (auto* node : visibleBelow(*scene)) {
            auto* control = as<Control>(node);
            if (as<ZQView>(node))
                screens += describe(*node);
            else if (auto* dialog = as<ModalDialog>(node))
                screens += readingOf(*dialog);
            else if (node->getName() == "yl_cell_select")
                screens += format("icon %d", rowOf(node));
            else if (control && control->isHighlighted())
                screens += format("tab at %d", std::lround(node->toWorldSpace({}).x));
            else
                continue;
            screens += '\n';
        }
    return screens;
}

// Whether the current screen can be opened again. Stories and guides can't be continued in the middle.
bool canBeOpened()
{
    return CGame::Instance()->CurSceneID() == kGameScene && !GuideManager::Instance()->isGuideShow()
        && std::ranges::count(viewsOnStage(), kStoryView) == 0;
}

unsigned framesSent()
{
    return SocketThread::Instance()->framesSent();
}

bool isLineBroken()
{
    auto* dialog = ZQTipManager::Instance()->getDialog();
    static const auto kBroken = TextPattern::ofText(445);
    return dialog && std::ranges::any_of(textsIn(*dialog), [](auto& shown) { return kBroken.is(shown.text); });
}

}

void ReconnectCheck::play(const std::string& steps)
{
    for (auto& step : splitSteps(steps))
        parseStep(step.text)(m_walk);
}

void ReconnectCheck::goHome()
{
    ZQTipManager::Instance()->CloseDialog();
    play("goto Home; until idle; wait 0.5");
}

ReconnectCheck::Answer ReconnectCheck::touch(const Touch& touch)
{
    m_walk.finger.press(touch.from);
    if (touch.to)
        m_walk.finger.dragTo(*touch.to);
    m_walk.finger.release();
    m_walk.until(
        [&] { return isLineBroken() || canDo(m_walk, parseStep("until idle"), 0.5) ? "" : "no reply has come"; });
    if (isLineBroken())
        return Answer::Lost;
    m_walk.wait(0.5); // waits until the new screen has stopped moving
    return isLineBroken() ? Answer::Lost : Answer::Came;
}

bool ReconnectCheck::go(int quietTouches, Loss loss)
{
    m_walk.order("relent");
    m_walk.order("calm");
    goHome();
    m_doesMore = false;
    m_way.clear();
    m_way.push_back({ Touch {}, screensOnStage() });
    for (int touches = 0; touches < kMostTouches; ++touches) {
        if (touches == quietTouches)
            m_walk.order(loss == Loss::Request ? "cut any" : "swallow any");
        auto chosen = m_choose();
        m_before = ScreenSnapshot::glimpse();
        const auto sent = framesSent();
        if (touch(chosen) == Answer::Lost) {
            m_way.push_back({ chosen, {} });
            m_brokenAt = Clock::steady();
            play("reconnect");
            return canBeOpened() && holdAgainstNewlyOpened(loss);
        }
        if (CGame::Instance()->CurSceneID() != kGameScene)
            break;
        remember({ chosen, screensOnStage(), framesSent() != sent });
    }
    m_walk.order("relent");
    return false;
}

// Adds a touch to m_way. A touch that has sent a request but opened no other screen is left out, because it may have
// bought something. If the touch leads back to an earlier screen, the detour is removed.
void ReconnectCheck::remember(Stop stop)
{
    if (stop.screens == m_way.back().screens) {
        if (!stop.hasAsked)
            m_way.push_back(std::move(stop));
        return;
    }
    for (size_t before = m_way.size(); before-- > 0;)
        if (m_way[before].screens == stop.screens) {
            m_way.resize(before + 1);
            return;
        }
    m_way.push_back(std::move(stop));
}

// Goes home and repeats the touches in m_way, up to the one at index `stops` - 1. Returns false if the touches open
// other screens than `goal` this time. Sets the game's clock back to the time when the connection broke, so that
// countdowns show the same as before.
bool ReconnectCheck::goAgain(size_t stops, const std::string& goal)
{
    Clock::step(m_brokenAt - Clock::steady());
    goHome();
    for (size_t i = 1; i < stops; ++i) {
        const auto sent = framesSent();
        if (touch(m_way[i].touch) == Answer::Lost || (i + 1 < stops && screensOnStage() != m_way[i].screens))
            return false;
        m_doesMore |= !m_way[i].hasAsked && framesSent() != sent;
    }
    return canBeOpened() && screensOnStage() == goal;
}

// Checks that after the reconnect, the current screen looks as if it had been newly opened. To open it for comparison,
// repeats the touches that led to it. If the last request was lost, compares only the parts of the screen that have
// changed since that request.
bool ReconnectCheck::holdAgainstNewlyOpened(Loss loss)
{
    auto look = [this] {
        ZQTipManager::Instance()->CloseTopTip();
        m_walk.wait(kLongestLayout);
        return ScreenSnapshot::atRest([this](auto& steps) { play(steps); });
    };
    auto after = look();
    if (loss == Loss::Request) {
        if (after.differencesFrom(m_before, "").empty())
            return true;
        after.overlookUnchanged(m_before);
    }
    const auto screens = screensOnStage();
    std::vector<size_t> ways;
    for (size_t stops = m_way.size(); --stops > 0;)
        if (m_way[stops - 1].screens == screens)
            ways.push_back(stops);
    // The last touch of m_way is the one whose request or reply was lost. If only the reply was lost, the server has
    // already handled the request, so the touch is repeated only if there's no other way to open the screen.
    if (loss == Loss::Request || ways.empty())
        ways.push_back(m_way.size());

    std::vector<std::string> fewest;
    for (auto stops : ways) {
        if (!goAgain(stops, screens))
            continue;
        auto opened = look();
        if (after.differencesFrom(opened, "newly opened").empty())
            return true;
        if (!goAgain(stops, screens))
            continue;
        opened.keepSteady(look());
        auto differences = after.differencesFrom(opened, "newly opened");
        if (differences.empty())
            return true;
        if (fewest.empty() || differences.size() < fewest.size())
            fewest = differences;
    }
    if (fewest.empty() || m_doesMore)
        return false;
    std::string report = "After Reconnect the screen differs from a newly opened one:";
    for (auto& difference : fewest)
        report += "\n  " + difference;
    throw StepFailed(report);
}

}
