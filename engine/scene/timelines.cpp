/*
 * Plays the timelines of a scene file by writing values to its nodes. `run` picks a timeline and
 * `begin` shows its first values; `animate` then receives the passing time, and `advance` moves
 * on, follows the next timelines and reports those that ended. `show` does the writing, based on
 * the shared m_current, m_time and m_tween. A callback may call `run` or `stop` in the middle of
 * this, so m_runs is compared before and after a report, and a new run is left alone.
 */
#include "engine/scene/timelines.h"

#include "engine/action/scheduler.h"
#include "engine/base/log.h"
#include "engine/draw/nine_slice.h"
#include "engine/draw/sprite.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
constexpr double kRounding = 1e-5; // seconds; the rounding error when frame times are added up
constexpr float kShortest = 0.001f; // seconds: anything shorter counts as 0
// As Track::shown, it means that the node may not have the exact value of a key, so `show` has to
// write. No real index equals it.
constexpr size_t kNone = size_t(-1);
}

bool Timelines::init(Node* root, const std::string& path)
{
    m_root = root;
    m_path = path;
    return root;
}

Timelines* Timelines::of(const Node* node)
{
    return node ? as<Timelines>(node->getUserObject()) : nullptr;
}

int Timelines::number(const std::string& name) const
{
    auto found = std::ranges::find(m_timelines, name, &Timeline::name);
    return found == m_timelines.end() ? -1 : int(found - m_timelines.begin());
}

std::vector<std::pair<int, std::string>> Timelines::sequences() const
{
    std::vector<std::pair<int, std::string>> all;
    for (auto& timeline : m_timelines)
        all.emplace_back(int(all.size()), timeline.name);
    return all;
}

float Timelines::length(const std::string& name) const
{
    int index = number(name);
    return index < 0 ? 0 : m_timelines[size_t(index)].length;
}

int Timelines::run(const std::string& name, float tween)
{
    int index = number(name);
    if (index < 0) {
        flaw("%s has no timeline \"%s\"", m_path, name);
        // Only the latest unknown name is kept. Starting a known timeline or calling `stop` before
        // the report cancels it.
        m_missing = name;
        m_missingSince = Scheduler::get().frame();
        if (!isPlaying())
            play();
        return -1;
    }
    ++m_runs;
    m_missing.reset();
    m_tween = tween < kShortest ? 0 : tween;
    // The current values must be read before `begin`, which already writes to the nodes.
    if (m_tween > 0)
        for (auto& track : m_tracks)
            if (track.node)
                track.before = read(track.node, track.property);
    // With a tween of 0.5, the time runs from -0.5 to 0 before the timeline itself starts.
    begin(index, -m_tween);
    play();
    return index;
}

void Timelines::stop()
{
    ++m_runs;
    m_current = -1;
    m_missing.reset();
    halt();
}

void Timelines::begin(int timeline, double time)
{
    m_current = timeline;
    m_time = time;
    // An index into the previous timeline's keys could happen to match one in the new list, and
    // `show` would then skip the node.
    for (auto& track : m_tracks)
        track.shown = kNone;
    show();
}

void Timelines::animate(float dt)
{
    // A callback may drop the last other reference to this object.
    Ref<Timelines> keep(this);
    int run = m_runs;
    // Cleared before the report, so that the callback can pass another unknown name to `run`,
    // which then waits for a later frame.
    if (m_missing && m_missingSince != Scheduler::get().frame())
        report(*std::exchange(m_missing, {}));
    // A timeline that this callback started isn't advanced by the time of the current frame.
    if (run == m_runs && isRunning())
        advance(dt);
    // An unknown name needs a further frame for its report.
    if (!isRunning() && !m_missing)
        halt();
}

void Timelines::advance(float dt)
{
    int run = m_runs;
    m_time += dt;
    // One frame can end several timelines. For example, at 1.03 seconds in a timeline of length 1,
    // the next one starts at 0.03 and is checked in turn.
    while (run == m_runs && isRunning()) {
        auto& ended = m_timelines[size_t(m_current)];
        double left = m_time - ended.length;
        if (left < -kRounding)
            break;
        // `left` may be slightly below 0, and with the old m_tween, `show` would take that for a
        // tween.
        m_tween = 0;
        if (ended.next >= 0) {
            // A timeline of length 0 lasts one frame. Otherwise, this loop would never end when such a timeline repeats
            // itself.
            bool isShort = m_timelines[size_t(ended.next)].length < kShortest;
            begin(ended.next, isShort ? 0 : left);
            // The next timeline is already running, so the callback can replace or stop it, which
            // also ends this loop.
            report(ended.name);
            if (isShort)
                return;
        } else {
            // Must come before m_current is reset, since `show` uses it as an index.
            show();
            m_current = -1;
            report(ended.name);
        }
    }
    if (run == m_runs && isRunning())
        show();
}

void Timelines::report(const std::string& name)
{
    auto completed = m_completed; // copied, since the callback may set another one
    completed(m_root, name);
}

void Timelines::show()
{
    bool tweening = m_time < 0 && m_tween > 0;
    // A tween leads to the values for time 0.
    float time = std::max(float(m_time), 0.0f);
    for (auto& track : m_tracks) {
        auto& keys = track.keys[size_t(m_current)];
        bool holds = track.property == Property::Visible || track.property == Property::Frame;
        auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
        // The number of keys reached so far; a key at exactly this time counts.
        size_t at = size_t(next - keys.begin());
        bool moves = !holds && next != keys.begin() && next != keys.end();
        if (!track.node || (!moves && !tweening && track.shown == at))
            continue;

        // Without keys, the value from the file applies. Before the first key, a property that can
        // be mixed takes that key's value, but Visible and Frame keep the file's.
        const Value* value = &track.fromFile;
        if (next != keys.begin())
            value = &std::prev(next)->value;
        else if (!holds && next != keys.end())
            value = &next->value;
        Value mixed;
        if (moves) {
            auto& from = *std::prev(next);
            // The divisor is above 0, because upper_bound found a key later than `time`. Scales of
            // 0.5 at 0 and 1 at 0.3 give 0.75 at 0.15.
            mixed = mix(from.value, next->value, (time - from.time) / (next->time - from.time));
            value = &mixed;
        }
        if (tweening && !holds) {
            // With m_tween 0.5 and m_time -0.25, the factor is 0.5, halfway from the old value.
            mixed = mix(track.before, *value, float(1 + m_time / m_tween));
            value = &mixed;
        }
        track.shown = tweening || moves ? kNone : at;
        write(track.node, track.property, *value);
    }
}

Timelines::Value Timelines::mix(const Value& a, const Value& b, float t)
{
    Value value;
    for (size_t i = 0; i < value.numbers.size(); ++i)
        value.numbers[i] = std::lerp(a.numbers[i], b.numbers[i], t);
    return value;
}

Timelines::Value Timelines::read(Node* node, Property property)
{
    switch (property) {
    case Property::Position: return { { node->getPositionX(), node->getPositionY() }, {} };
    case Property::Scale: return { { node->getScaleX(), node->getScaleY() }, {} };
    case Property::Rotation: return { { node->getRotation() }, {} };
    case Property::Opacity: return { { float(node->getOpacity()) }, {} };
    case Property::Color: {
        Color color = node->getColor();
        return { { float(color.r), float(color.g), float(color.b) }, {} };
    }
    case Property::Visible: return { { float(node->isVisible()) }, {} };
    case Property::Frame:
        if (auto* sprite = as<Sprite>(node))
            return { {}, sprite->getFrame() };
        if (auto* slice = as<NineSlice>(node))
            return { {}, slice->getFrame() };
    }
    // Reached for the frame of a node that is neither a Sprite nor a NineSlice.
    return {};
}

void Timelines::write(Node* node, Property property, const Value& value)
{
    // Properties with fewer numbers ignore the rest. Mixing yields fractions, so opacity and color
    // are rounded: 127.6 becomes 128.
    auto [x, y, z] = value.numbers;
    switch (property) {
    case Property::Position: node->setPosition(x, y); break;
    case Property::Scale: node->setScale(x, y); break;
    case Property::Rotation: node->setRotation(x); break;
    case Property::Opacity: node->setOpacity(int(std::lround(x))); break;
    case Property::Color:
        node->setColor({ uint8_t(std::lround(x)), uint8_t(std::lround(y)), uint8_t(std::lround(z)) });
        break;
    case Property::Visible: node->setVisible(x != 0); break;
    case Property::Frame:
        if (auto* sprite = as<Sprite>(node))
            sprite->setFrame(value.frame);
        else if (auto* slice = as<NineSlice>(node))
            slice->setFrame(value.frame);
    }
}

}
