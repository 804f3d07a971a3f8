#pragma once

namespace standin {

class Client;
class Player;

// Returns whether the player has won the stage. If the stage is a chest, returns whether the player has emptied it.
bool hasFinished(Player& player, int chapter, int map, int stage);
bool hasWonMap(Player& player, int chapter, int map);
int starsWon(Player& player); // the total of all maps
// Pushes how many fights are left today on each stage with a limit. Call it after a limit has changed.
void tellDailyFights(Client& client);

}
