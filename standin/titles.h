#pragma once

namespace title {
class titleinfo;
}

namespace standin {

class Client;
class Player;
class World;

// What earns a title. The title table has this number, and beside it how many are needed, or which one.
enum class EarnedBy : int {
    kStartOfJourney = 0,
    kMapWon = 1, // the chapter's number * 10 + the map's
    kGeneralsOwned = 2,
    kLuckBorrowed = 3,
    kPlaceInRing = 4,
    kVipLevel = 5,
    kFestivalGift = 6,
};

int titleEarnedBy(World& world, EarnedBy action); // the id of the first such title
bool hasTitle(Player& player, int id); // also if it has expired
void grantTitle(Client& client, int id, bool isShown = true); // in a box that waits for a tap or closes by itself
const title::titleinfo* wornTitle(Player& player); // null: none

}
