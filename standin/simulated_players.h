#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace standin {

// A simulated player. The same people appear as friends, league members, rivals and in rankings, so that a name has the
// same face and power on every screen.
struct Person {
    uint64_t guid;
    const char* name;
    int sex; // 0: woman, 1: man
    int level;
    int vip;
    int power;
    bool member; // whether they belong to the publisher's club
    int face = 0; // the id of the general whose picture they use; 0: none

    int avatar() const { return face ? face : sex == 1 ? -2 : -1; }
};

std::span<const Person> simulatedPlayers(); // all simulated players, the strongest first
std::vector<Person> simulatedPlayersNear(int level); // all simulated players, those closest to `level` first
const Person* person(uint64_t guid); // null: no simulated player has this guid

}
