#pragma once

#include "ModelManager/things/ContentKinds.h"

#include <cstdint>
#include <string>

namespace CProto {
enum class eAwardType : int8_t;
}

// A line that says what the player has gained or lost. Each init function fills it for one kind of award, and returns
// false if the thing doesn't exist.
struct AwardItem {
    enum Text { kNameAndChange = 0, kName = 1, kNameAndCount = 2 };
    enum Mark { kNoMark = 0, kSoulMark = 1, kFragmentMark = 2 };

    std::string name;
    int count = 0;
    std::string icon; // path of a picture, or empty
    int textMode = kNameAndChange;
    CProto::eAwardType kind { -1 };
    std::string sound;
    int mark = kNoMark;

    bool initExpParam(int n);
    bool initMoneyParam(int type, int n); // type 1 is silver, 2 is gold
    bool initJingParam(int n);
    bool initShenParam(int n);
    bool initAdmireParam(int n); // affection of a general
    bool initXianMengParam(CProto::eAwardType type, int n); // the league's prosperity or the player's contribution
    bool initItemParam(int id, int n);
    bool initEquipParam(int id, int n);
    bool initSoulParam(int id, int n);
    bool initSkillParam(int id, int n);
    bool initSkillFragParam(int id, int n);
    bool initGeneralParam(int id, int n);
    bool initGiftParam(int id, int n);
    bool initPetParam(int id, int n);

    std::string text() const; // empty if the award has no name

private:
    bool gain(CProto::eAwardType kind, int text, int n, const char* picture);
    bool thing(CProto::eAwardType kind, _eIconTypeIndex content, int id, int n, const std::string& ending = {});
};
