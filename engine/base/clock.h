#pragma once

#include <cstdint>
#include <ctime>

namespace engine {

// Thread-safe. If the director runs in steps, as in tests, `seconds` and `steady` advance only with these steps.
namespace Clock {
// Device time in seconds since 1970: for dates, and for times that come from other clocks. It can jump: the player may
// set it, and the network corrects it.
double seconds();
// Seconds for measuring durations. Unlike `seconds`, they never jump when the device's clock is set. They also count
// while the device sleeps.
double steady();

// Called by the director for each step. After the first step, the clocks stand still between steps.
void step(double seconds);
// For tests: changes `seconds` as if the player had set the device's clock.
void adjust(double seconds);

// Converts a time to the player's time zone. The parameter isn't a time_t, since that has only 32 bits on older phones.
tm local(int64_t seconds);
}

}
