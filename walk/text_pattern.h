#pragma once

#include <string>
#include <string_view>

namespace walk {

// A text as a step writes it. A star matches anything, and any blanks and line breaks in a row count as one blank.
class TextPattern {
public:
    TextPattern() = default;
    static TextPattern of(std::string text);
    static TextPattern ofText(int id); // a text of the game, without markup, and with a star for each conversion

    bool is(std::string_view text) const;
    bool isIn(std::string_view text) const;
    std::string text() const;

private:
    std::string m_text;
    int m_id = -1; // looked up late: the game may download another table
};

std::string inOneLine(std::string_view text); // with single blanks, and none at its ends

}
