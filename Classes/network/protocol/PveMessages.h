#pragma once
#include "SharedRecords.h"

// Messages about the campaign. It has chapters with maps, and each map has stages.
namespace CProto {

// The position of a stage. Maps 0 to 8 of a chapter are normal, 9 to 14 are elite.
struct StageAddress {
    int8_t chapter = 0;
    int8_t map = 0;
    int8_t stage = 0;

    void fields(auto& c) { c(chapter, map, stage); }
};

// Kinds of special stages. For each such stage, every player has a SpecialStageState.
enum class SpecialStage : uint8_t { elite = 0, boss = 1, hidden = 3, award = 4 };

struct SpecialStageState {
    Array<uint8_t, 1> present;
    int8_t state = 0; // 0: locked, 1: closed (for example an emptied chest), 2: open
    uint32_t value = 0;
    int8_t fights_used = 0;
    int8_t fights_allowed = 0; // negative: the value in the stage table applies
    int8_t fights_left = 0; // includes the additional fights for VIP players

    void fields(auto& c)
    {
        c(present);
        given(c, present, 0, state);
        given(c, present, 1, value);
        given(c, present, 2, fights_used, fights_allowed, fights_left);
    }
};

struct stExploreStageDataEx : StageAddress, SpecialStageState {
    using Length = uint8_t;

    void fields(auto& c)
    {
        StageAddress::fields(c);
        SpecialStageState::fields(c);
    }
};

struct stExploreStageSynData : StageAddress, SpecialStageState {
    using Length = uint8_t;
    uint8_t finished = 0;
    uint8_t stars = 0;
    SpecialStage kind = SpecialStage::elite; // for normal stages, a number that isn't in the enum
    uint8_t remove = 0; // 1: the stage loses its special state

    void fields(auto& c)
    {
        StageAddress::fields(c);
        c(finished, stars, kind, remove);
        SpecialStageState::fields(c);
    }
};

struct ZQCMD_CSC_USEREXPLORE_SYNSC : Body<501, ZQCMD_CSC_USEREXPLORE_SYNSC> {
    int8_t version = 0;
    List<uint8_t> changed; // bit 0: section_flags, bit 1: map_flags, bit 2: stages
    List<uint8_t> section_flags;
    List<uint8_t, uint16_t> map_flags;
    List<stExploreStageSynData> stages; // always sent, but only valid if bit 2 of `changed` is 1

    void fields(auto& c)
    {
        c(version, changed);
        given(c, changed, 0, section_flags);
        given(c, changed, 1, map_flags);
        c(stages);
    }
};

// In the lists of bits and bytes, a stage has the index chapter * 256 + map * 16 + stage, and a map has the index
// chapter * 16 + map.
struct ZQCMD_CSC_USEREXPLORE_FULLDATASC : Body<502, ZQCMD_CSC_USEREXPLORE_FULLDATASC> {
    int8_t version = 0;
    uint8_t spare = 0;
    List<uint8_t, uint16_t> stages; // one bit per stage: 1 if it's finished
    List<int8_t, uint16_t> stars; // one byte per stage
    List<uint8_t> section_flags; // one bit per chapter: 1 if it's open
    List<uint8_t, uint16_t> map_flags; // one bit per map: 1 if it's open
    List<stExploreStageDataEx, uint16_t> elite_stages;
    List<stExploreStageDataEx, uint16_t> boss_stages;
    List<stExploreStageDataEx, uint16_t> hidden_stages;
    List<stExploreStageDataEx, uint16_t> award_stages;

    void fields(auto& c)
    {
        c(version, spare, stages, stars, section_flags, map_flags);
        c(elite_stages, boss_stages, hidden_stages, award_stages);
    }
};

struct ZQCMD_CSC_USEREXPLORE_CHALLENGECS : Body<503, ZQCMD_CSC_USEREXPLORE_CHALLENGECS>, StageAddress { };

// Sets `fights_used` of every special stage of one kind to the same value.
struct ZQCMD_CSC_USEREXPLORE_SYN_BATCHSC : Body<504, ZQCMD_CSC_USEREXPLORE_SYN_BATCHSC> {
    int8_t version = 0;
    SpecialStage kind = SpecialStage::elite;
    stExploreStageDataEx sample; // only its fights_used is valid

    void fields(auto& c) { c(version, kind, sample); }
};

struct ZQCMD_CSC_USEREXPLORE_RES_SYNSC : Body<505, ZQCMD_CSC_USEREXPLORE_RES_SYNSC> {
    TableUpdate chapters;
    TableUpdate stages; // contains only the changed stages if its `form` is 1

    void fields(auto& c) { c(chapters, stages); }
};

// Fights several times on one stage, without playback.
struct ZQCMD_CSC_USEREXPLORE_CHALLENGE_BATCS : Body<506, ZQCMD_CSC_USEREXPLORE_CHALLENGE_BATCS>, StageAddress { };

// Tells the client that the player has opened the current map's chest.
struct ZQCMD_CSC_USEREXPLORE_CHALLENGE_REWARDSC : Body<507, ZQCMD_CSC_USEREXPLORE_CHALLENGE_REWARDSC> {
    uint8_t spare = 0;
    uint8_t result = 0;

    void fields(auto& c) { c(spare, result); }
};

}
