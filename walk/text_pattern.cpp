/*
 * Compares texts from steps with texts on the screen. A pattern comes from the step itself or from
 * the game's table, whose markup and conversions asPattern turns into plain text and stars; both
 * sides then pass through inOneLine before matches compares them.
 */
#include "walk/text_pattern.h"

#include "Base/StringManager.h"

#include <algorithm>

namespace walk {

namespace {

bool matches(std::string_view pattern, std::string_view text)
{
    auto star = pattern.find('*');
    if (star == pattern.npos)
        return pattern == text;
    if (!text.starts_with(pattern.substr(0, star)))
        return false;
    // Tries each possible length of the star's text. The end of the text is included, so that a
    // star can stand for nothing. With "Lv *!" and "Lv 12!", the rest "!" fails at 3 and 4 and
    // fits at 5.
    for (size_t from = star; from <= text.size(); ++from)
        if (matches(pattern.substr(star + 1), text.substr(from)))
            return true;
    return false;
}

// Drops <C>, <A> and <I> with their contents, but only the tags of <S>. For example, "<C>1</C>HP
// %d%%<N>ok" becomes "HP *% ok".
std::string asPattern(std::string_view format)
{
    std::string pattern;
    // If the end of a tag or conversion isn't found, drops the whole rest, so the loop still ends.
    auto skipPast = [&](size_t at, size_t length = 1) {
        format.remove_prefix(at == format.npos ? format.size() : at + length);
    };
    while (!format.empty()) {
        if (format.starts_with("<C>") || format.starts_with("<A>") || format.starts_with("<I>")) {
            skipPast(format.find(std::string("</") + format[1] + '>'), 4);
        } else if (format.starts_with("<S>") || format.starts_with("</S>") || format.starts_with("<N>")) {
            pattern += format[1] == 'N' ? " " : "";
            skipPast(format.find('>'));
        } else if (format.starts_with('%')) {
            pattern += format.starts_with("%%") ? '%' : '*';
            skipPast(format.find_first_of("%cdfgisuxX", 1));
        } else {
            pattern += format.front();
            skipPast(0);
        }
    }
    return pattern;
}

}

TextPattern TextPattern::of(std::string text)
{
    TextPattern wording;
    wording.m_text = std::move(text);
    return wording;
}

TextPattern TextPattern::ofText(int id)
{
    TextPattern wording;
    wording.m_id = id;
    return wording;
}

std::string TextPattern::text() const
{
    return m_id < 0 ? m_text : asPattern(StringManager::GetString(m_id));
}

bool TextPattern::is(std::string_view other) const
{
    return matches(inOneLine(text()), inOneLine(other));
}

bool TextPattern::isIn(std::string_view other) const
{
    // An empty pattern becomes "**" and is found in every text.
    return matches('*' + inOneLine(text()) + '*', inOneLine(other));
}

std::string inOneLine(std::string_view text)
{
    std::string line;
    for (char c : text)
        if (c != ' ' && c != '\n' && c != '\t')
            line += c;
        else if (!line.empty() && line.back() != ' ')
            line += ' ';
    // One blank at most can be left here, because the loop never adds two in a row.
    if (line.ends_with(' '))
        line.pop_back();
    return line;
}

}
