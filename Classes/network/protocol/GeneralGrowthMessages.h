#pragma once
#include "GeneralRecords.h"

// Messages for summoning generals, and for making them stronger by practice, fates, training or another general's
// kungfu.
namespace CProto {

struct ChosenGeneral {
    uint16_t general_id = 0;

    void fields(auto& c) { c(general_id); }
};

// Summons a general in exchange for souls.
struct ZQCMD_CSC_SUMMON_GENERALCS : Body<602, ZQCMD_CSC_SUMMON_GENERALCS>, ChosenGeneral { };

struct ZQCMD_CSC_SUMMON_GENERALSC : Body<602, ZQCMD_CSC_SUMMON_GENERALSC> {
    uint16_t general_id = 0;
    uint8_t result = 0;
    proto_string<> message;

    void fields(auto& c) { c(general_id, result, message); }
};

struct PracticeReply {
    uint16_t result = 0;
    uint16_t value = 0;
    Array<uint32_t, 5> values;

    void fields(auto& c)
    {
        c(result, value);
        if (result == 0)
            c(values);
    }
};

struct ZQCMD_CSC_GENERAL_PRACTICECS : Body<607, ZQCMD_CSC_GENERAL_PRACTICECS>, ChosenGeneral { };
struct ZQCMD_CSC_GENERAL_PRACTICESC : Body<607, ZQCMD_CSC_GENERAL_PRACTICESC>, PracticeReply { };
struct ZQCMD_CSC_GENERAL_PRACTICE_REBUILDCS : Body<608, ZQCMD_CSC_GENERAL_PRACTICE_REBUILDCS>, ChosenGeneral { };
struct ZQCMD_CSC_GENERAL_PRACTICE_REBUILDSC : Body<608, ZQCMD_CSC_GENERAL_PRACTICE_REBUILDSC>, PracticeReply { };

// Buys a general an additional fate, which ties the general to another one or to a piece of equipment.
struct ZQCMD_CSC_GENERAL_ADD_ADDITION_FATECS : Body<609, ZQCMD_CSC_GENERAL_ADD_ADDITION_FATECS> {
    uint16_t general_id = 0;
    uint32_t fate = 0;
    uint32_t card = 0; // id of a general or of equipment, depending on the fate

    void fields(auto& c) { c(general_id, fate, card); }
};

struct ZQCMD_CSC_GENERAL_ADD_ADDITION_FATESC : Body<609, ZQCMD_CSC_GENERAL_ADD_ADDITION_FATESC> {
    stQhtml desc;
    int8_t stars = 0;

    void fields(auto& c) { c(desc, stars); }
};

struct ZQCMD_CSC_TRAININGCS : Body<614, ZQCMD_CSC_TRAININGCS> {
    uint16_t general_id = 0;
    uint8_t type = 0; // 0 normal, 1 special
    uint8_t times = 0; // 1 or 10

    void fields(auto& c) { c(general_id, type, times); }
};

// The server's proposal after a training: how the general's attributes would change. Nothing changes until the player
// accepts the proposal.
struct ZQCMD_CSC_TRAININGSC : Body<614, ZQCMD_CSC_TRAININGSC> {
    uint16_t result = 0;
    uint16_t general_id = 0;
    uint16_t serial = 0; // identifies the proposal
    List<AttrAltered> changes;
    uint16_t value = 0;

    void fields(auto& c)
    {
        c(result, general_id);
        if (result == 0)
            c(serial, changes, value);
    }
};

struct ZQCMD_CSC_TRAINING_CONFIRMCS : Body<615, ZQCMD_CSC_TRAINING_CONFIRMCS> {
    uint16_t serial = 0;
    uint8_t accept = 0;

    void fields(auto& c) { c(serial, accept); }
};

struct ZQCMD_CSC_TRAINING_CONFIRMSC : Body<615, ZQCMD_CSC_TRAINING_CONFIRMSC> {
    uint16_t result = 0;
    std::array<uint16_t, 2> values {};

    void fields(auto& c) { c(result, values); }
};

// Passes the kungfu of `picked_general` on to `general_id`.
struct KungfuTransmit {
    uint16_t picked_general = 0;
    uint16_t general_id = 0;
    uint16_t type = 0; // 0 normal, 1 special

    void fields(auto& c) { c(picked_general, general_id, type); }
};

struct ZQCMD_CSC_KUNGFU_TRANSMITCS : Body<616, ZQCMD_CSC_KUNGFU_TRANSMITCS>, KungfuTransmit { };

struct ZQCMD_CSC_KUNGFU_TRANSMITSC : Body<616, ZQCMD_CSC_KUNGFU_TRANSMITSC> {
    uint16_t result = 0;
    std::array<uint32_t, 2> values {};

    bool done() const { return result == 0 || result == 8; }

    void fields(auto& c)
    {
        c(result);
        if (done())
            c(values);
    }
};

// Asks what would happen if `picked_general` passed its kungfu on to `general_id`. Nothing changes yet.
struct ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYCS : Body<619, ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYCS>, KungfuTransmit { };

struct ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYSC : Body<619, ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYSC> {
    uint32_t level = 0;
    List<TransmitItemReturn> returned;
    int16_t soul_general = 0;
    int32_t soul_count = 0;

    void fields(auto& c) { c(level, returned, soul_general, soul_count); }
};

}
