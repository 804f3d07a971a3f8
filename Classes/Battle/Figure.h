#pragma once

#include <string>

// How a combatant looks and sounds, be it a general or an NPC. If the tables lack it, all texts are empty.
struct Figure {
    static constexpr int kFirstNpc = 10000; // lower ids are generals'

    static Figure of(int id);

    bool known = false;
    std::string name;

    // Pictures, as paths
    std::string model, mask; // only generals have a mask
    std::string bottom, crack1, crack2; // the pedestal, whole and cracked
    std::string icon; // the icon of its element, shown on the pedestal
    std::string head; // the portrait in the speed order; empty when the table's row names none
    float scale = 1;
    bool mirror = false;

    // Names, as the tables have them
    std::string attackSound, deadSound;
    std::string dieParticle;
};
