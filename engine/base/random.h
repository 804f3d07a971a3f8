#pragma once

#include <cstdint>
#include <functional>

namespace engine {

// One generator with the numbers of srand48 and lrand48 on every platform.
namespace Random {
void seed(int32_t seed);
int32_t next(); // 0 to 2^31 - 1
void replace(std::function<int32_t()> source); // for tests; null brings the generator back
}

}
