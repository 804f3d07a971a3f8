#pragma once

#include "engine/base/object.h"

#include <cstdint>
#include <span>
#include <string>

// Screens that get a reply directly, since no manager keeps what it says.

// Screens that show the result of an action that was taken there: the wards, the refining of generals.
class ResultView : public engine::Delegate {
public:
    virtual void updateResult(int result) = 0; // 0: it worked
};

// Where equipment is refined.
class RefineView : public engine::Delegate {
public:
    virtual void updateResult(int result, int gridId) = 0;
};

// Where new players make their character.
class CharacterView : public engine::Delegate {
public:
    virtual void onNotifyMsgErr() = 0; // the server refused the character
};

// The server's dialog about what a higher VIP level is worth. The meaning of the numbers depends on the style.
class VipDialogView : public engine::Delegate {
public:
    virtual bool init(int style, int reason, const std::string& okCommand, const std::string& cancelCommand,
        std::span<const int32_t> numbers, const std::string& content) = 0;
};
