#include "engine/base/clock.h"

#include <atomic>
#include <chrono>

namespace engine::Clock {

namespace {
std::atomic<double> stepped { -1 }; // below 0: real time

double realTime()
{
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}
}

double seconds()
{
    double time = stepped;
    return time < 0 ? realTime() : time;
}

void step(double seconds)
{
    stepped = Clock::seconds() + seconds;
}

tm local(int64_t seconds)
{
    const auto time = time_t(seconds);
    tm local {};
    localtime_r(&time, &local);
    return local;
}

}
