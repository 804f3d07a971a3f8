#pragma once

#include <string>

// The elements of generals, enemies, skills and pets.
enum ElementId { kElementPlain = 1, kElementThunder, kElementWind, kElementEarth, kElementWater, kElementFire };

namespace Elements {

// What stands for an element in the names of pictures.
struct Element {
    const char* word;
    const char* suffix;
};

inline const Element* find(int element) // null: no such element
{
    static constexpr Element kAll[] = { { "wu", "_w" }, { "lei", "_l" }, { "feng", "_f" }, { "tu", "_t" },
        { "shui", "_s" }, { "huo", "_h" } };
    return element >= kElementPlain && element <= kElementFire ? &kAll[element - kElementPlain] : nullptr;
}

// The name of its sprite frame. This and the next are empty for a number that is no element.
inline std::string icon(int element)
{
    auto* known = find(element);
    return known ? std::string("shuxin_") + known->word + ".png" : "";
}

// The path of its mark on the pedestal of a card.
inline std::string pedestalIcon(int element)
{
    auto* known = find(element);
    return known ? std::string("publish/Card/dizuow3") + known->suffix + ".png" : "";
}

}
