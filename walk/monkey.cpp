// A player without a plan. The same seed plays the same game.

#include "engine/app/director.h"
#include "engine/base/format.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/ui/control.h"
#include "engine/ui/menu.h"
#include "engine/ui/table_view.h"
#include "walk/sight.h"
#include "walk/walk.h"

#include <deque>
#include <random>

using namespace engine;

namespace walk {

namespace {

constexpr double kLongestSilence = 60; // seconds
constexpr size_t kRememberedDeeds = 12;

const char* const kTyped[] = { "Ash", "7", "0", "999999999999", " ", "\n", "%s%n%d", "<S>x", "六个字的名字",
    "\xF0\x9F\x90\xBC", "\xE4\xBD",
    "A line that is longer than any name, and goes on, and on, and on, and on, and on" };

bool takesTouches(Node& node)
{
    return as<Control>(&node) || as<TableCell>(&node) || as<MenuItem>(&node) || as<ScrollView>(&node);
}

class Monkey {
public:
    Monkey(Walk& walk, unsigned seed)
        : m_walk(walk)
        , m_dice(seed)
    {
    }

    void play(int taps)
    {
        try {
            for (m_turn = 1; m_turn <= taps; ++m_turn) {
                lookAround();
                act();
                m_walk.wait(roll(4) ? roll(6) / 30.0 : 0.5); // often faster than the game can answer
                m_walk.letProgramEnd();
            }
        } catch (const std::runtime_error& problem) {
            std::string report = problem.what() + std::string("\nThe monkey's last deeds:");
            for (auto& deed : m_deeds)
                report += "\n  " + deed;
            throw std::runtime_error(report);
        }
    }

private:
    struct Target {
        std::string name;
        Point place;
    };

    int roll(size_t sides) { return int(m_dice() % sides); }
    Point anywhere()
    {
        auto size = Director::get().getWinSize();
        return { float(roll(size_t(size.width))), float(roll(size_t(size.height))) };
    }

    // The game has answered when other screens stand there, or other things are switched on.
    void lookAround()
    {
        m_targets.clear();
        std::string scenery;
        for (unsigned view : viewsOnStage())
            scenery += std::to_string(view) + ' ';
        if (auto* scene = Director::get().getRunningScene())
            for (auto* node : visibleBelow(*scene))
                if (takesTouches(*node) && ownObstacleTo(*node, middleOf(*node)).empty()) {
                    m_targets.push_back(node);
                    scenery += node->getName() + ' ';
                }
        if (m_turn == 1 || scenery != m_scenery)
            m_answeredAt = m_walk.time();
        m_scenery = scenery;
        if (m_walk.time() - m_answeredAt > kLongestSilence)
            throw Stuck("nothing has answered for a minute");
    }

    Target choose()
    {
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
        if (luck < 4) {
            note("back");
            Input::back();
            return m_walk.frame();
        }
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

    void note(const std::string& deed)
    {
        m_deeds.push_back(format("%d: %s", m_turn, deed));
        if (m_deeds.size() > kRememberedDeeds)
            m_deeds.pop_front();
    }

    Walk& m_walk;
    std::mt19937 m_dice;
    int m_turn = 0;
    std::vector<Node*> m_targets; // until the next frame
    std::string m_scenery;
    double m_answeredAt = 0;
    std::deque<std::string> m_deeds;
};

}

void playMonkey(Walk& walk, unsigned seed, int taps)
{
    Monkey(walk, seed).play(taps);
}

}
