#pragma once

namespace standin {

class Client;
class Player;

bool hasFinished(Player& player, int chapter, int map, int stage); // has won the stage, or emptied the chest
bool hasWonMap(Player& player, int chapter, int map);
int starsWon(Player& player); // on all maps together
void tellDailyFights(Client& client); // pushes the fights left on all limited stages, after a limit has changed

}
