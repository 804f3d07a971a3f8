/*
 * Shows a number by moving strips of digits behind a clipping window. rollToNum splits the number,
 * starting with its last digit, and gives each wheel a target; the wheels then run their own
 * actions. initWithParam must come first because it creates the wheels. onExit removes them, so a
 * label that returns to the stage needs initWithParam again.
 */
#include "GameUI/common/NumberScrollLabel.h"

#include "engine/action/actions.h"
#include "engine/node/clipping.h"
#include "engine/text/bitmap_label.h"

#include <algorithm>

using namespace engine;

// Gives 0 for zero, so an unchanged number counts as having no changed digits.
static int digitsOf(int64_t number)
{
    return number > 0 ? int(std::to_string(number).size()) : 0;
}

NumberScrollLabelBase* NumberScrollLabelBase::label(int height, float scaleX, float scaleY, float duration)
{
    return make<NumberScrollLabelBase>(height, scaleX, scaleY, duration);
}

bool NumberScrollLabelBase::init(int height, float scaleX, float scaleY, float duration)
{
    m_height = float(height) * scaleY;
    m_step = float(height + 5) * scaleY;
    m_duration = duration;
    for (int digit = 0; digit < 10; ++digit) {
        auto* single = BitmapLabel::create(std::to_string(digit), "publish/font/zd_num_01.fnt");
        if (!single)
            return false;
        single->setAnchorPoint({ 0, 0 });
        single->setScale(scaleX, scaleY);
        single->setPositionY(-m_step * float(digit));
        addChild(single, 0, digit);
    }
    return true;
}

Point NumberScrollLabelBase::showing(int digit) const
{
    // Digit d lies d steps below the strip's origin, so the strip has to rise by the same
    // distance.
    return { getPositionX(), m_step * float(digit) - 2 };
}

void NumberScrollLabelBase::rollToNumber(int digit, bool spinIfSame, bool spin)
{
    const bool rolling = getRunningActionCount() > 0;
    const int from = std::exchange(m_digit, digit);
    stopAllActions();
    if (digit == from ? !spinIfSame : digit < from && !spin) {
        // stopAllActions may have stopped the wheel between two digits. So a wheel that was rolling has to move, even
        // if its digit stays the same.
        if (digit != from || rolling)
            runAction(MoveTo::create(m_duration, showing(digit)));
        return;
    }
    const Point top { getPositionX(), 0 };
    if (digit <= 2 && from > 7)
        setPosition(top);
    // Divides the time by the steps in each part. From 7 to 2 there are 5 steps, 3 of them to the
    // end of the strip, so the first move takes three fifths of the duration.
    const float toEnd = m_duration * float(10 - from) / float(digit - from + 10);
    runAction(Sequence::create(MoveTo::create(toEnd, showing(9) + Point { 0, m_height }), Place::create(top),
        MoveTo::create(m_duration - toEnd, showing(digit))));
}

void NumberScrollLabelBase::SetToNil()
{
    stopAllActions();
    m_digit = 0;
    setPosition(showing(0) - Point { 0, m_height });
}

void NumberScrollLabel::initWithParam(int count, int width, int height, float scaleX, float scaleY, float duration)
{
    dropWheels();
    const float wide = float(width) * scaleX;
    m_window = { { -float(count / 2) * wide, 0 }, { float(count) * wide + 10, float(height) * scaleY } };
    m_duration = duration;
    for (int i = 0; i < count; ++i) {
        auto* wheel = NumberScrollLabelBase::label(height, scaleX, scaleY, duration);
        if (!wheel)
            return;
        // The first wheel is the rightmost: for 4 wheels the factors are 1, 0, -1 and -2. The x
        // position must be set before SetToNil, which keeps it.
        wheel->setPositionX((wide - 8) * float(count - i - 1 - count / 2));
        wheel->SetToNil();
        addChild(wheel, 0, i);
        m_wheels.push_back(wheel);
    }
}

void NumberScrollLabel::rollToNum(int number)
{
    // From 1000 to 990 the difference has 2 digits and the new number has 3. So the last two
    // wheels turn even if their digit stays the same, and the fourth goes straight back from 1 to
    // 0. The subtraction uses 64 bits because the difference of two ints may not fit in an int.
    const int changed = digitsOf(std::abs(int64_t(number) - m_number)), spun = std::max(digitsOf(number), changed);
    m_number = number;
    for (int i = 0; auto* wheel : m_wheels) {
        if (number > 0)
            wheel->rollToNumber(number % 10, i < changed, i < spun);
        else
            wheel->SetToNil();
        number /= 10;
        ++i;
    }
    runAction(Sequence::create(
        Delay::create(m_duration + 0.5f), Call::create(Callback(this, &NumberScrollLabel::tellListener))));
}

void NumberScrollLabel::tellListener()
{
    if (m_listener)
        m_listener->onRollOver();
}

void NumberScrollLabel::visit()
{
    ScissorScope window(this, m_window);
    Node::visit();
}

void NumberScrollLabel::onExit()
{
    Node::onExit();
    dropWheels();
}

void NumberScrollLabel::dropWheels()
{
    for (auto* wheel : std::exchange(m_wheels, {}))
        wheel->removeFromParent();
    m_number = 0;
}
