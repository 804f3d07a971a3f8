#pragma once

#include <cstdint>
#include <functional>

namespace engine {

// A random number generator with the same results as srand48 and lrand48, on every platform.
namespace Random {
void seed(int32_t seed);
int32_t next(); // 0 to 2^31 - 1
void replace(std::function<int32_t()> source); // for tests; null restores the generator
}

}
