#pragma once

#include <random>

namespace walk {

// Random numbers that are the same for the same seed on every platform.
class Dice {
public:
    explicit Dice(unsigned seed)
        : m_numbers(seed)
    {
    }
    int roll(size_t sides) { return int(m_numbers() % sides); } // returns 0 to `sides` - 1

private:
    std::mt19937 m_numbers;
};

}
