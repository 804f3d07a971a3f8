/*
 * Cuts a script into steps and reads a single step from left to right. splitSteps() works on the
 * whole script and keeps the line number of each step. A StepParser works on one step: m_rest
 * holds what is still unread, and the functions remove from its front what they have read, so they
 * must be called in the order of the parameters. Text that doesn't fit ends in miss(), which
 * throws with the unread rest in its message.
 */
#include "walk/script.h"

#include "engine/base/format.h"
#include "walk/names.h"

#include <algorithm>
#include <cctype>
#include <charconv>

namespace walk {

namespace {

std::string trimmed(std::string_view text)
{
    auto begin = text.find_first_not_of(" \t\r");
    return begin == text.npos ? "" : std::string(text.substr(begin, text.find_last_not_of(" \t\r") - begin + 1));
}

// Returns the position of `wanted` outside of quotes, or the size of the text if there is none.
size_t findUnquoted(std::string_view text, std::string_view wanted)
{
    bool quoted = false;
    // Within quotes, a backslash also skips the character after it. So in "a\"; b" the inner quote
    // doesn't end the text, and the semicolon isn't found.
    for (size_t i = 0; i < text.size(); ++i) {
        if (!quoted && text.substr(i).starts_with(wanted))
            return i;
        if (text[i] == '"')
            quoted = !quoted;
        else if (quoted && text[i] == '\\')
            ++i;
    }
    return text.size();
}

// Removes the text up to the mark, and the mark itself. Returns the text before the mark.
std::string_view takeUpTo(std::string_view& text, size_t mark, size_t length = 1)
{
    auto taken = text.substr(0, mark);
    // Adds to the size of what was taken, not to `mark`, because `mark` may be npos and the sum
    // would wrap around. Without a mark, the limit makes the rest empty.
    text.remove_prefix(std::min(taken.size() + length, text.size()));
    return taken;
}

}

std::vector<Step> splitSteps(std::string_view script)
{
    std::vector<Step> steps;
    for (int number = 1; !script.empty(); ++number) {
        auto line = takeUpTo(script, script.find('\n'));
        // The comment must go before the line is split, or else a semicolon within the comment
        // would begin a step.
        line = line.substr(0, findUnquoted(line, "#"));
        while (!line.empty())
            if (auto text = trimmed(takeUpTo(line, findUnquoted(line, ";"))); !text.empty())
                steps.push_back({ text, number });
    }
    return steps;
}

void StepParser::miss(const char* what) const
{
    throw StepSyntaxError(
        m_rest.empty() ? engine::format("%s is missing", what) : engine::format("%s should be %s", m_rest, what));
}

void StepParser::skipBlanks()
{
    // If only blanks are left, the search returns npos, and the limit removes them all.
    m_rest.remove_prefix(std::min(m_rest.find_first_not_of(" \t"), m_rest.size()));
}

bool StepParser::atEnd()
{
    skipBlanks();
    return m_rest.empty();
}

bool StepParser::takeLetter(char letter)
{
    bool isNext = m_rest.starts_with(letter);
    m_rest.remove_prefix(isNext);
    return isNext;
}

bool StepParser::take(std::string_view words)
{
    skipBlanks();
    // A space or the end must follow, so that "hold" isn't taken from the beginning of "holder".
    bool areNext = m_rest.starts_with(words) && (m_rest.size() == words.size() || m_rest[words.size()] == ' ');
    if (areNext)
        m_rest.remove_prefix(words.size());
    return areNext;
}

bool StepParser::isAtNumber()
{
    return !atEnd() && (m_rest[0] == '-' || (m_rest[0] >= '0' && m_rest[0] <= '9'));
}

double StepParser::number()
{
    skipBlanks();
    double value = 0;
    auto [end, error] = std::from_chars(m_rest.data(), m_rest.data() + m_rest.size(), value, std::chars_format::fixed);
    // The limit keeps the value within the range of int, because callers convert it. The
    // comparison is negated so that it also rejects NaN, which from_chars accepts.
    if (error != std::errc() || !(std::abs(value) < 1e9))
        miss("a number");
    // A dot at the end isn't part of the number, as in "$58.btn".
    m_rest.remove_prefix(size_t(end - m_rest.data()) - (end[-1] == '.'));
    return value;
}

int StepParser::numberOr(int (*named)(std::string_view), const char* what)
{
    if (isAtNumber())
        return int(number());
    auto isInName = [](unsigned char letter) { return std::isalnum(letter); };
    std::string_view name(m_rest.begin(), std::ranges::find_if_not(m_rest, isInName));
    // The name ends at the first character that is neither a letter nor a digit. It is removed
    // only after the lookup has succeeded, so that the message of miss() still shows it.
    int id = named(name);
    if (id < 0)
        miss(what);
    m_rest.remove_prefix(name.size());
    return id;
}

int StepParser::text()
{
    return numberOr(textNamed, "a text's name in bundle/texts.txt");
}

unsigned StepParser::view()
{
    return unsigned(numberOr(viewNamed, "a screen's name in ViewIds.h"));
}

engine::Point StepParser::point()
{
    auto x = float(number());
    if (!takeLetter(','))
        miss("the \",Y\" of a place");
    return { x, float(number()) };
}

TextPattern StepParser::caption()
{
    if (takeLetter('$'))
        return TextPattern::ofText(text());
    takeLetter('"');
    std::string text;
    // A backslash makes the next character literal, except that \n becomes a line break: "say
    // \"hi\"" gives say "hi". Reaching the end of the step before the closing quote is an error.
    while (!takeLetter('"')) {
        bool escaped = takeLetter('\\');
        if (m_rest.empty())
            miss("the closing quote");
        text += escaped && m_rest[0] == 'n' ? '\n' : m_rest[0];
        m_rest.remove_prefix(1);
    }
    return TextPattern::of(text);
}

Selector StepParser::thing()
{
    using Part = Selector::Part;
    // It is a position only if a comma comes before the first blank, as in 320,480. Otherwise the
    // digits begin a name. isAtNumber() has also skipped the blanks in front, so `begin` starts at
    // the thing itself.
    if (isAtNumber() && m_rest.find(',') < m_rest.find(' '))
        return Selector(point());
    auto begin = m_rest;
    std::vector<Part> parts;
    // Must be called after the part has been read, because the path is everything read since
    // `begin`. For list[3].btn_call, the paths are "list", "list[3]" and "list[3].btn_call".
    auto add = [&](Part part) {
        part.path = begin.substr(0, begin.size() - m_rest.size());
        parts.push_back(std::move(part));
    };
    do {
        if (isAtCaption())
            add({ .kind = Part::Caption, .wording = caption() });
        else if (auto name = takeUpTo(m_rest, m_rest.find_first_of(" .["), 0); !name.empty())
            add({ .kind = Part::Member, .name = std::string(name) });
        else
            miss("a name, a \"caption\" or X,Y");
        while (takeLetter('[')) {
            auto row = isAtCaption() ? Part { .kind = Part::RowWith, .wording = caption() }
                                     : Part { .kind = Part::Row, .index = int(number()) };
            if (!takeLetter(']'))
                miss("the \"]\" of a row");
            add(row);
        }
    } while (takeLetter('.'));
    return Selector(std::move(parts));
}

TextPattern StepParser::wording()
{
    if (atEnd())
        miss("a text");
    return isAtCaption() ? caption() : TextPattern::of(rest());
}

std::string StepParser::rest()
{
    return trimmed(takeUpTo(m_rest, m_rest.size()));
}

std::string StepParser::before(std::string_view word)
{
    // The word itself stays unread, with the blank before it. If the word doesn't occur, this
    // takes the whole rest of the step.
    return trimmed(takeUpTo(m_rest, findUnquoted(m_rest, ' ' + std::string(word) + ' '), 0));
}

}
