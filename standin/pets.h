#pragma once

#include <array>

namespace CProto {
struct PetGrid;
}

namespace standin {

class Player;
class World;
struct Person;

const CProto::PetGrid* petOnDuty(Player& player, bool guarding = false); // the one that fights, or guards; null: none
CProto::PetGrid petOf(World& world, const Person& person, int id); // every member of the cast has every pet
// What the fighting pet adds to each general, by attribute: a fifth of its own, so that five generals get all of it.
std::array<int, 5> gainsFromPet(Player& player);

}
