#pragma once

namespace standin {

class Player;

// What the daily missions count, by its number in their table.
enum Errand : int {
    kFightErrand = 1, // in the campaign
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

void countErrand(Player& player, Errand errand, int times = 1); // called after success: refused actions don't count

}
