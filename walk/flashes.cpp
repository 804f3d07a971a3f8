#include "walk/flashes.h"

#include "engine/draw/image.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

using namespace engine;

namespace walk {

namespace {

constexpr int kColumns = 16, kRows = 24;
constexpr uint32_t kSecond = (1u << 30) - 1;
constexpr int kTurnsOfFourFlashes = 8;

struct Light {
    float red = 0, green = 0, blue = 0;
};

// Returns the average colour of one square of the picture. To save time, reads only a quarter of the square's pixels.
Light averageOf(const Image& frame, int column, int row)
{
    static const auto linear = [] {
        std::array<float, 256> values;
        for (int i = 0; i < 256; ++i)
            values[size_t(i)] = i <= 10 ? float(i) / 255 / 12.92f : std::pow((float(i) / 255 + 0.055f) / 1.055f, 2.4f);
        return values;
    }();
    Light sum;
    float count = 0;
    for (int y = row * frame.height / kRows; y < (row + 1) * frame.height / kRows; y += 2)
        for (int x = column * frame.width / kColumns; x < (column + 1) * frame.width / kColumns; x += 2, ++count) {
            const auto* pixel = &frame.pixels[size_t(y * frame.width + x) * 4];
            sum.red += linear[pixel[0]];
            sum.green += linear[pixel[1]];
            sum.blue += linear[pixel[2]];
        }
    return { sum.red / count, sum.green / count, sum.blue / count };
}

float brightnessOf(const Light& light)
{
    return 0.2126f * light.red + 0.7152f * light.green + 0.0722f * light.blue;
}

// Returns how red the colour is, or 0 if the red isn't saturated, because only saturated red counts.
float rednessOf(const Light& light)
{
    const float others = light.green + light.blue;
    return light.red >= 0.8f * (light.red + others) ? std::max(light.red - others, 0.0f) : 0;
}

}

// Adds the signal's next value, and notes whether the signal has changed direction. A change between two very bright
// values doesn't count.
void Flashes::Signal::follow(float now, float leastChange, float darkest)
{
    m_turns = m_turns << 1 & kSecond;
    const float back = m_rises ? m_furthest - now : now - m_furthest;
    if (back >= leastChange && std::min(now, m_furthest) < darkest) {
        m_rises = !m_rises;
        m_turns |= 1;
    } else if (back > 0)
        return;
    m_furthest = now;
}

bool Flashes::Signal::flashes() const
{
    return std::popcount(m_turns) >= kTurnsOfFourFlashes;
}

void Flashes::look(const Image& frame)
{
    m_squares.resize(kColumns * kRows);
    int bright = 0, red = 0;
    for (int i = 0; i < kColumns * kRows; ++i) {
        auto& square = m_squares[size_t(i)];
        const auto light = averageOf(frame, i % kColumns, i / kColumns);
        square.brightness.follow(brightnessOf(light), 0.1f, 0.8f);
        square.red.follow(rednessOf(light), 20 / 320.0f, 1);
        bright += square.brightness.flashes();
        red += square.red.flashes();
    }
    m_inBrightness = std::max(m_inBrightness, double(bright) / (kColumns * kRows));
    m_inRed = std::max(m_inRed, double(red) / (kColumns * kRows));
}

}
