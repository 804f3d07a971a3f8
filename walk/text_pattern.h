#pragma once

#include <string>
#include <string_view>

namespace walk {

// A text in a step, to be compared with texts on the screen. "*" stands for any characters, or none. Several blanks or
// line breaks in a row count as a single blank.
class TextPattern {
public:
    TextPattern() = default;
    static TextPattern of(std::string text);
    static TextPattern ofText(int id); // a text of the game, without markup, and with a star in place of each %d or %s

    bool is(std::string_view text) const;
    bool isIn(std::string_view text) const;
    std::string text() const;

private:
    std::string m_text;
    int m_id = -1; // the text is looked up only when it's needed, because the game may download another table of texts
};

std::string inOneLine(std::string_view text); // returns the text with single blanks, and without blanks at the ends

}
