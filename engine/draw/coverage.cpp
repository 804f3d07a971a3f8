/*
 * Condenses a picture's alpha channel into one byte per square, so that a rectangle can be checked
 * without reading its pixels. The results are kept in a map under the texture's address, which
 * doesn't keep the texture alive. An entry stays until `forget` erases it, and pointers to it are
 * valid only that long.
 */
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
    for (int top = 0; top < image.height; top += kSide)
        for (int left = 0; left < image.width; left += kSide) {
            // Squares at the right and bottom edges may be smaller: a width of 10 gives 3 columns,
            // the last one 2 pixels wide.
            const int rows = std::min(kSide, image.height - top), columns = std::min(kSide, image.width - left);
            auto* alpha = &image.pixels[(size_t(top) * image.width + left) * 4 + 3];
            uint8_t least = 255, greatest = 0;
            for (int y = 0; y < rows; ++y, alpha += size_t(image.width) * 4)
                for (int x = 0; x < columns; ++x) {
                    least = std::min(least, alpha[4 * x]);
                    greatest = std::max(greatest, alpha[4 * x]);
                }
            // A square with alphas from 0 to 255 is stored as 254, since 255 must mean that no
            // pixel lets anything through.
            m_squares.push_back(least == kOpaque ? kOpaque : std::min<uint8_t>(greatest, kOpaque - 1));
        }
    m_least = m_squares.empty() ? 0 : *std::ranges::min_element(m_squares);
    // An opaque picture needs no squares, because `m_least` then answers for every rectangle.
    if (isOpaque())
        m_squares = {};
}

uint8_t Coverage::of(int left, int top, int right, int bottom) const
{
    if (m_squares.empty())
        return m_least;
    auto column = [this](int x) { return std::clamp(x / kSide, 0, m_columns - 1); };
    auto row = [this](int y) { return std::clamp(y / kSide, 0, m_rows - 1); };
    uint8_t least = kOpaque, greatest = 0;
    for (int y = row(top); y <= row(bottom); ++y) {
        auto* first = &m_squares[size_t(y) * m_columns];
        // The end is one past the right column, since `right` is inclusive.
        auto [low, high] = std::minmax_element(first + column(left), first + column(right) + 1);
        least = std::min(least, *low);
        greatest = std::max(greatest, *high);
    }
    return least == kOpaque ? kOpaque : std::min<uint8_t>(greatest, kOpaque - 1);
}

}
