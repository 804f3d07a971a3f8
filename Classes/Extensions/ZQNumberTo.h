#pragma once

#include "engine/action/action.h"

// Rolls a number to another value: the value of a ZQNumberBMFont, the text of a label (always from 0), or the
// percentage of a bar.
//
//     bar->runAction(Sequence::create({ ZQNumberTo::create(0.25f, 100), ZQNumberFromTo::create(0.25f, 0, percent) }));
class ZQNumberTo : public engine::IntervalAction {
public:
    static ZQNumberTo* create(float duration, int to) { return engine::make<ZQNumberTo>(duration, to); }
    bool init(float duration, int to);

    void startWithTarget(engine::Node* target) override;
    void update(float t) override;
    engine::Action* copyWithZone() const override { return copied(create(m_duration, m_to)); }

protected:
    int m_from = 0, m_to = 0;
};

class ZQNumberFromTo : public ZQNumberTo {
public:
    static ZQNumberFromTo* create(float duration, int from, int to)
    {
        return engine::make<ZQNumberFromTo>(duration, from, to);
    }
    bool init(float duration, int from, int to);

    void startWithTarget(engine::Node* target) override { IntervalAction::startWithTarget(target); }
    engine::Action* copyWithZone() const override { return copied(create(m_duration, m_from, m_to)); }
    engine::Action* reverse() const override { return create(m_duration, m_to, m_from); }
};
