/*
 * Lets other code check whether someone is on a player's friends list.
 */
#pragma once

#include <cstdint>

namespace standin {

class Player;

bool isFriend(Player& player, uint64_t guid);

}
