/*
 * Checks the table of texts behind StringManager and the string helpers of ZQStringTool. The
 * fixture saves and reloads a table of 800 texts before each test, so a helper that takes words
 * from the table returns ids such as "[701][690]", which show the texts it chose. Tests that need
 * other texts replace the table with setTexts() or save a damaged file. The StringManager is
 * shared, and a reload overwrites just the entries that the new table holds.
 */
#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "tests/services/workspace.h"
#include "tests/support/flaws.h"
#include "tests/support/time_zone.h"

using namespace ZQStringTool;
using Texts = std::vector<std::string>;

class TextTest : public WorkspaceTest { };

TEST_F(TextTest, AnUnknownTextIsAFlawAndReplacedByTheFirst)
{
    // The flaws are announced before the calls that cause them. Index 3 holds "#3", which counts
    // as a gap: it is reported, but still returned as it stands.
    expectFlaw("texts.txt has no text 800");
    expectFlaw("no text -1");
    expectFlaw("no text 3");
    setTexts({ "a", "", "b", "#3" });
    EXPECT_EQ(StringManager::GetString(1), "");
    EXPECT_EQ(StringManager::GetString(2), "b");
    EXPECT_EQ(StringManager::GetString(700), "[700]") << "a shorter table leaves the rest as it was";
    EXPECT_EQ(StringManager::GetString(3), "#3") << "what the packer puts into a gap";
    EXPECT_EQ(StringManager::GetString(800), "a");
    EXPECT_EQ(StringManager::GetString(-1), "a");
}

TEST_F(TextTest, AFormatThatDoesntFitIsToldWithItsNumber)
{
    expectFlaw("bundle/texts.txt, text 1: The %s of \"Sweep %s\"");
    setTexts({ "a", "Sweep %s" });
    // The text wants a string and gets the number 5, so it comes back unformatted.
    EXPECT_EQ(StringManager::Format(STR_CONST(1), 5), "Sweep %s");
}

TEST_F(TextTest, ADamagedTableKeepsTheTextsThatItLacks)
{
    // The table promises 3 texts. The first is "a", the second claims 7 bytes but has 1, so entry
    // 1 keeps its earlier "[1]". The size 8 is given because the data contains zeros.
    files->SaveFile("str.bin", std::string_view("\0\3\0\1a\0\7b", 8));
    StringManager::Instance()->ReloadString();
    EXPECT_EQ(StringManager::GetString(0), "a");
    EXPECT_EQ(StringManager::GetString(1), "[1]");
}

TEST_F(TextTest, CutsByCharacters)
{
    EXPECT_EQ(GetStrLen("剑侠a"), 3);
    // One broken character at the end makes the whole length 0, not 1.
    EXPECT_EQ(GetStrLen("剑\xC3"), 0);
    EXPECT_EQ(GetCharAt("剑侠a", 1), "侠");
    EXPECT_EQ(GetCharAt("剑侠a", 3), "");
    EXPECT_EQ(getTrimedName("剑侠客栈", 3), "剑侠客...");
    EXPECT_EQ(getTrimedName("剑侠客", 3), "剑侠客");
    EXPECT_EQ(GetPveLabelStr("剑侠a"), "剑\n侠\na");
    // Four Chinese characters break after the second, while other text breaks at its first space.
    // Without a space it stays on one line.
    EXPECT_EQ(GetPveSectionLabelStr("剑侠客栈"), "剑侠\n客栈");
    EXPECT_EQ(GetPveSectionLabelStr("The Far Peak"), "The\nFar Peak");
    EXPECT_EQ(GetPveSectionLabelStr("Spoils"), "Spoils");
    EXPECT_EQ(GetPveSectionLabelStr("Болота"), "Болота");
    EXPECT_EQ(clearEmoji("a\xF0\x9F\x98\x80剑"), "a剑");

    std::string name = "a剑";
    EXPECT_TRUE(DelLastFont(name));
    EXPECT_EQ(name, "a");
    EXPECT_TRUE(DelLastFont(name));
    EXPECT_FALSE(DelLastFont(name));

    // Positions count characters, not bytes. A count of 0 means up to the end, and a start behind
    // the end, such as 9 in "abcdef", is taken as 0.
    struct {
        const char* text;
        int start, count;
        const char* part;
    } cases[] = {
        { "abcdef", 2, 3, "cde" }, { "abcdef", 2, 0, "cdef" }, { "abcdef", 9, 2, "ab" }, { "剑侠客", 1, 1, "侠" },
        { "한글자", 0, 2, "한글" },
        { "a\xED\xA0\xBD\xED\xB8\x80xy", 0, 2, "a\xED\xA0\xBD\xED\xB8\x80x" }, // the emoji stays, but doesn't count
    };
    for (auto& [text, start, count, part] : cases)
        EXPECT_EQ(GetSubString(text, start, count), part) << text;
}

TEST_F(TextTest, SplitsReplacesAndTrims)
{
    EXPECT_EQ(Split("1.2.3", "."), (Texts { "1", "2", "3" }));
    EXPECT_EQ(Split(".1..2.", "."), (Texts { "1", "", "2" }));
    EXPECT_EQ(Split("", "."), Texts {});
    // Unlike Split(), split() appends to the pieces already there and keeps an empty piece after
    // the last separator.
    Texts pieces { "kept" };
    split("a,,b,", ",", pieces);
    EXPECT_EQ(pieces, (Texts { "kept", "a", "", "b", "" }));
    // The inserted "--" isn't searched again, or the replacement would never end.
    EXPECT_EQ(Replace("a-b-c", "-", "--"), "a--b--c");
    EXPECT_EQ(IndexOf("abcabc", "c", 3), 5);
    EXPECT_EQ(IndexOf("abc", "c", 3), -1);
    for (auto [text, trimmed] : { std::pair { "  a b  ", "a b" }, { "   ", "" }, { "", "" } }) {
        std::string changed = text;
        trim(changed);
        EXPECT_EQ(changed, trimmed);
    }
}

TEST_F(TextTest, TakesTheMarkersOfRichTextAway)
{
    EXPECT_EQ(clearRichTag("<S><C>ff</C>red</S>"), "ffred");
    // The C markers inside S went away above, but those outside of it stay.
    EXPECT_EQ(clearRichTag("a<C>b</C><S>c</S>"), "a<C>b</C>c");
    EXPECT_EQ(clearRichTag("one<N>two\nthree"), "onetwothree");
    EXPECT_EQ(clearRichTag("<S>a</S><S>b</S><"), "a</S>b<");
    // These are 1048576 line breaks. Moving the rest of the text for each removed one would copy
    // about 2^39 bytes.
    EXPECT_EQ(clearRichTag(std::string(1 << 20, '\n')), "") << "in one pass";
}

TEST_F(TextTest, DatesAreReadWhereThePlayerIs)
{
    constexpr int64_t kHour = 3600, kHalfPastTwelve = 1399379400; // 12:30 on 6 May 2014 in UTC
    // Berlin is 2 hours ahead because May has summer time. With its winter offset of 1 hour, the
    // result would be 3600 s too late.
    for (auto [place, ahead] : { std::pair { kShanghai, 8 }, { kBerlin, 2 } }) {
        TimeZone zone(place);
        EXPECT_EQ(GetSecsByFormatTimeString("201405061230"), kHalfPastTwelve - ahead * kHour) << place;
        EXPECT_EQ(stringToDatetime("2014/5/6 12:30:00"), kHalfPastTwelve - ahead * kHour) << place;
    }
}

TEST_F(TextTest, TellsTimesAndNumbers)
{
    tm time {};
    EXPECT_TRUE(GetTimeByFormatTimeString("201405061230", time));
    // The month stays as written. The C library counts from 0, so mktime() would take this 5 for
    // June.
    EXPECT_EQ(time.tm_mon, 5);
    EXPECT_FALSE(GetTimeByFormatTimeString("20140506123", time));
    EXPECT_EQ(stringToDatetime("soon"), 0);
    EXPECT_EQ(getDayTime(GetSecsByFormatTimeString("201405061230")), "2014.5.6");
    EXPECT_EQ(svrDateToShort("201405061230"), "14/05/06 12:30");

    constexpr uint64_t kMonth = 31 * 86400;
    // The last case puts the second time 5 s before the first, at 995. It gets the same text as a
    // gap of 13 months.
    for (auto [seconds, text] : { std::pair { uint64_t(59), "[701][690]" }, { 60, "1[691][690]" },
             { 7200, "2[692][690]" }, { kMonth - 1, "30[693][690]" }, { 12 * kMonth, "12[412][690]" },
             { 13 * kMonth, "[751][690]" }, { uint64_t(-5), "[751][690]" } })
        EXPECT_EQ(GetElapseTimeDetail(1000, 1000 + seconds), text);

    EXPECT_EQ(GetNumShort(99999), "99999");
    // Whole ten thousands are counted and the rest is dropped: 123456 / 10000 = 12. The number
    // 99999 is still written out.
    EXPECT_EQ(GetNumShort(123456), "12[13]");
    // The digit n is text 34 + n, so 7 gives [41]. Of 147 just the last two digits count: 4 gives
    // [38] and 7 gives [41].
    for (auto [number, text] :
        { std::pair { 0, "[34]" }, { 7, "[41]" }, { 10, "[35][34]" }, { 15, "[35][39]" }, { 147, "[38][41]" } })
        EXPECT_EQ(GetChineseNumByDoubleDigit(number), text);
    for (auto [name, picture] : { std::pair { "a.png", "a.png" }, { ".png", ".png" }, { "a.pngx", "a.png" } })
        EXPECT_EQ(ReplacePlatFormExt(name), picture);
}
