#pragma once

namespace standin {

class Player;
struct Person;

// How far somebody has come in the tower.
struct Climb {
    int floor = 0, fights = 0;

    int score() const { return 100 * floor + fights; }
};

Climb bestClimbOf(Player& player);
Climb bestClimbOf(const Person& person);

}
