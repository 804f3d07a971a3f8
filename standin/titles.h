#pragma once

namespace title {
class titleinfo;
}

namespace standin {

class Client;
class Player;
class World;

// How a title is earned, as numbered in the title table. Each row there also has a parameter, such as the map to win or
// the number of generals to own.
enum class EarnedBy : int {
    kStartOfJourney = 0,
    kMapWon = 1, // the parameter is the chapter * 10 + the map
    kGeneralsOwned = 2,
    kLuckBorrowed = 3,
    kPlaceInRing = 4,
    kVipLevel = 5,
    kFestivalGift = 6,
};

int titleEarnedBy(World& world, EarnedBy action); // the id of the first title that is earned this way
bool hasTitle(Player& player, int id); // true even if the title has expired
// If `isShown` is true, the box that announces the title waits for a tap. Otherwise it closes by itself.
void grantTitle(Client& client, int id, bool isShown = true);
const title::titleinfo* wornTitle(Player& player); // null: the player wears none

}
