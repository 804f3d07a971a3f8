#pragma once

#include <array>

// Selections that screens about generals pass to each other through the GeneralManager.

enum SORTTYPE { kByLevel, kByQuality };

// Whether the details are about a general or about souls of a general. The generals list has a tab for each.
enum generalDetailType { kDetailOfGeneral, kDetailOfSoul };

// The screen from which a general's details or the generals list was opened.
enum eGeneralDetailFrom {
    kDetailFromList = 0, // also used when the details were opened from the home screen
    kDetailFromFormation = 1,
    kDetailFromSelection = 2,
    kDetailFromCardDraw = 3,
    kDetailFromElsewhere = 4,
};

enum generalDetailTab { kDetailAttributes, kDetailFates, kDetailPractice, kDetailIntroduction };

struct GeneralDetailData {
    int general = 0; // the general's id; for kDetailOfSoul, the position in the player's list of souls
    generalDetailType type = kDetailOfGeneral;
    eGeneralDetailFrom from = kDetailFromList;
    generalDetailTab tab = kDetailAttributes;
};

// Which version of a general the details show: the player's own, the table's, or another player's.
enum GeneralDetailMode { kDetailOwn, kDetailOrigin, kDetailOthers };

// What the details of a general show. Only kDetailOthers uses the fields other than `mode`.
struct TGeneralDetailShowData {
    GeneralDetailMode mode = kDetailOwn;
    int combatPower = 0;
    int level = 0;
    int practiceLevel = 0;
    std::array<int, 5> attributes {};
    int skillLevel = 0;
    std::array<int, 4> extras {};
    int extraCount = 0;
};
