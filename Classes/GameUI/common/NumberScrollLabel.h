#pragma once

#include "engine/node/node.h"

class INumberScrollCallBacker : public engine::Delegate {
public:
    virtual void onRollOver() = 0;
};

// One wheel of a NumberScrollLabel. It's a strip with the digits 0 to 9, from top to bottom, which moves behind the
// label's window.
class NumberScrollLabelBase : public engine::Node {
public:
    static NumberScrollLabelBase* label(int height, float scaleX, float scaleY, float duration);
    using Node::init;
    bool init(int height, float scaleX, float scaleY, float duration);

    // Turns the wheel to `digit`. Normally the wheel first turns up to 9, and then starts again from 0, even on the way
    // from 3 to 5. If `spin` is false, the wheel turns straight back to a lower digit. If `spinIfSame` is false, the
    // wheel stays where it is if it already shows `digit`.
    void rollToNumber(int digit, bool spinIfSame, bool spin);
    void SetToNil(); // shows nothing; the digit counts as 0

private:
    engine::Point showing(int digit) const; // the position of the strip at which this digit is visible

    float m_height = 0, m_step = 0; // the height of a digit, and the distance between two digits
    float m_duration = 0;
    int m_digit = 0;
};

// Shows a number on a row of wheels, like a mechanical counter. Its origin is in the middle of its lower edge. Nothing
// in the game uses it.
class NumberScrollLabel : public engine::Node {
public:
    static NumberScrollLabel* create() { return engine::make<NumberScrollLabel>(); }
    // Creates `count` blank wheels for digits of this size. They're removed when the label leaves the stage.
    void initWithParam(int count, int width, int height, float scaleX, float scaleY, float duration);

    // 0 is shown as blank wheels; if the number has too many digits, only the last ones are shown.
    void rollToNum(int number);
    // The listener is notified at the end of each roll.
    void registeRollCallBacker(INumberScrollCallBacker* listener) { m_listener = listener; }

    void visit() override;
    void onExit() override;

private:
    void dropWheels();
    void tellListener();

    std::vector<NumberScrollLabelBase*> m_wheels; // child nodes; the last digit's wheel comes first
    engine::Rect m_window;
    float m_duration = 0;
    int m_number = 0;
    engine::WeakRef<INumberScrollCallBacker> m_listener;
};
