#pragma once

namespace standin {

class Client;
class Player;

bool hasFinished(Player& player, int chapter, int map, int stage); // won it; of a chest: emptied it
bool hasWonMap(Player& player, int chapter, int map);
int starsWon(Player& player); // on all maps together
void tellDailyFights(Client& client); // of all stages that have a limit, after it has changed

}
