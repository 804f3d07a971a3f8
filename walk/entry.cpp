/*
 * Runs a script inside the live game and reports on it. playWalk() turns the request's functions
 * into the hooks of a WalkEnvironment, plays the script, may then leave the game to the window,
 * and prints the report. An empty string stands for success, both from orderServers() and from
 * Walk::play().
 */
#include "walk/entry.h"

#include "engine/app/director.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "walk/names.h"
#include "walk/spoiler.h"
#include "walk/visible_nodes.h"
#include "walk/walk.h"

#include <chrono>
#include <cstdio>
#include <sstream>
#include <thread>

using namespace engine;

namespace {

constexpr size_t kLastLogLines = 12;

// Sends the order to the development servers. Then fetches the flaws that were logged in their process, and logs them
// here as well, because a walk fails on any flaw.
std::string orderServers(const walk::Request& request, const std::string& order)
{
    auto answer = order.empty() ? "ok" : request.askServers(order);
    // The flaws are separated by tabs and end with "ok": a reply with the parts "a", "b" and "ok"
    // logs two flaws.
    std::istringstream flaws(request.askServers("flaws"));
    for (std::string line; std::getline(flaws, line, '\t') && line != "ok";)
        flawText(line);
    return answer == "ok" ? "" : answer;
}

bool showAtPace(const walk::Request& request)
{
    using Clock = std::chrono::steady_clock;
    // Starts at the clock's epoch, so the first frame doesn't wait. Later times count from the
    // moment of waking, so a slow frame isn't followed by a rush of quick ones.
    static Clock::time_point next;
    std::this_thread::sleep_until(next);
    auto interval = std::chrono::duration<double>(Director::get().getAnimationInterval());
    next = Clock::now() + std::chrono::duration_cast<Clock::duration>(interval);
    return request.show();
}

std::string reportOn(const std::string& failure)
{
    std::string report = "The log's last lines (--log shows all):\n";
    auto log = recentLog();
    // Without min(), fewer than 12 lines would make the unsigned difference wrap around. With 30
    // lines the loop starts at 18, with 5 at 0.
    for (size_t i = log.size() - std::min(log.size(), kLastLogLines); i < log.size(); ++i)
        report += "  " + log[i] + '\n';
    return report + walk::describeStage() + "FAILED " + failure + '\n';
}

}

bool playWalk(const walk::Request& request)
{
    auto& director = Director::get();
    walk::WalkEnvironment around { .loseContext = request.loseContext, .shots = request.shots };
    if (request.askServers)
        around.server = [&](auto& order) { return orderServers(request, order); };
    static bool hasBegun = false; // a second walk continues where the first one has ended
    if (!std::exchange(hasBegun, true)) {
        // Steps by the difference, which brings the game's clock to beginning() whatever it showed
        // before. The servers are then told the same time.
        Clock::step(double(walk::beginning()) - Clock::seconds());
        if (around.server)
            around.server(format("clock %d", walk::beginning()));
    }
    if (request.show)
        around.show = [&] {
            if (!showAtPace(request))
                throw std::runtime_error("the window was closed");
        };
    if (request.spoils)
        walk::spoilSelections();
    walk::Walk walk(around);

    setLogQuiet(!request.withLog);
    auto failure = walk.play(request.script, request.name);
    if (failure.empty())
        director.step(0); // draws the final state
    if (failure.empty() && request.show && request.askServers)
        request.askServers("every 10 live");
    // showAtPace() stands last, so that it neither waits nor shows a frame after a failed walk or
    // an ended game.
    while (failure.empty() && request.show && !director.hasEnded() && showAtPace(request))
        director.step(director.getAnimationInterval()); // after the walk, the game can be played in the window
    setLogQuiet(true);

    std::string report;
    if (!failure.empty()) {
        report += reportOn(failure);
        if (request.shots != ".")
            walk.play("shot failure.png");
    }
    report += "views:";
    for (unsigned view : walk.views())
        report += ' ' + walk::nameOfView(view);
    std::puts(report.c_str());
    std::fflush(stdout);
    return failure.empty();
}
