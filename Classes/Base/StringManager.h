#pragma once

#include "engine/base/log.h"

#include <concepts>
#include <deque>
#include <string>
#include <string_view>

// The id of a text in the string table. The ids that the code uses have names in Base/TextIds.h, such as kTextCancel.
// The names come from bundle/texts.txt, where the line "66:Cancel Go back" gives text 66 the name "Cancel". Include
// TextIds.h only where names are used, since it changes with every new text.
enum STR_CONST : int;

// Every text that a player reads, by id. A downloaded table takes precedence over the one of the bundle.
class StringManager {
public:
    static StringManager* Instance();

    void ReloadString(); // if the new table is shorter, the remaining texts of the old one stay
    // If the id is unknown, reports a flaw and returns text 0.
    static const std::string& GetString(int id);
    static const char* GetCString(int id) { return GetString(id).c_str(); }

    // Texts of the table are printf formats. If a placeholder such as %d doesn't fit its argument, the
    // placeholder is printed unchanged.
    template <class... Args>
    static std::string Format(std::string_view text, const Args&... args)
    {
        return engine::format(text, args...);
    }
    template <class... Args>
    static std::string Format(STR_CONST id, const Args&... args)
    {
        auto& text = GetString(id);
        const auto line = "text " + std::to_string(id);
        const engine::FlawScope place("bundle/texts.txt", line);
        return engine::format(text, args...);
    }

private:
    StringManager() { ReloadString(); }

    // Indexed by id; a deque, since references to its texts must stay valid when it grows.
    std::deque<std::string> m_texts;
};

// What a label or a tip can show: a string, a text of the table, or a number.
class DisplayText {
public:
    DisplayText(std::string text)
        : m_text(std::move(text))
    {
    }
    DisplayText(const char* text)
        : m_text(text ? text : "")
    {
    }
    DisplayText(STR_CONST id)
        : m_text(StringManager::GetString(id))
    {
    }
    DisplayText(std::integral auto number)
        : m_text(std::to_string(number))
    {
    }
    operator const std::string&() const { return m_text; }
    const std::string& str() const { return m_text; }

private:
    std::string m_text;
};
