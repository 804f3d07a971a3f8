/*
 * Builds sixty small pictures for each case and shows them in order to a fresh walk::Flashes,
 * which carries what it has seen from one look to the next. At the end, one number for brightness
 * and one for red must match the case exactly.
 */
#include "walk/flashes.h"

#include "engine/draw/image.h"

#include <algorithm>
#include <array>
#include <gtest/gtest.h>

using namespace engine;

// Each case lasts two seconds. The upper half of the picture changes between two colours the given number of times in
// each second.
TEST(Flashes, MoreThanThreeInASecondCount)
{
    using Colour = std::array<uint8_t, 3>;
    constexpr Colour kBlack {}, kWhite { 255, 255, 255 }, kPale { 240, 240, 240 }, kRed { 150, 0, 0 };
    const struct {
        Colour from, to;
        int flashes;
        double bright, red;
    } cases[] = { { kBlack, kWhite, 3, 0, 0 }, { kBlack, kWhite, 5, 0.5, 0 }, { kPale, kWhite, 5, 0, 0 },
        { kBlack, kRed, 5, 0, 0.5 } };
    for (auto& [from, to, flashes, bright, red] : cases) {
        walk::Flashes seen;
        for (int frame = 0; frame < 60; ++frame) {
            Image image { 32, 48, std::vector<uint8_t>(32 * 48 * 4) };
            // Thirty frames make a second. With 5 flashes the colour changes 10 times in it, so
            // frames 0 to 2 show `from` and 3 to 5 show `to`; with 3 flashes each colour lasts 5
            // frames.
            const auto& colour = frame * flashes * 2 / 30 % 2 ? to : from;
            for (size_t pixel = 0; pixel < 32 * 24; ++pixel)
                std::ranges::copy(colour, image.pixels.begin() + ptrdiff_t(pixel * 4));
            seen.look(image);
        }
        EXPECT_EQ(std::pair(seen.inBrightness(), seen.inRed()), std::pair(bright, red))
            << flashes << " to " << int(to[1]);
    }
}
