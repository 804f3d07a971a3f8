#pragma once
#include "codec.h"

// Messages for entering the game, for waiting in the login queue, and for ending a session.
namespace CProto {

struct ZQCMD_CH2S_CLOSECS : Body<0, ZQCMD_CH2S_CLOSECS> {
    void fields(auto&) { }
};

struct ZQCMD_S2CH_RESETSC : Body<1, ZQCMD_S2CH_RESETSC> {
    void fields(auto&) { }
};

struct ZQCMD_S2CH_KICKSC : Body<2, ZQCMD_S2CH_KICKSC> {
    Text<1024, uint16_t> kick_text;

    void fields(auto& c) { c(kick_text); }
};

struct ZQCMD_SS_ENTERGAME_CHECKCS : Body<101, ZQCMD_SS_ENTERGAME_CHECKCS> {
    uint8_t value = 0;

    void fields(auto& c) { c(value); }
};

struct ZQCMD_CS_ENTERGAME_STARTCS : Body<102, ZQCMD_CS_ENTERGAME_STARTCS> {
    uint8_t value = 0;

    void fields(auto& c) { c(value); }
};

struct ZQCMD_SC_ENTERGAME_FINISHSC : Body<106, ZQCMD_SC_ENTERGAME_FINISHSC> {
    uint8_t result = 0; // 0: the player is in the game

    void fields(auto& c) { c(result); }
};

struct ZQCMD_SC_KICKSC : Body<115, ZQCMD_SC_KICKSC> {
    uint16_t kick_value = 0;
    Text<1024, uint16_t> kick_text; // empty: the client shows a text of its own

    void fields(auto& c) { c(kick_value, kick_text); }
};

struct ZQCMD_SC_ENTER_WAITINGSC : Body<887, ZQCMD_SC_ENTER_WAITINGSC> {
    uint32_t waiting_count = 0; // the player's place in the login queue
    uint32_t waiting_extra = 0;

    void fields(auto& c) { c(waiting_count, waiting_extra); }
};

}
