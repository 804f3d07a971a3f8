#pragma once

// The newbie guides. All new players go through those up to kLastForcedGuide; each of the others explains one thing,
// once. GuideRules.h says which screen shows which step. Nothing starts the guides whose numbers are missing here.
enum GuideId : int {
    kFirstFightGuide = 1, // the greeting, and the first stage of all
    kSecondFightGuide = 2, // the second stage
    kThirdFightGuide = 3, // the third stage
    kFourthFightGuide = 4, // the fourth stage
    kDressingGuide = 5, // puts on the best equipment, and returns to the map
    kFifthFightGuide = 6, // the fifth stage
    kSixthFightGuide = 7, // the sixth stage
    kSeventhFightGuide = 8, // the seventh stage
    kPracticeGuide = 9, // a general's first practice
    kEighthFightGuide = 10, // the eighth stage
    kNinthFightGuide = 11, // the ninth stage
    kTenthFightGuide = 12, // the tenth stage, the map's last
    kFirstChestGuide = 13, // the first map's chest
    kCardDrawGuide = 14, // the first card, which is free
    kNewFighterGuide = 15, // puts the general of that card into the formation
    kSecondMapGuide = 16, // the second map and its first stage
    kRoomForFourGuide = 18, // a formation map with a fourth place
    kAlbumGuide = 19, // the album of cards
    kHisFirstVisitGuide = 20, // visiting a general, for female players
    kHerFirstVisitGuide = 21, // visiting a general, for male players
    kStrengtheningGuide = 22, // strengthening a piece of equipment
    kWardsGuide = 23, // what wards do
    kMeltingGuide = 24, // what melting gives and takes
    kRoomForFiveGuide = 25, // a formation map with a fifth place
    kTeachingGuide = 26, // one general teaches another
    kRobberyGuide = 28, // robbing others of a skill's pieces
    kSkillUpgradeGuide = 29, // upgrading a skill
    kComposingGuide = 30, // composing fragments
    kJealousyGuide = 31, // a general who is jealous wants a present
    kDatingGuide = 32, // asking a general out
    kRefiningGuide = 33, // refining a piece of equipment
    kTowerGuide = 36, // the Lamp Tower
    kMysticShopGuide = 37, // the Mystic Shop
    kWayToAssistantsGearGuide = 39, // leads from the level-up screen to the assistants, where the next guide begins
    kAssistantsGearGuide = 40, // equipment for assistants
    kTrainingGuide = 41, // what training may do to a general
    kArenaGuide = 42, // the duelling ring
    kAddedFatesGuide = 43, // tying one more fate
    kAssistantsGuide = 44, // the places for assistants
    kJointAttackGuide = 45, // the formation map that shows the joint attack
    kEarthVeinsGuide = 46, // the earth veins
    kLevelGiftsGuide = 47, // the gifts for levels, at level 10
    kSummoningGuide = 48, // started by the server: there are enough souls to summon a general
    kTrialCaveGuide = 50, // the trial cave
    kDivinationGuide = 51, // the fortune sticks
    kInnateSkillGuide = 52, // started by the server: a general's own skill can grow
    kGuidesEnd, // one more than the last

    kLastForcedGuide = kSecondMapGuide,
};
