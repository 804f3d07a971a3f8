#pragma once

#include "engine/base/object.h"

#include <cstdint>
#include <span>
#include <string>

// Screens to which a reply goes directly, since no manager keeps what it says.

// Screens that show how the server has answered what was done there: the wards, the refining of generals.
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
    virtual void onNotifyMsgErr() = 0; // the server refused this one
};

// The server's dialog about what a higher VIP level is worth. What the numbers are depends on its style.
class VipDialogView : public engine::Delegate {
public:
    virtual bool init(int style, int reason, const std::string& okCommand, const std::string& cancelCommand,
        std::span<const int32_t> numbers, const std::string& content) = 0;
};
