#pragma once
#include "ActivityRecords.h"

// Messages about skill fragments, and for robbing other players of them.
namespace CProto {

struct FragmentRobbery {
    uint16_t fragmentId = 0;
    eVictimType victimType = eVictimType::none;
    uint16_t npcId = 0;
    uint64_t guid = 0;

    void fields(auto& c)
    {
        c(fragmentId, victimType);
        if (victimType == eVictimType::npc)
            c(npcId);
        if (victimType == eVictimType::player)
            c(guid);
    }
};

struct ZQCMD_CSC_FRAGMENT_ROBBERY_VICTIM_LISTCS : Body<209, ZQCMD_CSC_FRAGMENT_ROBBERY_VICTIM_LISTCS> {
    uint16_t fragmentId = 0;

    void fields(auto& c) { c(fragmentId); }
};

struct ZQCMD_CSC_FRAGMENT_ROBBERY_VICTIM_LISTSC : Body<209, ZQCMD_CSC_FRAGMENT_ROBBERY_VICTIM_LISTSC> {
    uint16_t result = 0;
    uint16_t fragmentId = 0;
    List<stVictimProfile> victims;

    void fields(auto& c) { c(result, fragmentId, victims); }
};

struct ZQCMD_CSC_FRAGMENT_ROBBERYCS : Body<210, ZQCMD_CSC_FRAGMENT_ROBBERYCS>, FragmentRobbery { };

struct ZQCMD_CSC_FRAGMENT_ROBBERYSC : Body<210, ZQCMD_CSC_FRAGMENT_ROBBERYSC> {
    uint16_t result = 0;

    void fields(auto& c) { c(result); }
};

struct ZQCMD_CSC_FRAGMENT_LISTCS : Body<211, ZQCMD_CSC_FRAGMENT_LISTCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_FRAGMENT_LISTSC : Body<211, ZQCMD_CSC_FRAGMENT_LISTSC> {
    uint16_t status = 0;
    int32_t truceSeconds = 0; // seconds that the player is safe from robbery; negative: not safe
    List<stSkillFragment, uint16_t> fragments;
    List<uint16_t> shownSkills; // skills that are listed even if the player has none of their pieces

    void fields(auto& c) { c(status, truceSeconds, fragments, shownSkills); }
};

struct ZQCMD_CSC_FRAGMENT_COMPOSECS : Body<212, ZQCMD_CSC_FRAGMENT_COMPOSECS> {
    uint16_t skillId = 0;

    void fields(auto& c) { c(skillId); }
};

struct ZQCMD_CSC_FRAGMENT_COMPOSESC : Body<212, ZQCMD_CSC_FRAGMENT_COMPOSESC> {
    uint16_t result = 0; // 0: composed, 7: the client's list of fragments is out of date
    uint16_t skillId = 0;
    List<uint8_t> pieceCounts;

    void fields(auto& c) { c(result, skillId, pieceCounts); }
};

struct ZQCMD_CSC_FRAGMENT_ROBBERY_USE_PEACE_TOKENCS : Body<213, ZQCMD_CSC_FRAGMENT_ROBBERY_USE_PEACE_TOKENCS> {
    uint8_t payment = 0; // 0 a truce card, 1 gold

    void fields(auto& c) { c(payment); }
};

struct ZQCMD_CSC_FRAGMENT_ROBBERY_USE_PEACE_TOKENSC : Body<213, ZQCMD_CSC_FRAGMENT_ROBBERY_USE_PEACE_TOKENSC> {
    uint16_t result = 0;
    int32_t truceSeconds = 0;

    void fields(auto& c) { c(result, truceSeconds); }
};

// Tells the client that its list of victims is out of date.
struct ZQCMD_SC_FRAGMENT_ROBBERY_DO_REFRESHSC : Body<214, ZQCMD_SC_FRAGMENT_ROBBERY_DO_REFRESHSC> {
    void fields(auto&) { }
};

// Tries to rob the same victim ten times in a row.
struct ZQCMD_CSC_FRAGMENT_ROBBERY_BATCS : Body<215, ZQCMD_CSC_FRAGMENT_ROBBERY_BATCS>, FragmentRobbery { };

struct ZQCMD_CSC_FRAGMENT_ROBBERY_BATSC : Body<215, ZQCMD_CSC_FRAGMENT_ROBBERY_BATSC> {
    uint16_t result = 0;
    int8_t fragmentWon = 0;
    int8_t fightsDone = 0;

    void fields(auto& c) { c(result, fragmentWon, fightsDone); }
};

}
