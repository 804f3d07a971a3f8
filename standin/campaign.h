#pragma once

namespace standin {

class Player;

bool hasFinished(Player& player, int chapter, int map, int stage); // won it; of a chest: emptied it

}
