#pragma once

#include "engine/base/object.h"

#include <cstdint>
#include <span>
#include <string>

// Interfaces of screens that get a reply directly, because no manager keeps the reply's data.

// Implemented by the screens of the wards and of melting, which show whether the player's action has succeeded.
class ResultView : public engine::Delegate {
public:
    virtual void updateResult(int result) = 0; // 0 is success
};

// The screen where equipment is refined.
class RefineView : public engine::Delegate {
public:
    virtual void updateResult(int result, int gridId) = 0;
};

// The screen where new players create their character.
class CharacterView : public engine::Delegate {
public:
    virtual void onNotifyMsgErr() = 0; // called when the server has refused the character
};

// A dialog in which the server advertises a higher VIP level. `style` says what `numbers` stand for.
class VipDialogView : public engine::Delegate {
public:
    virtual bool init(int style, int reason, const std::string& okCommand, const std::string& cancelCommand,
        std::span<const int32_t> numbers, const std::string& content) = 0;
};
