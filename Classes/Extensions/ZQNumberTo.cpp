#include "Extensions/ZQNumberTo.h"

#include "engine/draw/progress_timer.h"
#include "engine/text/label.h"
#include "Extensions/ZQNumberBMFont.h"

using namespace engine;

bool ZQNumberTo::init(float duration, int to)
{
    m_to = to;
    return initWithDuration(duration);
}

void ZQNumberTo::startWithTarget(Node* target)
{
    IntervalAction::startWithTarget(target);
    m_from = 0;
    if (auto* number = as<ZQNumberBMFont>(target))
        m_from = number->getValue();
    else if (auto* bar = as<ProgressTimer>(target))
        m_from = int(bar->getPercentage());
}

void ZQNumberTo::update(float t)
{
    auto value = double(m_from) + (double(m_to) - m_from) * t;
    if (auto* number = as<ZQNumberBMFont>(getTarget()))
        number->setValue(int(value));
    else if (auto* label = as<Label>(getTarget()))
        label->setString(std::to_string(int(value)));
    else if (auto* bar = as<ProgressTimer>(getTarget()))
        bar->setPercentage(float(value));
}

bool ZQNumberFromTo::init(float duration, int from, int to)
{
    m_from = from;
    return ZQNumberTo::init(duration, to);
}
