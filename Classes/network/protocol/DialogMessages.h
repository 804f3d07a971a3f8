#pragma once
#include "codec.h"

// Dialogs that the server opens. The command string of a button is the id of an action, often followed by a comma and
// an argument. If the id is above 100, the client sends the whole string back to the server.
namespace CProto {

// A dialog for a player who has reached a limit that a higher VIP level would raise.
struct ZQCMD_SC_SYSTEM_SPECIAL_DIALOGSC : Body<900, ZQCMD_SC_SYSTEM_SPECIAL_DIALOGSC> {
    uint16_t style = 0; // 0: the dialog shows the cost, 1: it doesn't, 2: it shows the VIP level's rewards
    uint16_t reason = 0;
    proto_string<> okcommand;
    proto_string<> cancelcommand;
    proto_string<> content;
    List<int32_t> values; // their meaning depends on the style

    void fields(auto& c) { c(style, reason, okcommand, cancelcommand, content, values); }
};

// All texts are always sent. If a flag such as `hastitle` is 0, the client must ignore the texts that belong to the
// flag.
struct ZQCMD_SC_SYSTEM_DIALOGSC : Body<902, ZQCMD_SC_SYSTEM_DIALOGSC> {
    uint16_t dialogparam = 0;
    uint8_t extrabyte = 0;
    uint8_t hastitle = 0;
    proto_string<> title;
    uint8_t hasleft = 0;
    proto_string<> lefttext;
    proto_string<> leftcommand;
    uint8_t hasright = 0;
    proto_string<> righttext;
    proto_string<> rightcommand;
    proto_string<> text;

    void fields(auto& c)
    {
        c(dialogparam, extrabyte, hastitle, title);
        c(hasleft, lefttext, leftcommand, hasright, righttext, rightcommand, text);
    }
};

struct ZQCMD_CS_SYSTEM_RECYCLECHECKCS : Body<903, ZQCMD_CS_SYSTEM_RECYCLECHECKCS> {
    proto_string<> command;

    void fields(auto& c) { c(command); }
};

struct ZQCMD_SC_SYSTEM_NULLOPSC : Body<910, ZQCMD_SC_SYSTEM_NULLOPSC> {
    void fields(auto&) { }
};

}
