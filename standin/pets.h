#pragma once

namespace standin {

class Player;

int fightingPet(Player& player); // its id in the table; 0: none

}
