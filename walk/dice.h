#pragma once

#include <random>

namespace walk {

// The same numbers for the same seed, on every platform.
class Dice {
public:
    explicit Dice(unsigned seed)
        : m_numbers(seed)
    {
    }
    int roll(size_t sides) { return int(m_numbers() % sides); } // from 0

private:
    std::mt19937 m_numbers;
};

}
