#include "engine/app/steps.h"

#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/input/input.h"
#include "engine/node/node.h"
#include "engine/ui/control.h"

#include <cstdio>
#include <map>
#include <utility>

namespace engine {

namespace {

using State = Steps::State;
constexpr double kPatience = 60; // seconds

Node* visibleMember(const std::string& name)
{
    auto* node = findMember(name);
    return node && node->hasVisibleParents() ? node : nullptr;
}

bool canTap(Node* node)
{
    auto* control = as<Control>(node);
    return !control || (control->isEnabled() && control->isTouchEnabled() && control->hasAllowTouchParents());
}

Point middle(Node* node)
{
    auto size = node->getContentSize();
    return node->toWorldSpace({ size.width / 2, size.height / 2 });
}

// The finger goes down in one frame and up in the next. A control that didn't notice it is covered by something:
// the finger leaves without a click, and tries again.
struct Tap {
    WeakRef<Control> touched;

    State operator()(const std::string& where)
    {
        if (float x, y; std::sscanf(where.c_str(), "%f,%f", &x, &y) == 2) {
            Input::tap(Point { x, y });
            return State::Done;
        }
        if (auto* control = std::exchange(touched, nullptr).get()) {
            bool noticed = control->isPressed() || !canTap(control); // its handler may have switched it off
            noticed ? Input::release(middle(control)) : Input::cancel();
            return noticed ? State::Done : State::Playing;
        }
        auto* node = visibleMember(where);
        if (!node || !canTap(node))
            return State::Playing;
        touched = as<Control>(node);
        if (touched) {
            Input::press(middle(node));
            return State::Playing;
        }
        Input::tap(node);
        return State::Done;
    }
};

State shot(const std::string& file)
{
    if (Director::get().getNextScene())
        return State::Playing; // it shows from the next frame on
    return saveFrame(file) ? State::Done : State::Failed;
}

std::map<std::string, Steps::Step>& known()
{
    static std::map<std::string, Steps::Step> steps {
        { "tap", Tap() },
        { "type", [](auto& text) { return Input::type(text), State::Done; } },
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

void Steps::define(const std::string& name, Step step)
{
    known()[name] = std::move(step);
}

Steps::Steps(std::string_view text)
{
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
    if (std::sscanf(text.c_str(), "wait %lf", &seconds) == 1) {
        m_steps.push_back({ text, {}, {}, seconds });
        return true;
    }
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
    director.step(director.getAnimationInterval());
    m_waited += director.getAnimationInterval();
    if (!m_failure.empty())
        return State::Failed;
    if (m_next == m_steps.size())
        return State::Done;

    auto& current = m_steps[m_next];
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
    return State::Playing;
}

bool Steps::play()
{
    auto state = State::Playing;
    while (state == State::Playing)
        state = frame();
    return state == State::Done;
}

}
