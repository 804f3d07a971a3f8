#pragma once

#include <cstdint>
#include <vector>

namespace engine {
struct Image;
}

namespace walk {

// Measures how much of the picture flashes more than three times within a second, which can trigger seizures. The
// thresholds are those of the accessibility guidelines for web pages. Only the averages of squares with sides of about
// 40 points are compared, so that a shaking picture doesn't count as flashes.
class Flashes {
public:
    void look(const engine::Image& frame); // call it for each frame, at 30 frames a second

    // The largest share of the picture that has flashed at the same time.
    double inBrightness() const { return m_inBrightness; }
    double inRed() const { return m_inRed; }

private:
    class Signal {
    public:
        void follow(float now, float leastChange, float darkest);
        bool flashes() const;

    private:
        float m_furthest = 0; // the highest or lowest value since the signal last changed direction
        bool m_rises = false;
        uint32_t m_turns = 0; // a bit for each frame of the last second; 1: the signal changed direction
    };
    struct Square {
        Signal brightness, red;
    };

    std::vector<Square> m_squares;
    double m_inBrightness = 0, m_inRed = 0;
};

}
