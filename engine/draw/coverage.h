#pragma once

#include <cstdint>
#include <vector>

namespace engine {

struct Image;
class Texture;

// Stores how opaque the parts of a picture are, in squares of a few pixels.
class Coverage {
public:
    static constexpr uint8_t kOpaque = 255;

    explicit Coverage(const Image& image);
    explicit Coverage(uint8_t everywhere)
        : m_least(everywhere)
    {
    }

    bool isOpaque() const { return m_least == kOpaque; }
    // Checks all squares that the rectangle touches. Returns kOpaque if all their pixels are opaque. Otherwise returns
    // their highest alpha value, but at most kOpaque - 1. All four bounds are inclusive. Pixels outside the picture
    // count as the nearest one inside.
    uint8_t of(int left, int top, int right, int bottom) const;

    // A texture's coverage; null when it's unknown.
    static const Coverage* of(const Texture* texture);
    static bool isOpaque(const Texture* texture)
    {
        auto* coverage = of(texture);
        return coverage && coverage->isOpaque();
    }
    static void remember(const Texture* texture, Coverage coverage);
    static void forget(const Texture* texture);

private:
    static constexpr int kSide = 4; // pixels along each side of a square

    std::vector<uint8_t> m_squares; // empty if they're all equal to `m_least`
    int m_columns = 0, m_rows = 0;
    uint8_t m_least = 0;
};

}
