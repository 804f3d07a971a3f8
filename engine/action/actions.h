#pragma once

#include "engine/action/action.h"

namespace engine {

// If several `By` actions run on a node at the same time, their changes add up. `To` actions end exactly on their
// target value.

// Adds a `By` action's change to a value step by step. Keeps what other code adds to the value meanwhile. If nothing
// else changes the value, the final one is exact.
template <class Value>
class RelativeChange {
public:
    void begin(Value now) { m_start = m_last = now; }
    Value add(Value now, Value change)
    {
        m_start = m_start + (now - m_last);
        return m_last = m_start + change;
    }

private:
    Value m_start {}, m_last {};
};

class Place : public IntervalAction {
public:
    static Place* create(Point position);
    void update(float t) override;
    Action* copyWithZone() const override;

private:
    Point m_position;
};

class MoveBy : public IntervalAction {
public:
    static MoveBy* create(float duration, Point delta);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    Point m_delta;
    RelativeChange<Point> m_share;
};

class MoveTo : public IntervalAction {
public:
    static MoveTo* create(float duration, Point position);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;

private:
    Point m_start, m_end;
};

// Moves the node in `jumps` hops, each `height` points high.
class JumpBy : public IntervalAction {
public:
    static JumpBy* create(float duration, Point delta, float height, int jumps);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    Point m_delta;
    RelativeChange<Point> m_share;
    float m_height = 0;
    int m_jumps = 1;
};

class JumpTo : public IntervalAction {
public:
    static JumpTo* create(float duration, Point position, float height, int jumps);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;

private:
    Point m_start, m_end;
    float m_height = 0;
    int m_jumps = 1;
};

// Points in the space of the node's parent.
struct BezierConfig {
    Point endPosition;
    Point controlPoint1;
    Point controlPoint2;
};

class BezierTo : public IntervalAction {
public:
    static BezierTo* create(float duration, const BezierConfig& config);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;

private:
    Point m_start;
    BezierConfig m_config;
};

class ScaleTo : public IntervalAction {
public:
    static ScaleTo* create(float duration, float scale) { return create(duration, scale, scale); }
    static ScaleTo* create(float duration, float x, float y);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;

private:
    Point m_start, m_end;
};

class ScaleBy : public IntervalAction { // multiplies the current scale
public:
    static ScaleBy* create(float duration, float scale) { return create(duration, scale, scale); }
    static ScaleBy* create(float duration, float x, float y);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    Point m_factor { 1, 1 };
    Point m_start, m_last;
};

class RotateTo : public IntervalAction { // turns the shorter way round
public:
    static RotateTo* create(float duration, float degrees);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;

private:
    float m_start = 0, m_end = 0, m_delta = 0;
};

class RotateBy : public IntervalAction {
public:
    static RotateBy* create(float duration, float degrees);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    float m_delta = 0;
    RelativeChange<float> m_share;
};

class SkewBy : public IntervalAction {
public:
    static SkewBy* create(float duration, float x, float y);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    Point m_delta;
    RelativeChange<Point> m_share;
};

class FadeTo : public IntervalAction {
public:
    static FadeTo* create(float duration, int opacity);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;

protected:
    int m_start = 0, m_end = 0;
};

class FadeIn : public FadeTo { // fades to full opacity
public:
    static FadeIn* create(float duration);
    Action* copyWithZone() const override;
    Action* reverse() const override;
};

class FadeOut : public FadeTo { // fades to opacity 0
public:
    static FadeOut* create(float duration);
    Action* copyWithZone() const override;
    Action* reverse() const override;
};

class TintTo : public IntervalAction {
public:
    static TintTo* create(float duration, int red, int green, int blue);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;

private:
    Color m_start, m_end;
};

class TintBy : public IntervalAction {
public:
    static TintBy* create(float duration, int red, int green, int blue);
    void startWithTarget(Node* target) override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    int m_delta[3] {};
    int m_applied[3] {};
};

class Blink : public IntervalAction {
public:
    static Blink* create(float duration, int blinks);
    void startWithTarget(Node* target) override;
    void stop() override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    int m_blinks = 0;
    bool m_wasVisible = true;
};

class ProgressFromTo : public IntervalAction { // for ProgressTimer nodes
public:
    static ProgressFromTo* create(float duration, float from, float to);
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

protected:
    float m_from = 0, m_to = 0;
};

class ProgressTo : public ProgressFromTo {
public:
    static ProgressTo* create(float duration, float percentage);
    void startWithTarget(Node* target) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;
};

class Delay : public IntervalAction {
public:
    static Delay* create(float duration);
    void update(float t) override { }
    Action* copyWithZone() const override;
    Action* reverse() const override;
};

// Calls `void f()`, `void f(Node* node)` or `void f(Node* node, void* data)`. A lambda can capture its own data.
class Call : public IntervalAction {
public:
    static Call* create(const Callback<void()>& function);
    static Call* create(const Callback<void(Node*)>& function);
    static Call* create(const Callback<void(Node*, void*)>& function, void* data);
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    Callback<void()> m_plain;
    Callback<void(Node*)> m_node;
    Callback<void(Node*, void*)> m_data;
    void* m_argument = nullptr;
};

class RemoveSelf : public IntervalAction {
public:
    static RemoveSelf* create(bool cleanup = true);
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    bool m_cleanup = true;
};

// Sequence, Repeat and Spawn accept only actions with a duration. Others, such as RepeatForever, are left out and
// logged. Null pointers are skipped.

// Runs actions one after the other. If one ends before the frame does, the next one gets the rest of the frame's time.
class Sequence : public IntervalAction {
public:
    static Sequence* create(const std::vector<Action*>& actions) { return make<Sequence>(actions, 1); }
    template <class... More>
    static Sequence* create(Action* first, More*... more)
    {
        return create(std::vector<Action*> { first, more... });
    }
    bool init(const std::vector<Action*>& actions, int rounds);
    void startWithTarget(Node* target) override;
    void stop() override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    IntervalAction* current() const;

    std::vector<Ref<IntervalAction>> m_actions;
    int m_rounds = 1;
    size_t m_step = 0; // index of the current step, counted through all rounds
    double m_begin = 0; // when the current step began
    // Counts starts and stops, so that `update` notices if one of its actions restarts or stops the sequence itself.
    int m_runs = 0;
};

// Runs the same action several times. If `times` is 0, it ends at once.
class Repeat : public Sequence {
public:
    static Repeat* create(Action* action, int times);
};

// Runs actions at the same time, and ends when the longest of them ends.
class Spawn : public IntervalAction {
public:
    static Spawn* create(const std::vector<Action*>& actions) { return make<Spawn>(actions); }
    template <class... More>
    static Spawn* create(Action* first, More*... more)
    {
        return create(std::vector<Action*> { first, more... });
    }
    bool init(const std::vector<Action*>& actions);
    void startWithTarget(Node* target) override;
    void stop() override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    struct Part {
        Ref<IntervalAction> action;
        bool running = false;
    };
    std::vector<Part> m_parts;
    int m_runs = 0; // counts starts and stops, so that `update` notices if an inner action restarts or stops this one
};

class RepeatForever : public Action { // starts at most one round a frame
public:
    static RepeatForever* create(Action* action) { return make<RepeatForever>(action); }
    bool init(Action* action);
    void startWithTarget(Node* target) override;
    void stop() override;
    bool isDone() const override { return false; }
    float step(float dt) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

private:
    Ref<Action> m_action;
    bool m_fresh = false; // true until the first step of the first round
    int m_runs = 0; // counts starts and stops, so that `step` notices if the inner action restarts or stops this one
};

// Changes the pace of a timed action. The last step has t = 1 exactly, even if the curve ends elsewhere. `reverse` also
// mirrors the curve: if the action begins slowly, the reversed one ends slowly.
class Ease : public IntervalAction {
public:
    using Curve = float (*)(float t, float rate);

    void startWithTarget(Node* target) override;
    void stop() override;
    void update(float t) override;
    Action* copyWithZone() const override;
    Action* reverse() const override;

protected:
    // Returns null if `inner` has no duration.
    static Ease* ease(Action* inner, Curve curve, float rate = 1, bool mirrored = false);

private:
    Ref<IntervalAction> m_inner;
    Curve m_curve = nullptr;
    float m_rate = 1;
    bool m_mirrored = false;
};

struct EaseIn : Ease { // the curve is t^rate
    static Ease* create(Action* action, float rate);
};
struct EaseOut : Ease { // the curve is t^(1 / rate)
    static Ease* create(Action* action, float rate);
};
struct ExpIn : Ease { // the curve is 2^(10 (t - 1))
    static Ease* create(Action* action);
};
struct ExpOut : Ease { // the curve is 1 - 2^(-10 t)
    static Ease* create(Action* action);
};
struct BackIn : Ease { // the curve is t² (2.70158 t - 1.70158)
    static Ease* create(Action* action);
};
struct BounceIn : Ease {
    static Ease* create(Action* action);
};
struct BounceOut : Ease {
    static Ease* create(Action* action);
};

}
