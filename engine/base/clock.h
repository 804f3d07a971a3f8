#pragma once

#include <cstdint>
#include <ctime>

namespace engine {

// While the director is stepped, both clocks advance with the steps. Any thread.
namespace Clock {
// Device time in seconds since 1970: for dates, and for times that come from other clocks. It can jump: the player may
// set it, and the network corrects it.
double seconds();
// For measuring durations: what `seconds` would be if the clock hadn't been set since the program's start. It also runs
// while the device sleeps.
double steady();

// Used by the director: from the first step on, time stands still between the steps.
void step(double seconds);
// As if the player had set the device's clock forward or back.
void adjust(double seconds);

// A moment in the player's time zone. Older phones' time_t has 32 bits only.
tm local(int64_t seconds);
}

}
