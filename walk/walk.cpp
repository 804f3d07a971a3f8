#include "walk/walk.h"

#include "engine/app/director.h"
#include "engine/app/main_queue.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/draw/image.h"
#include "network/SocketThread.h"
#include "ParticleSystem/ZQParticleSystem.h"
#include "walk/legibility.h"
#include "walk/script.h"
#include "walk/visible_nodes.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <filesystem>
#include <thread>
#include <utility>

using namespace engine;

namespace walk {

namespace {

// Thrown on a flaw. It isn't a StepFailed, so that steps that may fail, like `perhaps`, don't catch it.
struct Flawed : std::runtime_error {
    using runtime_error::runtime_error;
};

bool isIdle(const Step& step)
{
    return step.text == "quit" || step.text.starts_with("wait ");
}

}

int64_t beginning()
{
    tm noon { .tm_hour = 12, .tm_mday = 1, .tm_mon = 5, .tm_year = 2026 - 1900, .tm_isdst = -1 };
    return mktime(&noon);
}

Walk::Walk(WalkEnvironment surroundings)
    : m_around(std::move(surroundings))
{
    if (!m_around.takeFlaws)
        m_around.takeFlaws = takeFlaws;
    // Creates the particle system now, because its constructor seeds the shared random numbers with the time.
    ZQParticleSystem::Instance();
    Random::seed(1);
}

std::string Walk::play(std::string_view script, const std::string& name)
{
    auto steps = splitSteps(script);
    size_t at = 0;
    try {
        std::vector<StepAction> actions;
        for (; at < steps.size(); ++at)
            actions.push_back(parseStep(steps[at].text));
        m_ended = false;
        for (at = 0; at < steps.size(); ++at) {
            if (m_ended && !isIdle(steps[at]))
                throw StepFailed("the game has already ended");
            actions[at](*this);
            letServersAnswer();
            checkFlaws();
        }
        return "";
    } catch (const std::runtime_error& problem) {
        auto where = name.empty() ? "" : format("%s:%d: ", name, steps[at].line);
        return format("%s%s: %s", where, steps[at].text, problem.what());
    }
}

// Waits until the servers have handled all requests, by sending an empty order, because the development servers answer
// an order only after all earlier requests. If the servers run in another process, also fetches the flaws that were
// logged there.
void Walk::letServersAnswer()
{
    waitForBackgroundWork();
    unsigned sent = SocketThread::Instance()->framesSent();
    if (m_around.server && std::exchange(m_answered, sent) != sent)
        order("");
    if (!m_around.server && isWaitingForServer()) // gives servers on the internet time to reply
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
}

void Walk::order(const std::string& text)
{
    if (!m_around.server)
        throw StepFailed("only the stand-in servers take orders");
    if (auto problem = m_around.server(text); !problem.empty())
        throw StepFailed(problem);
}

void Walk::checkFlaws()
{
    std::string flaws;
    for (auto& flaw : m_around.takeFlaws())
        flaws += "\n  Flaw: " + flaw;
    if (!flaws.empty())
        throw Flawed("flaws were reported:" + flaws);
}

void Walk::frame()
{
    auto& director = Director::get();
    bool hadEnded = director.hasEnded();
    letServersAnswer();
    director.setDrawing(std::exchange(m_drawNext, false) || m_around.show || m_flashes);
    director.step(director.getAnimationInterval());
    director.setDrawing(true);
    if (m_flashes)
        m_flashes->look(readFrame(int(director.getView()->frameSize.width), int(director.getView()->frameSize.height)));
    m_time += director.getAnimationInterval();
    m_ended |= director.hasEnded() && !hadEnded;
    for (unsigned view : viewsOnStage())
        // Draws each new screen, so that the sanitizers check its drawing code.
        m_drawNext |= m_views.insert(view).second;
    if (m_around.show)
        m_around.show();
    checkFlaws();
}

void Walk::wait(double seconds)
{
    for (double end = m_time + seconds - 0.001; m_time < end;)
        frame();
}

void Walk::until(const std::function<std::string()>& obstacle, double usualPatience)
{
    double patience = m_patience > 0 ? m_patience : usualPatience;
    for (double end = m_time + patience;; frame()) {
        auto inTheWay = obstacle();
        if (inTheWay.empty())
            return;
        if (m_time >= end)
            throw StepFailed(format("after %g s, %s", patience, inTheWay));
    }
}

void Walk::withPatience(double seconds, const std::function<void()>& action)
{
    struct Restore {
        double &patience, before;
        ~Restore() { patience = before; }
    } restore { m_patience, std::exchange(m_patience, seconds) };
    action();
}

Flashes Walk::measured(const std::function<void()>& action)
{
    Flashes flashes;
    struct Restore {
        Flashes *&looking, *before;
        ~Restore() { looking = before; }
    } restore { m_flashes, std::exchange(m_flashes, &flashes) };
    action();
    return flashes;
}

void Walk::putAway(double seconds, bool losesContext)
{
    auto& director = Director::get();
    director.enterBackground();
    Clock::step(seconds);
    if (losesContext && m_around.loseContext)
        m_around.loseContext();
    director.enterForeground();
    m_drawNext = true;
}

void Walk::shot(const std::string& file, bool isAskedFor)
{
    const auto illegible = illegibleTexts();
    m_drawNext = true;
    if (!m_around.shots.empty() && (isAskedFor || m_around.shots != ".")) {
        auto path = std::filesystem::path(m_around.shots) / file;
        std::error_code ignored;
        std::filesystem::create_directories(m_around.shots, ignored);
        if (!saveFrame(path))
            throw StepFailed(path.string() + " can't be written");
    }
    if (illegible.empty())
        return;
    frame();
    for (auto& text : illegibleTexts())
        // Reports only texts that have neither moved nor changed since the last frame.
        if (std::ranges::find(illegible, text) != illegible.end())
            flaw("%s", text.what);
    checkFlaws();
}

}
