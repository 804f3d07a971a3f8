#pragma once

#include "Base/TextIds.h"

#include <array>
#include <climits>

// The five base attributes of generals and pets, in the order in which tables and messages list them.
enum BaseAttribute { kAttrHealth, kAttrAttack, kAttrDefence, kAttrSpirit, kAttrSpeed, kBaseAttributes };

// The attributes' names in the string table.
constexpr std::array<int, kBaseAttributes> kAttributeNames { kTextHealth, kTextAttack, kTextDefence, kTextSpirit,
    kTextSpeed };

// The integer part of a number, limited to the range of an int; 0 for NaN.
constexpr int clampToInt(double number)
{
    return number >= INT_MAX ? INT_MAX : number <= INT_MIN ? INT_MIN : number == number ? int(number) : 0;
}

// The combat power of a list of base attributes, which may be shorter or longer than five. Players compare this figure
// with the server's, so it's summed the same way: in single precision, dropping fractions after every term.
template <class Attributes>
constexpr int weightedPower(const Attributes& attributes)
{
    constexpr std::array<float, kBaseAttributes> kWeights { 0.125f, 1, 1, 0.5f, 1 };
    int power = 0;
    auto weight = kWeights.begin();
    for (auto attribute : attributes) {
        if (weight == kWeights.end())
            break;
        power = clampToInt(float(power) + *weight++ * float(attribute));
    }
    return power;
}
