#pragma once

#include <string>

// The kinds of gifts for generals, which are also the tabs of the gift screen.
enum USER_EMOTION_PRESENT_TYPE : int {
    kNoPresents = 0,
    kOrdinaryPresent = 1,
    kClosedPresentTab = 2, // tapping this tab only shows a tip that it isn't open yet
    kBreakPresent = 3, // a gift that the general wants before the next level of affection
};

// How much a general likes a gift. These are the values of `attitude` in the table.
enum GiftAttitude : int { kGiftLiked = 1, kGiftLoved = 2 };

// A gift that the player owns. `tableIndex` and `type` come from the server, which needs them back when the gift is
// given.
struct PresentInfo {
    int tableIndex = 0;
    int presentID = 0;
    int count = 0;
    USER_EMOTION_PRESENT_TYPE type = kNoPresents;
};

// A row of the gift screen: a gift that a general accepts. Values that the tables don't have are 0 or empty.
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
    std::string getIcon() const; // the name of a picture; Pictures::giftIcon makes it a path
    Price getPrice() const; // the price in silver, or in gold if the gift isn't sold for silver
    int getAdmire() const; // the affection that the gift brings
    int getAttitude() const;
};
