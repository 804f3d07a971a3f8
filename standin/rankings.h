#pragma once

namespace standin {

class Client;
class Player;

int placeInArena(Player& player); // 0: the player has no rank yet
void tellPlaceAmongFriends(Client& client); // pushes the player's rank among friends, after a fight in the campaign

}
