#pragma once

#include <array>

// What screens about generals pass to each other through the GeneralManager.

enum SORTTYPE { kByLevel, kByQuality };

// What a general's detail shows; also the tabs of the generals list.
enum generalDetailType { kDetailOfGeneral, kDetailOfSoul };

// From where a general's detail or the generals list was opened.
enum eGeneralDetailFrom {
    kDetailFromList = 0, // the list itself, the home screen, and the default
    kDetailFromFormation = 1,
    kDetailFromSelection = 2,
    kDetailFromCardDraw = 3,
    kDetailFromElsewhere = 4,
};

enum generalDetailTab { kDetailAttributes, kDetailFates, kDetailPractice, kDetailIntroduction };

struct GeneralDetailData {
    int general = 0; // its id; for one of the player's souls, the position in their list
    generalDetailType type = kDetailOfGeneral;
    eGeneralDetailFrom from = kDetailFromList;
    generalDetailTab tab = kDetailAttributes;
};

// Whose general the detail shows: the player's, one as the table describes it, or another player's.
enum GeneralDetailMode { kDetailOwn, kDetailOrigin, kDetailOthers };

// The values are only used for another player's general.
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
