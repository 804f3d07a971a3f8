#pragma once

namespace engine {

namespace Clock {
// Device time in seconds since 1970. While the director is stepped, it moves with the steps. Any thread.
double seconds();
// Used by the director: from the first step on, time stands still between the steps.
void step(double seconds);
}

}
