#pragma once

#include "engine/app/host.h"
#include "engine/input/input.h"

#include <string>

// Simulates a phone that has its own text field above the keyboard. It's active until this object is destroyed.
struct TypingPhone {
    TypingPhone()
    {
        engine::hostService().setSubstitute([this](std::string_view method, auto& arguments) {
            if (method != "showKeyboard")
                return;
            const int next = std::get<int>(arguments[0]);
            isOpen = next != 0;
            if (isOpen && std::exchange(turn, next) != next)
                text = std::get<std::string_view>(arguments[1]);
        });
    }
    ~TypingPhone() { engine::hostService().setSubstitute(nullptr); }
    TypingPhone(const TypingPhone&) = delete;
    TypingPhone& operator=(const TypingPhone&) = delete;

    void type(const std::string& whole)
    {
        text = whole;
        engine::Input::edit(turn, text);
    }

    bool isOpen = false;
    int turn = 0;
    std::string text;
};
