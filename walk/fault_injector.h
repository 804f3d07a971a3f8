#pragma once

#include "walk/dice.h"

#include <cstdint>
#include <string>

namespace walk {

class Walk;

// Disturbs the game at random: servers push messages, refuse requests or stop answering, connections break, and the
// phone is put away.
class FaultInjector {
public:
    FaultInjector(Walk& walk, Dice& dice)
        : m_walk(walk)
        , m_dice(dice)
    {
    }

    std::string strike(); // causes a random event, and returns its description
    void passTime(); // sets the servers' clock to the game's, and ends network faults after a while

private:
    std::string orderServers();
    std::string putPhoneAway();

    Walk& m_walk;
    Dice& m_dice;
    int64_t m_toldTime = 0; // the time that was last sent to the servers
    double m_calmAt = 0; // when the network faults end; 0: there are none
};

}
