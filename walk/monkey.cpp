// Plays the game at random. The same seed repeats the same actions.

#include "engine/app/director.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/ui/control.h"
#include "engine/ui/menu.h"
#include "engine/ui/table_view.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "walk/dice.h"
#include "walk/fault_injector.h"
#include "walk/reconnect_check.h"
#include "walk/text_pattern.h"
#include "walk/visible_nodes.h"
#include "walk/walk.h"

#include <deque>

using namespace engine;

namespace walk {

namespace {

// Time limits in seconds: for a screen that doesn't change, and for getting back to the home screen, which a long
// battle may delay.
constexpr double kLongestSilence = 120, kLongestWayHome = 600;
constexpr int kTurnsBetweenWaysHome = 150, kTurnsBetweenBlows = 25; // a "blow" is a random fault or server event
constexpr int kTurnsBetweenOutings = 50, kMostQuietTouches = 6;
constexpr size_t kRememberedActions = 40;

const char* const kTyped[] = { "Ash", "7", "0", "999999999999", " ", "\n", "%s%n%d", "<S>x", "六个字的名字",
    "\xF0\x9F\x90\xBC", "\xE4\xBD",
    "A line that is longer than any name, and goes on, and on, and on, and on, and on" };

bool takesTouches(Node& node)
{
    return as<Control>(&node) || as<TableCell>(&node) || as<MenuItem>(&node) || as<ScrollView>(&node)
        || node.getName() == "speech"; // the text box of a story
}

class Monkey {
public:
    Monkey(Walk& walk, unsigned seed)
        : m_walk(walk)
        , m_dice(seed)
        , m_isInWorld(CGame::Instance() && CGame::Instance()->hasScene() && walk.takesOrders())
    {
    }

    void play(int taps)
    {
        try {
            for (m_turn = 1; m_turn <= taps; ++m_turn) {
                if (m_isInWorld && roll(kTurnsBetweenBlows) == 0)
                    note(m_faults.strike());
                if (m_isInWorld && m_turn % kTurnsBetweenWaysHome == 0)
                    findWayHome();
                if (m_isInWorld && m_turn % kTurnsBetweenOutings == 0)
                    takeOuting();
                takeTurn();
            }
        } catch (const std::runtime_error& problem) {
            std::string report = problem.what() + std::string("\nThe monkey's last actions:");
            for (auto& action : m_actions)
                report += "\n  " + action;
            throw std::runtime_error(report);
        }
    }

private:
    struct Target {
        std::string name;
        Point place;
    };

    int roll(size_t sides) { return m_dice.roll(sides); }
    Point anywhere()
    {
        auto size = Director::get().getWinSize();
        return { float(roll(size_t(size.width))), float(roll(size_t(size.height))) };
    }

    void takeTurn()
    {
        if (m_isInWorld)
            m_faults.passTime();
        lookAround();
        act();
        m_walk.wait(roll(4) ? roll(6) / 30.0 : 0.5); // often faster than the game can respond
        m_walk.ignoreProgramEnd();
    }

    // Checks that the home screen can be reached from every screen with the back key and by taps on visible things.
    // During the forced guide, reaching the guide's next lesson is enough.
    void findWayHome()
    {
        auto* guide = GuideManager::Instance();
        int lesson = guide->ForceGuideProgress();
        auto isAtHome = [&] {
            auto* button = CGame::Instance()->CurViewID() == kHomeView ? findMember("btn_list") : nullptr;
            return button && (guide->isGuideShow() || obstacleTo(*button, middleOf(*button)).empty());
        };
        note("go home");
        m_walk.until(
            [&] {
                if (guide->ForceGuideProgress() != lesson || (CGame::Instance()->isInGame() && isAtHome()))
                    return "";
                if (roll(2))
                    pressBack();
                takeTurn();
                return "the monkey hasn't found its way home";
            },
            kLongestWayHome);
        note("at home");
    }

    // False during the forced guide, when the player can't move freely.
    static bool canTakeOuting()
    {
        return CGame::Instance()->isInGame() && CGame::Instance()->CurSceneID() == kGameScene
            && GuideManager::Instance()->ForceGuideProgress() > kLastForcedGuide;
    }

    // Starts a reconnect test. Waits first, because the game requests mails and friends by itself three seconds after a
    // login, and the test would mistake these requests for the effect of a touch.
    void takeOuting()
    {
        if (canTakeOuting())
            m_walk.wait(3);
        if (!canTakeOuting())
            return;
        note("begin a reconnect test");
        ReconnectCheck check(m_walk, [this] {
            ++m_turn;
            lookAround();
            auto [name, place] = choose();
            ReconnectCheck::Touch touch { name, place };
            if (roll(8) == 0)
                touch.to = choose().place;
            note(format("%s %d,%d (%s)", touch.to ? "drag" : "tap", int(place.x), int(place.y), name));
            return touch;
        });
        m_scenery.clear();
        const int quietTouches = roll(kMostQuietTouches);
        const bool held =
            check.go(quietTouches, roll(2) ? ReconnectCheck::Loss::Request : ReconnectCheck::Loss::Answer);
        note(held ? "reconnect test passed" : "reconnect test ended: nothing to compare");
        m_scenery.clear();
    }

    // Collects the open screens and the things that can be touched. If they differ from those at the previous call, the
    // game has responded.
    void lookAround()
    {
        m_targets.clear();
        m_guide = nullptr;
        std::string scenery;
        for (unsigned view : viewsOnStage())
            scenery += std::to_string(view) + ' ';
        if (auto* scene = Director::get().getRunningScene())
            for (auto* node : visibleBelow(*scene)) {
                if (as<GuideOverlay>(node) && !node->getChildren().empty())
                    m_guide = node; // choose() taps one of its children, such as the pointer or a button's frame
                if (takesTouches(*node) && ownObstacleTo(*node, middleOf(*node)).empty()) {
                    m_targets.push_back(node);
                    scenery += node->getName() + ' ';
                }
            }
        if (m_turn == 1 || scenery != m_scenery)
            m_answeredAt = m_walk.time();
        m_scenery = scenery;
        if (m_walk.time() - m_answeredAt > kLongestSilence)
            throw StepFailed("the screen hasn't responded for two minutes");
    }

    Target choose()
    {
        if (m_guide && roll(2))
            return { "the guide", middleOf(*m_guide->getChildren()[size_t(roll(m_guide->getChildren().size()))]) };
        for (bool aims = roll(8) > 0; aims && !m_targets.empty();) {
            auto target = m_targets.begin() + roll(m_targets.size());
            if (auto place = middleOf(**target); obstacleTo(**target, place).empty())
                return { describe(**target), place };
            m_targets.erase(target);
        }
        return { "anything", anywhere() };
    }

    void act()
    {
        if (TextReceiver::current() && roll(3) > 0)
            return type();
        int luck = roll(100);
        if (luck < 4)
            return pressBack();
        auto [name, place] = choose();
        auto at = format("%d,%d (%s)", int(place.x), int(place.y), name);
        if (luck < 16) {
            auto goal = choose().place;
            note(format("drag %s to %d,%d", at, int(goal.x), int(goal.y)));
            m_walk.finger.press(place);
            m_walk.finger.moveTo(goal, 1 + roll(8));
        } else {
            bool holds = luck < 19;
            note((holds ? "hold " : "tap ") + at);
            m_walk.finger.press(place);
            m_walk.wait(holds ? 1 : 0);
        }
        m_walk.finger.release();
    }

    void pressBack()
    {
        note("back");
        Input::back();
        m_walk.frame();
    }

    void type()
    {
        int erased = roll(2) * roll(12);
        const char* text = kTyped[roll(std::size(kTyped))];
        note(format("erase %d, type \"%s\"", erased, inOneLine(text)));
        while (erased-- > 0)
            Input::erase();
        Input::type(text);
        m_walk.frame();
    }

    void note(const std::string& action)
    {
        m_actions.push_back(format("%d: %s", m_turn, action));
        log("Monkey, action %s", m_actions.back()); // logged before it's done, in case the action crashes the game
        if (m_actions.size() > kRememberedActions)
            m_actions.pop_front();
    }

    Walk& m_walk;
    Dice m_dice;
    FaultInjector m_faults { m_walk, m_dice };
    const bool m_isInWorld; // whether the game runs with the development servers; false in tests of a single screen
    int m_turn = 0;
    std::vector<Node*> m_targets; // valid until the next frame
    Node* m_guide = nullptr; // valid until the next frame
    std::string m_scenery;
    double m_answeredAt = 0;
    std::deque<std::string> m_actions;
};

}

void playMonkey(Walk& walk, unsigned seed, int taps)
{
    Monkey(walk, seed).play(taps);
}

}
