#pragma once

#include <string>

// How a combatant looks and sounds, whether it's a general or an NPC. If the tables don't have the combatant, all texts
// are empty.
struct Figure {
    static constexpr int kFirstNpc = 10000; // first id of an NPC; lower ids are generals

    static Figure of(int id);

    bool known = false;
    std::string name;

    // Paths of pictures.
    std::string model, mask; // only generals have a mask
    std::string bottom, crack1, crack2; // pictures of the base: whole, with small cracks, with large cracks
    std::string icon; // picture of the combatant's element, such as fire; shown on the base
    std::string head; // the portrait in the HUD's turn order; empty if the table has none
    float scale = 1;
    bool mirror = false;

    // Names of sounds and particles, as in the tables.
    std::string attackSound, deadSound;
    std::string dieParticle;
};
