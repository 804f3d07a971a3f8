#pragma once

// The newbie guides. Every new player goes through the guides up to kLastForcedGuide. Each of the other guides explains
// one feature, and is shown once. GuideRules.h says which screen shows which step. The guides' table also has some of
// the ids that are missing here, but nothing starts those guides.
enum GuideId : int {
    kFirstFightGuide = 1, // the greeting, and the campaign's first stage
    kSecondFightGuide = 2,
    kThirdFightGuide = 3,
    kFourthFightGuide = 4,
    kDressingGuide = 5, // putting the best equipment on a general, and returning to the map
    kFifthFightGuide = 6,
    kSixthFightGuide = 7,
    kSeventhFightGuide = 8,
    kPracticeGuide = 9, // a general's first practice
    kEighthFightGuide = 10,
    kNinthFightGuide = 11,
    kTenthFightGuide = 12, // the tenth stage, which is the last of the first map
    kFirstChestGuide = 13, // the first map's chest
    kCardDrawGuide = 14, // drawing the first card, which is free
    kNewFighterGuide = 15, // putting the general from that card into the formation
    kSecondMapGuide = 16, // the second map and its first stage
    kRoomForFourGuide = 18, // a formation map with a fourth place
    kAlbumGuide = 19,
    kHisFirstVisitGuide = 20, // visiting a general; only female players see this guide
    kHerFirstVisitGuide = 21, // visiting a general; only male players see this guide
    kStrengtheningGuide = 22, // strengthening a piece of equipment
    kWardsGuide = 23, // what wards do
    kMeltingGuide = 24, // what melting gives and takes
    kRoomForFiveGuide = 25, // a formation map with a fifth place
    kTeachingGuide = 26, // one general teaches another
    kRobberyGuide = 28, // robbing other players of the pieces of a skill
    kSkillUpgradeGuide = 29,
    kComposingGuide = 30,
    kJealousyGuide = 31, // a present for a general who is jealous
    kDatingGuide = 32, // asking a general out
    kRefiningGuide = 33, // refining a piece of equipment
    kTowerGuide = 36, // the Lamp Tower
    kMysticShopGuide = 37,
    kWayToAssistantsGearGuide = 39, // the way from the level-up screen to the assistants, where the next guide begins
    kAssistantsGearGuide = 40, // equipment for assistants
    kTrainingGuide = 41, // what training may do to a general
    kArenaGuide = 42, // the duelling ring
    kAddedFatesGuide = 43, // choosing an additional fate for a general
    kAssistantsGuide = 44, // the places for assistants
    kJointAttackGuide = 45, // the formation map on which a joint attack is explained
    kEarthVeinsGuide = 46,
    kLevelGiftsGuide = 47, // the gifts for reaching new levels; the guide starts at level 10
    kSummoningGuide = 48, // summoning a general; the server starts this guide when the player has enough souls
    kTrialCaveGuide = 50,
    kDivinationGuide = 51, // the fortune sticks
    kInnateSkillGuide = 52, // a general's own skill; the server starts this guide when the skill can grow
    kGuidesEnd, // the last guide's id + 1

    kLastForcedGuide = kSecondMapGuide,
};
