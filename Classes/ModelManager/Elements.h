#pragma once

#include <string>

// The elements of generals, enemies, skills and pets.
enum ElementId { kElementPlain = 1, kElementThunder, kElementWind, kElementEarth, kElementWater, kElementFire };

namespace Elements {

// How picture names refer to an element: the name of its icon contains `word`, that of its pedestal ends with `suffix`.
struct Element {
    const char* word;
    const char* suffix;
};

inline const Element* find(int element) // returns null for an unknown element
{
    static constexpr Element kAll[] = { { "wu", "_w" }, { "lei", "_l" }, { "feng", "_f" }, { "tu", "_t" },
        { "shui", "_s" }, { "huo", "_h" } };
    return element >= kElementPlain && element <= kElementFire ? &kAll[element - kElementPlain] : nullptr;
}

// The name of the element's sprite frame. Like `pedestalIcon`, it's empty for an unknown element.
inline std::string icon(int element)
{
    auto* known = find(element);
    return known ? std::string("shuxin_") + known->word + ".png" : "";
}

// The path of the element's mark on a card's pedestal.
inline std::string pedestalIcon(int element)
{
    auto* known = find(element);
    return known ? std::string("publish/Card/dizuow3") + known->suffix + ".png" : "";
}

}
