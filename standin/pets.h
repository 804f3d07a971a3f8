#pragma once

namespace standin {

class Player;

int fightingPet(Player& player); // its id in the table; 0: none
int strengthOfPet(Player& player); // in percent: what its skill says, and more the further it has come

}
