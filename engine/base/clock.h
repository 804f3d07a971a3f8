#pragma once

#include <cstdint>
#include <ctime>

namespace engine {

namespace Clock {
// Device time in seconds since 1970. While the director is stepped, it moves with the steps. Any thread.
double seconds();
// Used by the director: from the first step on, time stands still between the steps.
void step(double seconds);
// A moment in the player's time zone. Older phones' time_t has 32 bits only.
tm local(int64_t seconds);
}

}
