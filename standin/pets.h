#pragma once

namespace standin {

class Player;

struct PetOnDuty {
    int id = 0; // in the table; 0: none
    int strength = 0; // in percent: what its skill says, and more the further it has come
};
PetOnDuty petOnDuty(Player& player, bool guarding); // or fighting

}
