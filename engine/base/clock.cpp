#include "engine/base/clock.h"

#include <atomic>
#include <chrono>

namespace engine::Clock {

namespace {
std::atomic<double> stepped { -1 }; // the clocks' time, if it advances in steps; negative: the clocks run in real time
std::atomic<double> adjusted { 0 };

double realTime()
{
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

// Uses CLOCK_BOOTTIME, since CLOCK_MONOTONIC stands still while the device sleeps.
double sinceBoot()
{
    timespec time {};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}
}

double seconds()
{
    double time = stepped;
    return (time < 0 ? realTime() : time) + adjusted;
}

double steady()
{
    static const double booted = realTime() - sinceBoot();
    double time = stepped;
    return time < 0 ? booted + sinceBoot() : time;
}

void step(double seconds)
{
    stepped = steady() + seconds;
}

void adjust(double seconds)
{
    adjusted = adjusted + seconds;
}

tm local(int64_t seconds)
{
    const auto time = time_t(seconds);
    tm local {};
    localtime_r(&time, &local);
    return local;
}

}
