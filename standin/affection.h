#pragma once

namespace standin {

class Player;

// The attack that all generals' affection together adds to each fighting general.
int attackFromAffection(Player& player);

}
