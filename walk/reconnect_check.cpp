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

TableCell* rowOf(Node* node)
{
    for (; node; node = node->getParent())
        if (auto* row = as<TableCell>(node))
            return row;
    return nullptr;
}

// Returns a text that identifies what is open: the names and titles of the screens, the text of a dialog, the selected
// tabs, and the selected icon in a row of icons.
std::string screensOnStage()
{
    std::string screens;
    if (auto* scene = Director::get().getRunningScene())
        for (auto* node : visibleBelow(*scene)) {
            auto* control = as<Control>(node);
            if (as<ZQView>(node))
                screens += describe(*node);
            else if (as<ModalDialog>(node) || node->getName() == "titlename")
                screens += readingOf(*node);
            else if (node->getName() == "yl_cell_select")
                screens += format("icon %d", rowOf(node) ? rowOf(node)->getIndex() : -1);
            else if (control && control->isHighlighted())
                screens += format("tab at %d", std::lround(node->toWorldSpace({}).x));
            else
                continue;
            screens += '\n';
        }
    return screens;
}

// Returns the texts of the list row at this place, but no numbers, because they may change. Empty if there's no row.
std::string rowAt(Point place)
{
    auto* scene = Director::get().getRunningScene();
    if (!scene)
        return {};
    for (auto* node : visibleBelow(*scene))
        if (auto* row = rowOf(node); row && node->getBoundingBox().contains(node->getParent()->toNodeSpace(place))) {
            auto texts = readingOf(*row);
            std::erase_if(texts, [](char c) { return c >= '0' && c <= '9'; });
            return texts;
        }
    return {};
}

// Returns the part of the screen that a difference is about.
std::string partOf(const std::string& difference)
{
    return difference.substr(0, difference.find(" shows "));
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
    m_isRepeatable = true;
    m_way.clear();
    m_way.push_back({ Touch {}, "", screensOnStage() });
    for (int touches = 0; touches < kMostTouches; ++touches) {
        if (touches == quietTouches)
            m_walk.order(loss == Loss::Request ? "cut any" : "swallow any");
        auto chosen = m_choose();
        const auto row = rowAt(chosen.from);
        m_before = ScreenSnapshot::glimpse();
        const auto sent = framesSent();
        if (touch(chosen) == Answer::Lost) {
            m_way.push_back({ chosen, row, "" });
            m_brokenAt = Clock::steady();
            play("reconnect");
            return canBeOpened() && holdAgainstNewlyOpened(loss);
        }
        if (CGame::Instance()->CurSceneID() != kGameScene)
            break;
        remember({ chosen, row, screensOnStage(), framesSent() != sent });
    }
    m_walk.order("relent");
    return false;
}

// Adds a touch to m_way. A touch that has sent a request but opened no other screen is left out, because it may have
// bought something. If the touch leads back to an earlier screen, the detour is removed.
void ReconnectCheck::remember(Stop stop)
{
    if (stop.screens == m_way.back().screens) {
        if (stop.hasAsked)
            m_isRepeatable = false;
        else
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
// other screens than `goal` this time, or if a list has another row at the place of a touch. Sets the game's clock back
// to the time when the connection broke, so that countdowns show the same as before.
bool ReconnectCheck::goAgain(size_t stops, const std::string& goal)
{
    Clock::step(m_brokenAt - Clock::steady());
    goHome();
    for (size_t i = 1; i < stops; ++i) {
        const auto sent = framesSent();
        if (rowAt(m_way[i].touch.from) != m_way[i].row)
            return false;
        if (touch(m_way[i].touch) == Answer::Lost || (i + 1 < stops && screensOnStage() != m_way[i].screens))
            return false;
        m_isRepeatable &= m_way[i].hasAsked || framesSent() == sent;
    }
    return canBeOpened() && screensOnStage() == goal;
}

// Checks that the current screen, which has survived a reconnect, looks the same when it's newly opened. Opens it by
// repeating the touches that led to it. If the last request was lost, compares only the parts of the screen that have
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
    // The last touch of m_way is the one whose request or reply was lost. It may now do what it didn't do before, or do
    // it twice.
    ways.push_back(m_way.size());

    // The player may have selected or typed something on the screen, and the reconnect may have undone some of it. So a
    // part is only wrong if it looks different after each of the ways.
    std::vector<std::string> differences;
    for (auto stops : ways) {
        if (!goAgain(stops, screens)) {
            if (stops == ways.front())
                return false; // the other ways lack touches that may have changed the screen
            continue;
        }
        auto opened = look();
        if (after.differencesFrom(opened, "newly opened").empty())
            return true;
        if (!goAgain(stops, screens))
            continue;
        opened.keepSteady(look());
        auto found = after.differencesFrom(opened, "newly opened");
        // The mark on a new mail disappears when the player has seen the mail, and the chat goes on.
        std::erase_if(
            found, [](auto& line) { return line.find(" new_mark ") != line.npos || line.starts_with("Chat "); });
        if (differences.empty())
            differences = found;
        std::erase_if(differences, [&](auto& line) { return !std::ranges::count(found, partOf(line), partOf); });
        if (differences.empty())
            return true;
    }
    if (differences.empty() || !m_isRepeatable)
        return false;
    std::string report = "After Reconnect the screen differs from a newly opened one:";
    for (auto& difference : differences)
        report += "\n  " + difference;
    throw StepFailed(report);
}

}
