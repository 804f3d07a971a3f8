#pragma once

namespace title {
class titleinfo;
}

namespace standin {

class Client;
class Player;
class World;

// What earns a title. Its table has the number, and beside it how much, or which.
enum class EarnedBy : int {
    kStartOfJourney = 0,
    kMapWon = 1, // the chapter's number * 10 + the map's
    kGeneralsOwned = 2,
    kLuckBorrowed = 3,
    kPlaceInRing = 4,
    kVipLevel = 5,
    kFestivalGift = 6,
};

int titleEarnedBy(World& world, EarnedBy deed); // the first one's id
bool hasTitle(Player& player, int id); // or had it, if it has run out
void grantTitle(Client& client, int id, bool isShown = true); // shown in a box that waits for a tap, or one that passes
const title::titleinfo* wornTitle(Player& player); // null: none

}
