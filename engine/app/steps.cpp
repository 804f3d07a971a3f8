/*
 * Plays a script of steps against the running program, one director frame at a time. The
 * constructor splits the text and looks each step up in a shared table, copying its function into
 * the plan. `frame` then runs a stepped frame first and asks the current step afterwards, so a
 * step sees the state that the frame has left. A step that answers `Playing` is asked again after
 * the next frame. The first failure is kept, and from then on each frame reports it.
 */
#include "engine/app/steps.h"

#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/node/node.h"
#include "engine/ui/control.h"

#include <cstdio>
#include <map>
#include <utility>

namespace engine {

namespace {

using State = Steps::State;
constexpr double kPatience = 60; // seconds

// Tests only the node that `findMember` picks. If that one is hidden, others of the same name
// aren't tried.
Node* visibleMember(const std::string& name)
{
    auto* node = findMember(name);
    return node && node->hasVisibleParents() ? node : nullptr;
}

Point middle(Node* node)
{
    auto size = node->getContentSize();
    return node->toWorldSpace({ size.width / 2, size.height / 2 });
}

// False while the control's middle is outside the design area, for example while it's still
// sliding in. The tap then waits.
bool canTap(Control* control)
{
    return control->isEnabled() && control->isTouchEnabled() && control->hasAllowTouchParents()
        && Rect({}, Director::get().getWinSize()).contains(middle(control));
}

// The finger goes down in one frame and up in the next. A control that didn't notice it is covered by something:
// the finger leaves without a click, and tries again.
class Tap {
public:
    State operator()(const std::string& where)
    {
        // Both numbers must be there, so a member named "12" is still looked up by name.
        if (float x, y; std::sscanf(where.c_str(), "%f,%f", &x, &y) == 2) {
            Input::tap(Point { x, y });
            return State::Done;
        }
        // The finger went down after the previous frame, so the control has had one frame to
        // notice it.
        if (m_noticed)
            return lift();
        auto* node = visibleMember(where);
        auto* control = as<Control>(node);
        if (node && !control) {
            Input::tap(node);
            return State::Done;
        }
        if (control && canTap(control))
            press(control);
        return State::Playing;
    }

private:
    // It listens for the event, whose handlers may hide the control, switch it off or close its view.
    void press(Control* control)
    {
        m_control = control;
        m_place = middle(control);
        // Shared with the listener, which sets it. It also marks the finger as down until `lift`
        // resets it.
        m_noticed = std::make_shared<bool>(false);
        m_listener = [noticed = m_noticed](Object*, int) { *noticed = true; };
        control->addTarget(m_listener, kTouchDown);
        Input::press(m_place);
    }

    State lift()
    {
        if (m_control)
            m_control->removeTarget(m_listener, kTouchDown);
        // Marks the finger as up in either case. After a cancelled touch, the next frame therefore
        // starts over with the lookup by name.
        if (!*std::exchange(m_noticed, nullptr) && !(m_control && m_control->isPressed())) {
            Input::cancel();
            return State::Playing;
        }
        // The control may have moved since the press, so the finger follows it. If it's gone or
        // off stage by now, the finger goes up where it went down.
        Input::release(m_control && m_control->isRunning() ? middle(m_control) : m_place);
        return State::Done;
    }

    WeakRef<Control> m_control;
    Point m_place;
    std::shared_ptr<bool> m_noticed; // null while the finger is up
    Callback<void(Object*, int)> m_listener;
};

State type(const std::string& text)
{
    if (!TextReceiver::current())
        return State::Playing;
    Input::type(text);
    return State::Done;
}

// Doesn't try again: a picture that can't be saved fails the script at once.
State shot(const std::string& file)
{
    if (Director::get().getNextScene())
        return State::Playing; // it shows from the next frame on
    return saveFrame(file) ? State::Done : State::Failed;
}

// The table holds one `Tap`, but `plan` copies it, so each planned tap keeps track of its own
// finger.
std::map<std::string, Steps::Step>& known()
{
    static std::map<std::string, Steps::Step> steps {
        { "tap", Tap() },
        { "type", type },
        { "back", [](auto&) { return Input::back(), State::Done; } },
        { "until member", [](auto& name) { return visibleMember(name) ? State::Done : State::Playing; } },
        { "shot", shot },
        { "quit", [](auto&) { return Director::get().end(), State::Done; } },
    };
    return steps;
}

std::string trim(std::string_view text)
{
    auto begin = text.find_first_not_of(" \t\n");
    return begin == text.npos ? "" : std::string(text.substr(begin, text.find_last_not_of(" \t\n") - begin + 1));
}

}

// Replaces a step of the same name. Must be called before a script that uses the step is
// constructed, since names are looked up there.
void Steps::define(const std::string& name, Step step)
{
    known()[name] = std::move(step);
}

Steps::Steps(std::string_view text)
{
    // Stops at the first unknown step. Empty pieces are skipped, so a ";" at the end does no harm.
    while (!text.empty() && m_failure.empty()) {
        auto end = std::min(text.find(';'), text.size());
        if (auto step = trim(text.substr(0, end)); !step.empty() && !plan(step))
            m_failure = format("There is no step \"%s\"", step);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
}

bool Steps::plan(const std::string& text)
{
    double seconds = 0;
    // Tried before the table, so a defined step can't take over "wait" followed by a number.
    if (std::sscanf(text.c_str(), "wait %lf", &seconds) == 1) {
        m_steps.push_back({ text, {}, {}, seconds });
        return true;
    }
    // The names are tried in alphabetical order and the first match wins: a step named "until"
    // would also get "until member NAME". The space in the comparison keeps "tapestry" from
    // matching "tap".
    for (auto& [name, step] : known())
        if (text == name || text.starts_with(name + ' ')) {
            m_steps.push_back({ text, trim(std::string_view(text).substr(name.size())), step });
            return true;
        }
    return false;
}

Steps::State Steps::frame()
{
    auto& director = Director::get();
    // Read before the frame, so that an end during the frame or during the step below is noticed,
    // and only once.
    bool hadEnded = director.hasEnded();
    director.step(director.getAnimationInterval());
    m_waited += director.getAnimationInterval();
    if (!m_failure.empty())
        return State::Failed;
    // Reached one frame after the last step was done, so that its effects still get a frame.
    if (m_next == m_steps.size())
        return State::Done;

    auto& current = m_steps[m_next];
    // The tolerance makes up for rounding: 30 frames of 1/30 s may add up to slightly less than 1,
    // and "wait 1" would take a 31st.
    auto state = current.step                 ? current.step(current.argument)
        : m_waited + 0.001 >= current.seconds ? State::Done
                                              : State::Playing;
    if (state == State::Failed)
        m_failure = format("\"%s\" failed", current.text);
    else if (state == State::Playing && current.step && m_waited >= kPatience)
        m_failure = format("\"%s\" couldn't be done within %d s", current.text, int(kPatience));
    if (!m_failure.empty())
        return State::Failed;
    if (state == State::Done) {
        ++m_next;
        m_waited = 0;
    }
    // `m_next` has already moved on if the current step is done. Otherwise that step counts among
    // those left.
    if (director.hasEnded() && !hadEnded && current.text != "quit")
        failStepsLeft();
    return m_failure.empty() ? State::Playing : State::Failed;
}

// The program has ended by itself. Nobody misses a wait or a quit.
void Steps::failStepsLeft()
{
    for (size_t i = m_next; i < m_steps.size() && m_failure.empty(); ++i)
        if (m_steps[i].step && m_steps[i].text != "quit")
            m_failure = format("The program ended before \"%s\"", m_steps[i].text);
}

bool Steps::play()
{
    auto state = State::Playing;
    while (state == State::Playing)
        state = frame();
    return state == State::Done;
}

}
