#pragma once

#include <array>

namespace CProto {
struct PetGrid;
}

namespace standin {

class Player;
class World;
struct Person;

const CProto::PetGrid* petOnDuty(Player& player, bool guarding = false); // or fighting; null: none
CProto::PetGrid petOf(World& world, const Person& person, int id); // each of the cast has them all
// What the pet that fights lends to everybody beside it, by attribute: a fifth of its own, so that five have it all.
std::array<int, 5> gainsFromPet(Player& player);

}
