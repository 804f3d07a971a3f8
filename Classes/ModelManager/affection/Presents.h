#pragma once

#include <string>

// The kinds of gifts for generals, which are also the tabs of the gift screen.
enum USER_EMOTION_PRESENT_TYPE : int {
    kNoPresents = 0,
    kOrdinaryPresent = 1,
    kClosedPresentTab = 2, // this tab only says that it isn't open yet
    kBreakPresent = 3, // opens the next level of affection
};

// What a general thinks of a gift: `attitude` in the table.
enum GiftAttitude : int { kGiftLiked = 1, kGiftLoved = 2 };

// A gift that the player owns. To give it, its table index and type go back to the server as they came.
struct PresentInfo {
    int tableIndex = 0;
    int presentID = 0;
    int count = 0;
    USER_EMOTION_PRESENT_TYPE type = kNoPresents;
};

// A row of the gift screen: a gift that one general can be given. What the tables lack is 0 or empty.
struct GiftCellInfo {
    enum Coin { kFree = 0, kSilver = 1, kGold = 2 };
    struct Price {
        unsigned amount = 0;
        Coin coin = kFree;
    };

    int generalID = -1;
    int giftID = -1;
    int count = 0; // how many the player owns

    std::string getName() const;
    std::string getIcon() const; // see Pictures::giftIcon
    Price getPrice() const; // in silver, if the gift is sold for silver and for gold
    int getAdmire() const; // the points of affection that the gift brings
    int getAttitude() const; // nothing in the game uses it
};
