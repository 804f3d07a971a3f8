#pragma once

#include "ModelManager/things/ContentKinds.h"

#include <cstdint>
#include <string>

namespace CProto {
enum class eAwardType : int8_t;
}

// A line about something that the player has gained or lost. Each init fills it for one kind of award; false: there's
// no such thing, and no line. Nothing in the game uses initXianMengParam.
struct AwardItem {
    enum Text { kNameAndChange = 0, kName = 1, kNameAndCount = 2 };
    enum Mark { kNoMark = 0, kSoulMark = 1, kFragmentMark = 2 };

    std::string name;
    int count = 0;
    std::string icon; // a picture's path; empty: none
    int textMode = kNameAndChange;
    CProto::eAwardType kind { -1 };
    std::string sound;
    int mark = kNoMark;

    bool initExpParam(int n);
    bool initMoneyParam(int type, int n); // 1 silver, 2 gold
    bool initJingParam(int n);
    bool initShenParam(int n);
    bool initAdmireParam(int n); // a general's affection
    bool initXianMengParam(CProto::eAwardType type, int n); // one of a league's two riches
    bool initItemParam(int id, int n);
    bool initEquipParam(int id, int n);
    bool initSoulParam(int id, int n);
    bool initSkillParam(int id, int n);
    bool initSkillFragParam(int id, int n);
    bool initGeneralParam(int id, int n);
    bool initGiftParam(int id, int n);
    bool initPetParam(int id, int n);

    std::string text() const; // empty without a name

private:
    bool gain(CProto::eAwardType kind, int text, int n, const char* picture);
    bool thing(CProto::eAwardType kind, _eIconTypeIndex content, int id, int n, const std::string& ending = {});
};
