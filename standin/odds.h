#pragma once

#include "standin/goods.h"

#include <cstddef>
#include <random>

// The chances of all random rewards, in percent. tests/gamedata/odds.cpp checks that the game shows players the same
// numbers before they pay.
namespace standin {

// The kinds of card draws. kOddsOfClasses has a row for each kind: the chances of drawing a general of class 1 to 5.
enum Lottery { kTicketLottery, kRareLottery, kEpicLottery, kGodLottery };
inline constexpr int kLegendaryClass = 5;
inline constexpr int kOddsOfClasses[][kLegendaryClass] = { { 30, 35, 26, 8, 1 }, { 0, 40, 42, 15, 3 },
    { 0, 0, 60, 32, 8 }, { 0, 0, 50, 38, 12 } };

// What the appraiser can find. The first kRareFinds are rare, and are listed in his log.
inline constexpr int kRareFinds = 4;
inline constexpr Amount kFinds[] = { { Kind::Soul, 5, 103 }, { Kind::Item, 1, 4430013 }, { Kind::Skill, 1, 254 },
    { Kind::Present, 1, 12 }, { Kind::Item, 2, 4445001 }, { Kind::Item, 1, 4430011 }, { Kind::Item, 3, 4442001 },
    { Kind::Item, 1, 4431005 }, { Kind::Item, 2, 4441001 }, { Kind::Item, 2, 4446001 } };
inline constexpr int kOddsOfFinds[] = { 1, 3, 5, 7, 9, 11, 13, 15, 17, 19 };

// The chance that a won robbery brings a skill's fragment. The first number is for robbing other players. The others
// are for robbing gangs, whose rate is between 1 (weak) and 4 (strong).
inline constexpr int kOddsOfRobbery[] = { 60, 20, 40, 60, 80 };

// The limits of the random change that one round of training makes to each attribute. The first row is for normal
// training, the second for special training.
struct TrainingChange {
    int least, most;
};
inline constexpr TrainingChange kTrainingChanges[] = { { -2, 3 }, { -1, 3 } };

// The number of an added fate's stars is random. It's at least the fate's quality, and exceeds the quality by at most
// this much.
inline constexpr int kExtraStars = 2;

// The signs of the fortune sticks, which are all equally likely. Each brings a prize, except the sign "a friend's
// luck".
inline constexpr int kSigns = 4;

// Returns a random index into `odds`, which contains each index's chance in percent.
template <size_t count>
size_t draw(const int (&odds)[count], std::mt19937& dice)
{
    size_t place = 0;
    for (int roll = int(dice() % 100); (roll -= odds[place]) >= 0;)
        ++place;
    return place;
}

}
