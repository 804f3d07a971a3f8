/*
 * Steps a 48-bit linear congruential state that `seed` sets and `next` advances, unless `replace`
 * has put in another source.
 */
#include "engine/base/random.h"

#include <utility>

namespace engine::Random {

namespace {
// The constants of the 48-bit generator behind lrand48.
constexpr uint64_t kFactor = 0x5DEECE66D, kSummand = 0xB, kMask = (uint64_t(1) << 48) - 1;
constexpr uint64_t kLowBitsOfSeed = 0x330E;

uint64_t state = kLowBitsOfSeed;

std::function<int32_t()>& replacement()
{
    static auto* source = new std::function<int32_t()>;
    return *source;
}
}

void seed(int32_t seed)
{
    state = uint64_t(uint32_t(seed)) << 16 | kLowBitsOfSeed;
}

int32_t next()
{
    if (replacement())
        return replacement()();
    state = (state * kFactor + kSummand) & kMask;
    // Keeps the top 31 of the 48 bits, so the result is never negative.
    return int32_t(state >> 17);
}

void replace(std::function<int32_t()> source)
{
    replacement() = std::move(source);
}

}
