#pragma once
#include "codec.h"

// Messages that show texts over the current screen: tips, awards and results.
namespace CProto {

enum class eAwardType : int8_t {
    experience = 0,
    money = 1,
    item = 2, // also used for equipment, whose ids differ from those of items
    generalSoul = 3,
    jing = 5,
    shen = 6,
    affection = 7,
    skill = 8,
    general = 9,
    affectionGift = 10,
    skillFragment = 11,
    league = 13,
    otherLeague = 14,
    pet = 15,
    otherPet = 16,
};

struct stAwardUnit {
    using Length = uint8_t;
    eAwardType type = eAwardType::experience;
    int32_t count = 0;
    int32_t id = 0;
    uint8_t moneytype = 0; // 1 silver, 2 gold
    uint8_t admireshow = 0; // 1: the award is shown together with the other awards; otherwise, on the affection screen

    void fields(auto& c)
    {
        c(type, count, id);
        if (type == eAwardType::money)
            c(moneytype);
        if (type == eAwardType::affection)
            c(admireshow);
    }
};

struct stHighlightMsgUnit {
    using Length = uint8_t;
    uint8_t line = 0; // 0 headline, 1 detail
    List<char, uint16_t, 1024> message;
    uint8_t resultstyle = 0; // 1: the text reports a failure

    void fields(auto& c) { c(line, message, resultstyle); }
};

struct ZQCMD_SC_SYSTEM_TIPSC : Body<901, ZQCMD_SC_SYSTEM_TIPSC> {
    uint16_t kind = 0; // 0: shown in the centre, 1: scrolls at the top
    uint16_t extraword = 0;
    proto_string<> text;

    void fields(auto& c) { c(kind, extraword, text); }
};

struct ZQCMD_SC_AWARD_TIPSC : Body<907, ZQCMD_SC_AWARD_TIPSC> {
    List<stAwardUnit> awards;

    void fields(auto& c) { c(awards); }
};

struct ZQCMD_SC_HIGHLIGHT_TIPSC : Body<908, ZQCMD_SC_HIGHLIGHT_TIPSC> {
    List<stHighlightMsgUnit> lines;

    void fields(auto& c) { c(lines); }
};

}
