#pragma once

#include <cstdint>
#include <span>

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

    int avatar() const { return sex == 1 ? -2 : -1; }
};

std::span<const Person> cast(); // the strongest first
const Person* person(uint64_t guid); // null: nobody of the cast

}
