#pragma once

#include "walk/dice.h"

#include <cstdint>
#include <string>

namespace walk {

class Walk;

// What the world does to a player: servers push, refuse and fall silent, connections break, the phone is put away.
class FaultInjector {
public:
    FaultInjector(Walk& walk, Dice& dice)
        : m_walk(walk)
        , m_dice(dice)
    {
    }

    std::string strike(); // returns what it has done
    void passTime(); // sets the servers' clock to the game's, and ends network trouble in time

private:
    std::string orderServers();
    std::string putPhoneAway();

    Walk& m_walk;
    Dice& m_dice;
    int64_t m_toldTime = 0; // last sent to the servers
    double m_calmAt = 0; // when network trouble ends; 0: there is none
};

}
