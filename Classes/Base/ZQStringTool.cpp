/*
 * Counts, cuts and rewrites UTF-8 texts, and turns dates and numbers into texts or back. The
 * functions that work on characters walk through the text with `eachCharacter`, which takes the
 * length of a character from its first byte and doesn't check the others. `CheckStrFormat` does
 * that where a caller needs it. No function keeps state, and the words for units and digits come
 * from the string table.
 */
#include "Base/ZQStringTool.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/text/font.h"

#include <algorithm>
#include <cstdio>

using namespace engine;

namespace ZQStringTool {

namespace {

// Tells the length of a character from its first byte: 0xE4, for example, begins one of 3 bytes.
// The result is at least 1, so a walk through a text moves on even at an unexpected byte.
size_t widthOf(char first)
{
    auto byte = uint8_t(first);
    return byte < 0xC0 ? 1 : byte < 0xE0 ? 2 : byte < 0xF0 ? 3 : byte < 0xF8 ? 4 : byte < 0xFC ? 5 : 6;
}

// Returns the character that begins at `place`. The last character of a text may be incomplete.
std::string_view characterAt(std::string_view text, size_t place)
{
    return text.substr(place, widthOf(text[place]));
}

// Some texts store an emoji as two UTF-16 surrogates of three bytes each. Surrogates are the
// characters whose first byte is 0xED and whose second is 0xA0 or higher.
bool isHalfEmoji(std::string_view character)
{
    return character.size() > 1 && uint8_t(character[0]) == 0xED && uint8_t(character[1]) >= 0xA0;
}

// Calls `each(character, index of its first byte)` for one character after the other, until `each` returns false.
template <class F>
void eachCharacter(std::string_view text, F each)
{
    for (size_t place = 0; place < text.size();) {
        auto character = characterAt(text, place);
        if (!each(character, place))
            return;
        place += character.size();
    }
}

int number(std::string_view digits)
{
    return std::atoi(std::string(digits).c_str());
}

}

// Checks that each character has as many bytes as its first one announces, and that the others
// have the form 10xxxxxx. The walk ends at the first character that fails, so `whole` keeps that
// result. An empty text passes.
bool CheckStrFormat(std::string_view text)
{
    bool whole = true;
    eachCharacter(text, [&](std::string_view character, size_t) {
        whole = character.size() == widthOf(character[0])
            && std::ranges::all_of(character.substr(1), [](char byte) { return (uint8_t(byte) & 0xC0) == 0x80; });
        return whole;
    });
    return whole;
}

int GetStrLen(std::string_view text)
{
    if (!CheckStrFormat(text)) {
        log("ZQStringTool::GetStrLen this string is not utf8 formate");
        return 0;
    }
    int count = 0;
    // The condition holds for every character, so the walk reaches the end.
    eachCharacter(text, [&](std::string_view, size_t) { return ++count > 0; });
    return count;
}

std::string GetCharAt(std::string_view text, int index)
{
    std::string_view found;
    eachCharacter(text, [&](std::string_view character, size_t) {
        // `index` counts down from the wanted position, starting at 0 for the first character. A
        // negative index finds nothing.
        if (index-- == 0)
            found = character;
        return found.empty();
    });
    ENGINE_ASSERT(!found.empty(), "No character there.");
    return std::string(found);
}

// `start` and `count` are in characters, not bytes. If `count` is 0 or less, or larger than the
// rest, the whole rest is returned.
std::string GetSubString(std::string_view text, int start, int count)
{
    size_t begin = 0;
    eachCharacter(text, [&](std::string_view, size_t place) {
        if (start == 0)
            begin = place;
        return start-- > 0;
    });
    auto rest = text.substr(begin);
    size_t end = rest.size();
    if (count > 0)
        eachCharacter(rest, [&](std::string_view character, size_t place) {
            // Halves of emojis are copied but not counted. With a count of 2, "a", two halves, "b"
            // and "c" are cut after "b".
            if (!isHalfEmoji(character) && --count == 0)
                end = place + character.size();
            return count > 0;
        });
    return std::string(rest.substr(0, end));
}

// Removes the last character with all its bytes. An empty or malformed text stays unchanged, and
// the result is false.
bool DelLastFont(std::string& text)
{
    if (text.empty() || !CheckStrFormat(text))
        return false;
    size_t last = 0;
    eachCharacter(text, [&](std::string_view, size_t place) {
        last = place;
        return true;
    });
    text.resize(last);
    return true;
}

// Never cuts through a character: with three-byte characters and a limit of 8, 6 bytes remain. The
// result points into `text`, so the caller must keep that.
std::string_view cutToBytes(std::string_view text, size_t bytes)
{
    size_t end = 0;
    eachCharacter(text, [&](std::string_view character, size_t place) {
        bool fits = place + character.size() <= bytes;
        if (fits)
            end = place + character.size();
        return fits;
    });
    return text.substr(0, end);
}

// The dots come on top of `length`, which must be positive, because `GetSubString` takes 0 as no
// limit. A malformed text has length 0 for `GetStrLen`, so it's returned uncut.
std::string getTrimedName(std::string_view text, int length)
{
    return GetStrLen(text) <= length ? std::string(text) : GetSubString(text, 0, length) + "...";
}

// Puts each character on its own line, so that the label runs from top to bottom.
std::string GetPveLabelStr(std::string_view text)
{
    if (!CheckStrFormat(text)) {
        ENGINE_ASSERT(false, "this string is not utf8 formate");
        return {};
    }
    std::string label;
    eachCharacter(text, [&](std::string_view character, size_t place) {
        if (place > 0)
            label += '\n';
        label += character;
        return true;
    });
    return label;
}

std::string GetPveSectionLabelStr(std::string_view text)
{
    std::string label;
    if (std::ranges::none_of(utf8::decode(text), isIdeograph)) { // without Chinese characters, words stay whole
        label = text;
        // Only the first space becomes a line break, so there are at most two lines if the text
        // had none before.
        if (size_t gap = label.find(' '); gap != label.npos)
            label[gap] = '\n';
        return label;
    }
    int count = 0;
    eachCharacter(text, [&](std::string_view character, size_t) {
        // The break goes before the third character, so five characters become lines of two and
        // three.
        if (++count == 3)
            label += '\n';
        label += character;
        return true;
    });
    return label;
}

std::string clearEmoji(std::string_view text)
{
    std::string cleared;
    eachCharacter(text, [&](std::string_view character, size_t) {
        // Characters from U+10000 on take four bytes. This removes most emojis, but also rare
        // ideographs, while symbols of three bytes stay.
        if (character.size() < 4)
            cleared += character;
        return true;
    });
    return cleared;
}

std::string clearRichTag(std::string_view text)
{
    constexpr std::string_view kMarkers[] = { "<S>", "</S>", "<I>", "</I>", "<C>", "</C>", "<A>", "</A>", "<N>", "\n" };
    // From the last "<S>" on, all markers are removed. In the text before, only the "<S>" markers are removed, and
    // others stay.
    size_t last = text.rfind(kMarkers[0]);
    size_t rest = last == text.npos ? 0 : last;
    auto cleared = Replace(text.substr(0, rest), kMarkers[0], "");
    for (text.remove_prefix(rest); !text.empty();) {
        auto* marker = std::ranges::find_if(kMarkers, [&](auto known) { return text.starts_with(known); });
        bool isText = marker == std::end(kMarkers);
        // Copying single bytes doesn't harm longer characters, because the markers are ASCII and
        // can't match inside one. For example, "<C>a<S>b</S>" becomes "<C>ab".
        if (isText)
            cleared += text.front();
        text.remove_prefix(isText ? 1 : marker->size());
    }
    return cleared;
}

// `from` and the result are byte positions. Returns -1 if nothing is found or `from` is outside
// the text.
int IndexOf(std::string_view text, std::string_view part, int from)
{
    if (from < 0 || size_t(from) >= text.size())
        return -1;
    size_t found = text.find(part, size_t(from));
    return found == text.npos ? -1 : int(found);
}

// Appends to `pieces` without clearing it. Empty pieces are kept: "a,,b" gives "a", "" and "b".
void split(std::string_view text, std::string_view delimiter, std::vector<std::string>& pieces)
{
    if (delimiter.empty()) {
        pieces.emplace_back(text);
        return;
    }
    for (size_t end; (end = text.find(delimiter)) != text.npos; text.remove_prefix(end + delimiter.size()))
        pieces.emplace_back(text.substr(0, end));
    pieces.emplace_back(text);
}

// Drops one empty piece at each end but keeps those in between, so ",a,,b," gives "a", "" and "b".
// An empty text gives no pieces, hence the check before `front`.
std::vector<std::string> Split(std::string_view text, std::string_view delimiter)
{
    std::vector<std::string> pieces;
    split(text, delimiter, pieces);
    if (pieces.back().empty())
        pieces.pop_back();
    if (!pieces.empty() && pieces.front().empty())
        pieces.erase(pieces.begin());
    return pieces;
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to)
{
    // An empty `from` would be found at the start again and again, and the loop wouldn't end.
    if (from.empty())
        return std::string(text);
    std::string replaced;
    for (size_t end; (end = text.find(from)) != text.npos; text.remove_prefix(end + from.size()))
        replaced.append(text.substr(0, end)).append(to);
    return replaced.append(text);
}

void trim(std::string& text)
{
    // If there are only spaces, `npos + 1` wraps around to 0 and the whole text is erased.
    text.erase(text.find_last_not_of(' ') + 1);
    text.erase(0, text.find_first_not_of(' '));
}

// Reads local time such as "2014/3/5 12:30:00". The date is enough, and missing parts of the time
// count as 0. Without a full date, the result is 0.
int64_t stringToDatetime(const std::string& text)
{
    tm time {};
    if (std::sscanf(text.c_str(), "%4d/%2d/%2d %2d:%2d:%2d", &time.tm_year, &time.tm_mon, &time.tm_mday, &time.tm_hour,
            &time.tm_min, &time.tm_sec)
        < 3)
        return 0;
    time.tm_year -= 1900;
    time.tm_mon -= 1;
    time.tm_isdst = -1; // -1: the C library finds out whether daylight saving time applies
    return mktime(&time);
}

// Shortens "201403051230" to "14/03/05 12:30". Whatever follows the minutes is dropped.
std::string svrDateToShort(std::string_view text)
{
    if (text.size() <= 11)
        return {};
    auto two = [&](size_t place) { return text.substr(place, 2); };
    return format("%s/%s/%s %s:%s", two(2), two(4), two(6), two(8), two(10));
}

// Leaves the month as written, from 1 to 12, whereas `mktime` expects 0 to 11.
// `GetSecsByFormatTimeString` subtracts 1 for that reason. Seconds in the text are ignored.
bool GetTimeByFormatTimeString(std::string_view text, tm& time)
{
    if (text.size() <= 11)
        return false;
    time = {};
    int year = number(text.substr(0, 4));
    time.tm_mon = number(text.substr(4, 2));
    time.tm_mday = number(text.substr(6, 2));
    time.tm_hour = number(text.substr(8, 2));
    time.tm_min = number(text.substr(10, 2));
    ENGINE_ASSERT(year >= 1900 && year <= 2030, "year must be bigger than 1899, and be smaller than 2031");
    ENGINE_ASSERT(time.tm_mday >= 0 && time.tm_mday <= 31, "day is error [1, 31]");
    ENGINE_ASSERT(time.tm_min <= 60, "minutes is error");
    time.tm_year = year - 1900;
    return true;
}

int64_t GetSecsByFormatTimeString(std::string_view text)
{
    tm time;
    if (!GetTimeByFormatTimeString(text, time))
        return 0;
    time.tm_mon -= 1;
    time.tm_isdst = -1; // -1: the C library finds out whether daylight saving time applies
    return mktime(&time);
}

// Positive if `a` is later. The parameters aren't const because `mktime` normalizes both.
double GetDiffSec(tm& a, tm& b)
{
    return difftime(mktime(&a), mktime(&b));
}

std::string GetElapseTimeDetail(uint64_t from, uint64_t to)
{
    struct Unit {
        uint64_t seconds;
        int text;
    };
    constexpr Unit kUnits[] = { { 31 * 86400, kTextMonths }, { 86400, kTextDays }, { 3600, kTextHours },
        { 60, kTextMinutes } };
    auto& ago = StringManager::GetString(kTextAgo);
    // If `from` is in the future, the difference wraps around, and the text says "over a year ago".
    uint64_t elapsed = to - from;
    // The units go from large to small, and the first that fits at least once is used: 7200
    // seconds give 2 hours. A month has 31 days here, so "over a year" begins at 13 * 31 = 403
    // days.
    for (auto unit : kUnits)
        if (uint64_t count = elapsed / unit.seconds) {
            if (unit.text == kTextMonths && count > 12)
                return StringManager::GetString(kTextOverAYear) + ago;
            return std::to_string(count) + StringManager::GetString(unit.text) + ago;
        }
    return StringManager::GetString(kTextUnderAMinute) + ago;
}

std::string getDayTime(int64_t seconds)
{
    const auto time = Clock::local(seconds);
    return format("%d.%d.%d", time.tm_year + 1900, time.tm_mon + 1, time.tm_mday);
}

std::string GetNumShort(int value)
{
    if (value <= 99999)
        return std::to_string(value);
    // Rounds down, so 123456 is shown as 12 and the word for ten thousand.
    return std::to_string(value / 10000) + StringManager::GetString(kTextTenThousand);
}

// The texts of the ten digits must have consecutive ids, starting at `kTextZero`.
const std::string& GetChineseNumBySingleDigit(int value)
{
    return StringManager::GetString(kTextZero + std::abs(value % 10));
}

// Uses the last two digits and leaves out a zero in the tens: 25 gives the texts of 2 and 5, but 7
// only its own.
std::string GetChineseNumByDoubleDigit(int value)
{
    int tens = value / 10 % 10;
    return (tens != 0 ? GetChineseNumBySingleDigit(tens) : "") + GetChineseNumBySingleDigit(value);
}

std::string AddPlatFormExt(std::string_view name)
{
    return std::string(name) + ".png";
}

// Cuts off whatever follows the first ".png", so "a.png.x" becomes "a.png". Other names stay as
// they are.
std::string ReplacePlatFormExt(const std::string& name)
{
    size_t extension = name.find(".png");
    return extension == name.npos || extension == 0 ? name : name.substr(0, extension + 4);
}

}
