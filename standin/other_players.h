#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace standin {

// Another player. Friends, league members, rivals and those in the rankings are all taken from one cast, so that the
// same name has the same face and power on every screen.
struct Person {
    uint64_t guid;
    const char* name;
    int sex; // 0 woman, 1 man
    int level;
    int vip;
    int power;
    bool member; // of the publisher's club
    int face = 0; // the general whose picture they use; 0: none

    int avatar() const { return face ? face : sex == 1 ? -2 : -1; }
};

std::span<const Person> cast(); // the strongest first
std::vector<Person> castNear(int level); // the closest in level first
const Person* person(uint64_t guid); // null: not in the cast

}
