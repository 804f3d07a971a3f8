/*
 * Describes five exchanges, numbered 720 to 724, in which a CS body and an SC body share one
 * number. The number alone therefore doesn't tell the two layouts apart. Each fields method hands
 * the members to the codec object in the order of their declaration, and that order must stay the
 * same for both ends to agree.
 */
#pragma once
#include "codec.h"

// Messages about generals who travel. A friend's general may travel along, as a fate partner.
namespace CProto {

// One candidate for a fate partner. The guid and the general have the same types as friend_guid
// and friend_general in the begin request, so a chosen entry fits there without conversion.
struct stGeneralDataProto {
    uint64_t friend_guid = 0;
    int16_t general_id = 0;
    uint8_t value = 0;

    void fields(auto& c) { c(friend_guid, general_id, value); }
};

struct ZQCMD_CSC_GENERALTRAVEL_DETAILCS : Body<720, ZQCMD_CSC_GENERALTRAVEL_DETAILCS> {
    uint8_t value = 0;

    void fields(auto& c) { c(value); }
};

struct ZQCMD_CSC_GENERALTRAVEL_DETAILSC : Body<720, ZQCMD_CSC_GENERALTRAVEL_DETAILSC> {
    uint16_t state = 0; // 0: no general is travelling, 1 or 2: a general is travelling
    int8_t place = 0;
    int8_t times = 0;
    int8_t times_limit = 0;
    uint32_t finish_time = 0;
    int16_t general_id = 0;
    uint64_t friend_guid = 0;
    int16_t friend_general = 0;
    int8_t fate = 0; // 1: a fate partner travels along

    void fields(auto& c)
    {
        // Nothing here depends on state: even with state 0, all nine values are passed.
        c(state, place, times, times_limit, finish_time, general_id, friend_guid, friend_general, fate);
    }
};

// Pays for a different place to travel to.
struct ZQCMD_CSC_GENERALTRAVEL_USEMONEYCS : Body<721, ZQCMD_CSC_GENERALTRAVEL_USEMONEYCS> {
    uint8_t value = 0;
    uint16_t value2 = 0;

    void fields(auto& c) { c(value, value2); }
};

struct ZQCMD_CSC_GENERALTRAVEL_USEMONEYSC : Body<721, ZQCMD_CSC_GENERALTRAVEL_USEMONEYSC> {
    uint16_t result = 0;
    int8_t place = 0;
    uint16_t value = 0;

    void fields(auto& c) { c(result, place, value); }
};

struct ZQCMD_CSC_GENERALTRAVEL_BEGINCS : Body<722, ZQCMD_CSC_GENERALTRAVEL_BEGINCS> {
    // Unsigned here but int8_t in the replies, so only 0 to 127 mean the same number in both.
    uint8_t place = 0;
    int16_t general_id = 0;
    uint64_t friend_guid = 0;
    int16_t friend_general = 0;

    void fields(auto& c) { c(place, general_id, friend_guid, friend_general); }
};

struct ZQCMD_CSC_GENERALTRAVEL_BEGINSC : Body<722, ZQCMD_CSC_GENERALTRAVEL_BEGINSC> {
    // The place comes before the result here, while the reply to 721 starts with the result.
    int8_t place = 0;
    uint16_t result = 0;
    uint32_t finish_time = 0;
    int8_t fate = 0;

    void fields(auto& c) { c(place, result, finish_time, fate); }
};

struct ZQCMD_CSC_GENERALTRAVEL_GETREWARDCS : Body<723, ZQCMD_CSC_GENERALTRAVEL_GETREWARDCS> {
    uint8_t value = 0;

    void fields(auto& c) { c(value); }
};

struct ZQCMD_CSC_GENERALTRAVEL_GETREWARDSC : Body<723, ZQCMD_CSC_GENERALTRAVEL_GETREWARDSC> {
    uint8_t value = 0;
    uint16_t result = 0;

    void fields(auto& c) { c(value, result); }
};

// Asks which generals of friends could travel along.
struct ZQCMD_CSC_GENERALTRAVEL_FATELISTCS : Body<724, ZQCMD_CSC_GENERALTRAVEL_FATELISTCS> {
    int16_t general_id = 0;

    void fields(auto& c) { c(general_id); }
};

struct ZQCMD_CSC_GENERALTRAVEL_FATELISTSC : Body<724, ZQCMD_CSC_GENERALTRAVEL_FATELISTSC> {
    int16_t value = 0;
    // The entries are laid out by stGeneralDataProto, so a change to its fields changes this reply
    // too.
    Array<stGeneralDataProto, 50> generals;

    void fields(auto& c) { c(value, generals); }
};

}
