#pragma once

namespace standin {

class Player;
class World;
struct Person;

// How far a player has come in the tower.
struct Climb {
    int floor = 0, fights = 0;

    int score() const { return 100 * floor + fights; }
};

Climb bestClimbOf(Player& player);
Climb bestClimbOf(World& world, const Person& person); // a simulated player's best climb, which depends on their power

}
