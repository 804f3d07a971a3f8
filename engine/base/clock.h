#pragma once

#include <cstdint>
#include <ctime>

namespace engine {

// While the director is stepped, both times move with the steps. Any thread.
namespace Clock {
// Device time in seconds since 1970: for dates, and for moments that others name by theirs. The player sets it as he
// likes, and the network corrects it.
double seconds();
// What `seconds` would be if nobody had set the clock since the program's start: for all that lasts a while. It also
// goes on while the device sleeps.
double steady();

// Used by the director: from the first step on, time stands still between the steps.
void step(double seconds);
// As if somebody had set the device's clock forward, or back.
void adjust(double seconds);

// A moment in the player's time zone. Older phones' time_t has 32 bits only.
tm local(int64_t seconds);
}

}
