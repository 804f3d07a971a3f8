#pragma once

#include <cstdint>
#include <vector>

namespace engine {
struct Image;
}

namespace walk {

// How much of the picture flashes more than three times within a second, which can trigger a seizure. The thresholds
// are those of the web's accessibility guidelines. Only the averages of squares of about 40 points count, so that a
// shaken picture isn't taken for flashes.
class Flashes {
public:
    void look(const engine::Image& frame); // to be called for each of the 30 frames in a second

    // The largest shares of the picture that have flashed at the same time.
    double inBrightness() const { return m_inBrightness; }
    double inRed() const { return m_inRed; }

private:
    class Signal {
    public:
        void follow(float now, float leastChange, float darkest);
        bool flashes() const;

    private:
        float m_furthest = 0; // the extreme value since the last turn
        bool m_rises = false;
        uint32_t m_turns = 0; // a bit for each frame of the last second
    };
    struct Square {
        Signal brightness, red;
    };

    std::vector<Square> m_squares;
    double m_inBrightness = 0, m_inRed = 0;
};

}
