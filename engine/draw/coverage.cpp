#include "engine/draw/coverage.h"

#include "engine/draw/image.h"

#include <algorithm>
#include <unordered_map>

namespace engine {

namespace {
auto& coverages = *new std::unordered_map<const Texture*, Coverage>;
}

const Coverage* Coverage::of(const Texture* texture)
{
    auto known = coverages.find(texture);
    return known == coverages.end() ? nullptr : &known->second;
}

void Coverage::remember(const Texture* texture, Coverage coverage)
{
    coverages.insert_or_assign(texture, std::move(coverage));
}

void Coverage::forget(const Texture* texture)
{
    coverages.erase(texture);
}

Coverage::Coverage(const Image& image)
    : m_columns((image.width + kSide - 1) / kSide)
    , m_rows((image.height + kSide - 1) / kSide)
{
    m_squares.reserve(size_t(m_columns) * m_rows);
    std::vector<uint8_t> least, greatest; // of a row of squares
    for (int row = 0; row < m_rows; ++row) {
        least.assign(size_t(m_columns), 255);
        greatest.assign(size_t(m_columns), 0);
        for (int y = row * kSide; y < std::min((row + 1) * kSide, image.height); ++y) {
            auto* alpha = &image.pixels[size_t(y) * image.width * 4 + 3];
            for (int x = 0; x < image.width; ++x, alpha += 4) {
                auto square = size_t(x / kSide);
                least[square] = std::min(least[square], *alpha);
                greatest[square] = std::max(greatest[square], *alpha);
            }
        }
        for (size_t i = 0; i < least.size(); ++i)
            m_squares.push_back(least[i] == kWhole ? kWhole : std::min<uint8_t>(greatest[i], kWhole - 1));
    }
    m_least = m_squares.empty() ? 0 : *std::ranges::min_element(m_squares);
    if (isOpaque())
        m_squares = {};
}

uint8_t Coverage::of(int left, int top, int right, int bottom) const
{
    if (m_squares.empty())
        return m_least;
    auto column = [this](int x) { return std::clamp(x / kSide, 0, m_columns - 1); };
    auto row = [this](int y) { return std::clamp(y / kSide, 0, m_rows - 1); };
    uint8_t least = kWhole, greatest = 0;
    for (int y = row(top); y <= row(bottom); ++y) {
        auto* first = &m_squares[size_t(y) * m_columns];
        auto [low, high] = std::minmax_element(first + column(left), first + column(right) + 1);
        least = std::min(least, *low);
        greatest = std::max(greatest, *high);
    }
    return least == kWhole ? kWhole : std::min<uint8_t>(greatest, kWhole - 1);
}

}
