#pragma once

#include <array>

namespace CProto {
struct PetGrid;
}

namespace standin {

class Player;
class World;
struct Person;

const CProto::PetGrid* petOnDuty(Player& player, bool guarding = false); // the pet that fights or guards; null: none
// A pet of a simulated player. `id` can be any pet, because simulated players have all of them.
CProto::PetGrid petOf(World& world, const Person& person, int id);
// Returns what the fighting pet adds to each general's attributes: a fifth of the pet's own, so that five generals
// together get all of it.
std::array<int, 5> gainsFromPet(Player& player);

}
