#pragma once

namespace standin {

class Player;

// Returns the attack bonus that each fighting general gets for the total affection of all generals.
int attackFromAffection(Player& player);

}
