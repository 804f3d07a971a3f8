#pragma once

namespace standin {

class Player;

// The actions that daily missions count, by their ids in the mission table.
enum Errand : int {
    kFightErrand = 1, // a fight in the campaign
    kDrawErrand = 2,
    kStrengtheningErrand = 3,
    kChatErrand = 4,
    kFloorErrand = 5,
    kDuelErrand = 6,
    kRobberyErrand = 7,
    kPrayerErrand = 8,
    kPetErrand = 9,
    kPracticeErrand = 10,
    kPurchaseErrand = 11,
};

// Call it only after success, because refused actions don't count.
void countErrand(Player& player, Errand errand, int times = 1);

}
