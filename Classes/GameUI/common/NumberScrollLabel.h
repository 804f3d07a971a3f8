#pragma once

#include "engine/node/node.h"

class INumberScrollCallBacker : public engine::Delegate {
public:
    virtual void onRollOver() = 0;
};

// One wheel of a NumberScrollLabel: a strip of the ten digits, 0 on top, that moves behind the label's window.
class NumberScrollLabelBase : public engine::Node {
public:
    static NumberScrollLabelBase* label(int height, float scaleX, float scaleY, float duration);
    using Node::init;
    bool init(int height, float scaleX, float scaleY, float duration);

    // To a higher digit it always spins, that is, it rolls past 9; to a lower one only with `spin`.
    void rollToNumber(int digit, bool spinIfSame, bool spin);
    void SetToNil(); // shows nothing, and counts as 0

private:
    engine::Point showing(int digit) const; // the strip's position that shows this digit

    float m_height = 0, m_step = 0; // the height of a digit, and the distance from one to the next
    float m_duration = 0;
    int m_digit = 0;
};

// A number as a row of wheels, like a mechanical counter. Its origin is in the middle of its lower edge. Nothing in the
// game uses it.
class NumberScrollLabel : public engine::Node {
public:
    static NumberScrollLabel* create() { return engine::make<NumberScrollLabel>(); }
    // Creates `count` blank wheels for digits of this size. They're removed when the label leaves the stage.
    void initWithParam(int count, int width, int height, float scaleX, float scaleY, float duration);

    void rollToNum(int number); // 0 has no digits; of too many, the lowest are shown
    void registeRollCallBacker(INumberScrollCallBacker* listener) { m_listener = listener; } // notified after a roll

    void visit() override;
    void onExit() override;

private:
    void dropWheels();
    void tellListener();

    std::vector<NumberScrollLabelBase*> m_wheels; // children, the units first
    engine::Rect m_window;
    float m_duration = 0;
    int m_number = 0;
    engine::WeakRef<INumberScrollCallBacker> m_listener;
};
