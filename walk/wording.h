#pragma once

#include <string>
#include <string_view>

namespace walk {

// A text as a step asks for it. A star stands for anything, and all kinds of blanks and line breaks are one blank.
class Wording {
public:
    Wording() = default;
    static Wording of(std::string text);
    static Wording ofText(int id); // the game's, without its markup, and with a star for each conversion

    bool is(std::string_view text) const;
    bool isIn(std::string_view text) const;
    std::string text() const;

private:
    std::string m_text;
    int m_id = -1; // looked up late: the game may download another table
};

std::string inOneLine(std::string_view text); // with single blanks, and none at its ends

}
