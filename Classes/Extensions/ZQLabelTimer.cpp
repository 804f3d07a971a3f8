#include "Extensions/ZQLabelTimer.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Base/TimeText.h"
#include "engine/base/clock.h"
#include "Extensions/WidgetLoader.h"

#include <algorithm>
#include <cstdlib>

using namespace engine;

namespace {
// In seconds. Smaller differences between the clock and the frame times are ignored, because they would add up and make
// the countdown run fast.
constexpr float kJitter = 0.5f;
}

void ZQLabelTimer::setCountDown(int seconds)
{
    // If `seconds` is nearly the time that is left, the caller has only set the same end time again, and the countdown
    // continues unchanged. `m_left` isn't updated while the game is in the background, so the seconds since the last
    // update are subtracted.
    const int left = m_left - int(Clock::steady() - m_lastTick);
    if (left > 0 && seconds > 0 && std::abs(left - seconds) <= 1)
        return show();
    m_left = seconds > 0 ? seconds : 0;
    show();
    if (m_left > 0) {
        m_late = 0;
        m_lastTick = Clock::steady();
        unschedule(&ZQLabelTimer::updateLabel);
        schedule(&ZQLabelTimer::updateLabel, 1.f);
    }
}

// Each call comes a little late, with the first frame after a full second. The delay is subtracted from the time until
// the next call, so that the countdown doesn't fall behind. `waited` doesn't include the time that the game spent in
// the background, so that time is taken from the device's clock.
void ZQLabelTimer::updateLabel(float waited)
{
    if (m_left > 0) {
        auto now = Clock::steady();
        if (auto byClock = float(now - std::exchange(m_lastTick, now)); byClock > waited + kJitter)
            waited = byClock;
        int passed = std::max(int(m_late + waited), 1);
        m_late += waited - float(passed);
        m_left = std::max(m_left - passed, 0);
        schedule(&ZQLabelTimer::updateLabel, 1 - m_late);
        return show();
    }
    unschedule(&ZQLabelTimer::updateLabel);
    if (m_listener)
        m_listener->onTimeOver(getTag());
}

void ZQLabelTimer::setLabel(int hours, int minutes, int seconds)
{
    auto text = [](STR_CONST id) { return StringManager::GetString(id); };
    switch (m_type) {
    case kTimerClock: return setString(clockText(hours * 3600 + minutes * 60 + seconds));
    case kTimerWords:
        return setString(format("%02d%s%02d%s%02d%s", hours, text(kTextTimerHours), minutes, text(kTextTimerMinutes),
            seconds, text(kTextTimerSeconds)));
    case kTimerSeconds:
        return setString(format("%d%s", hours * 3600 + minutes * 60 + seconds, text(kTextTimerSeconds)));
    }
}

std::shared_ptr<NodeLoader> labelTimerLoader()
{
    return std::make_shared<WidgetLoader<ZQLabelTimer, LabelLoader>>();
}
