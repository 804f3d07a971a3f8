#pragma once

namespace standin {

class Player;

// What everybody's affection together adds to the attack of those who fight.
int attackFromAffection(Player& player);

}
