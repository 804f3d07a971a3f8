#pragma once

namespace standin {

class Client;
class Player;

int placeInArena(Player& player); // 0: none
void tellPlaceAmongFriends(Client& client); // in the campaign, after a fight there

}
