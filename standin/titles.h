#pragma once

namespace title {
class titleinfo;
}

namespace standin {

class Client;
class Player;
class World;

// What earns a title, as its table numbers it. Beside it stands how much, or which.
enum class EarnedBy { start, map, generals, luck, place, vipLevel, festival };

int titleEarnedBy(World& world, EarnedBy deed); // the first one's id
bool hasTitle(Player& player, int id); // or had it, if it has run out
void grantTitle(Client& client, int id, bool isShown = true); // shown in a box that waits for a tap, or one that passes
const title::titleinfo* wornTitle(Player& player); // null: none

}
