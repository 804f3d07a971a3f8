#pragma once

#include <cstdint>
#include <ctime>
#include <string>
#include <string_view>
#include <vector>

// Texts, numbers and times as players read them. Texts are UTF-8. Words such as "days" come from the string table.
namespace ZQStringTool {

bool CheckStrFormat(std::string_view text); // whether the text is well-formed UTF-8
int GetStrLen(std::string_view text); // 0 for a malformed text
std::string GetCharAt(std::string_view text, int index);
// Returns `count` characters, beginning with the one at index `start`. If `count` is 0, returns the rest of the text.
// If `start` is past the end, begins with the first character. Emoji that a keyboard has sent as two surrogates are
// returned, too, but not counted.
std::string GetSubString(std::string_view text, int start, int count);
bool DelLastFont(std::string& text); // removes the last character; false for an empty or malformed text
// Cuts the text to at most `bytes` bytes, without cutting a character in two.
std::string_view cutToBytes(std::string_view text, size_t bytes);
std::string getTrimedName(std::string_view text, int length); // cuts off a longer text and adds "..."
std::string GetPveLabelStr(std::string_view text); // puts each character on a line of its own
// Breaks a text into two lines: after the first word or, in a script without spaces, after the second character.
std::string GetPveSectionLabelStr(std::string_view text);
std::string clearEmoji(std::string_view text); // removes characters of more than three bytes, such as emoji
// Removes the markers of rich text, to show it in a plain label. The result isn't safe to show as rich text.
std::string clearRichTag(std::string_view text);

int IndexOf(std::string_view text, std::string_view part, int from = 0); // -1: none
// Leaves out an empty first or last piece.
std::vector<std::string> Split(std::string_view text, std::string_view delimiter);
// Adds the pieces to `pieces`, even empty ones.
void split(std::string_view text, std::string_view delimiter, std::vector<std::string>& pieces);
std::string Replace(std::string_view text, std::string_view from, std::string_view to);
void trim(std::string& text); // removes spaces at both ends

// Times: seconds since 1970, shown in local time. The server writes "201405061230" for 6 May 2014, 12:30.
int64_t stringToDatetime(const std::string& text); // "2014/5/6 12:30:00"; 0 if the text isn't a date
std::string svrDateToShort(std::string_view text); // "14/05/06 12:30"
bool GetTimeByFormatTimeString(std::string_view text, tm& time); // tm_mon is the month as written, 1 to 12
int64_t GetSecsByFormatTimeString(std::string_view text); // 0 when the text is too short
double GetDiffSec(tm& a, tm& b); // a - b
std::string GetElapseTimeDetail(uint64_t from, uint64_t to); // "3 h ago"
std::string getDayTime(int64_t seconds); // "2014.5.6"

std::string GetNumShort(int number); // numbers from 100,000 on are given in units of ten thousand
inline std::string getMoneyString(int number)
{
    return GetNumShort(number);
}
const std::string& GetChineseNumBySingleDigit(int number); // the string table's text for the number's last digit
std::string GetChineseNumByDoubleDigit(int number); // the string table's texts for the number's last two digits

// Names of pictures.
std::string AddPlatFormExt(std::string_view name); // appends ".png"
std::string ReplacePlatFormExt(const std::string& name); // removes everything after ".png"
// Returns the path unchanged.
inline std::string GetTexturePlatPath(std::string path)
{
    return path;
}

}
