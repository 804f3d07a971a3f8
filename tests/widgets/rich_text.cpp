/*
 * Checks how markup becomes labels, icons and links, and what happens when a link is opened.
 * ZQText lays the pieces out from its upper left corner, so later lines have negative positions.
 * The helper functions write the resulting children as one string, which lets a test compare
 * words, order and positions at once. ZQTextBuilder is checked by the markup it writes, and
 * ZQTextLink by the calls that reach the registered functions.
 */
#include "Base/ZQStream.h"
#include "engine/base/log.h"
#include "engine/draw/frame.h"
#include "engine/draw/sprite.h"
#include "engine/input/input.h"
#include "engine/ui/menu.h"
#include "Extensions/ZQText.h"
#include "Extensions/ZQTextBuilder.h"
#include "Extensions/ZQTextLink.h"
#include "Extensions/ZQUnderline.h"
#include "tests/support/stage.h"

#include <ctime>

using namespace engine;

namespace {

class RichTextTest : public StageTest { };

// Returns "text@x,y" for each piece of the text, in order. Links are in brackets.
std::string pieces(const ZQText* text)
{
    std::string all;
    auto add = [&](const Node& node, const std::string& words) {
        all += format("%s@%d,%d ", words, int(node.getPositionX()), int(node.getPositionY()));
    };
    // Links aren't direct children of the text but items of a menu, so menus are searched one
    // level deeper.
    for (auto& child : text->getChildren()) {
        if (auto* label = as<Label>(child))
            add(*label, label->getString());
        else if (as<Sprite>(child))
            add(*child, "icon");
        else if (auto* menu = as<Menu>(child))
            for (auto& item : menu->getChildren())
                if (auto* link = as<ZQMenuItemFontLink>(item))
                    add(*link, '[' + link->getLabel()->getString() + ']');
    }
    return all;
}

std::string laidOut(const std::string& markup, int width, int fontSize)
{
    return pieces(ZQText::Create(markup, width, fontSize, 0));
}

}

TEST_F(RichTextTest, LinesBreakWhereTheEstimateFillsThem)
{
    // A line is as high as the font size plus 5: 29 points for 24, and 25 for 20. A width of 0 or
    // 1 sets no limit. Lines break at blanks and between Chinese characters, and inside a word
    // only if it is too long for a line. A comma mustn't begin a line: four characters would fit
    // into 100 points, but the fourth moves down to stay with its comma. Stray words between
    // elements end the text, and an opening tag inside a piece of text counts as words.
    struct {
        const char* markup;
        int width, fontSize;
        const char* expected;
    } cases[] = {
        { "<S>Hi</S>", 200, 24, "Hi@0,0 " },
        { "<S>A</S><N><S>B</S>", 200, 24, "A@0,0 B@0,-29 " },
        { "<S>abcdefghijkl</S>", 100, 20, "abcdefghi@0,0 jkl@0,-25 " },
        { "<S>abcdefghijkl</S>", 0, 20, "abcdefghijkl@0,0 " },
        { "<S>abcdefghijkl</S>", 1, 20, "abcdefghijkl@0,0 " },
        { "<S>一二三四五</S>", 100, 24, "一二三四@0,0 五@0,-29 " },
        { "<S>一二</S>", 5, 24, "一@0,0 二@0,-29 " }, // the text has less room than a single character needs
        { "<S>to read it</S>", 80, 20, "to read@0,0 it@0,-25 " },
        { "<S>to read it</S>", 65, 20, "to@0,0 read@0,-25 it@0,-50 " },
        { "<S>el corazón</S>", 90, 20, "el@0,0 corazón@0,-25 " },
        { "<S>моё настроение</S>", 130, 20, "моё@0,0 настроение@0,-25 " },
        { "<S>一二三四，五</S>", 100, 24, "一二三@0,0 四，五@0,-29 " },
        { "<S>一二 </S><S>word</S>", 80, 20, "一二 @0,0 word@0,-25 " },
        { "<S>a\nb\n\nc</S>", 200, 20, "a@0,0 b@0,-25 c@0,-75 " },
        { "before<S>shown</S>", 200, 20, "" },
        { "<S>a</S>between<S>b</S>", 200, 20, "a@0,0 " },
        { "<S><S>a</S>", 200, 20, "<S>a@0,0 " },
        { "<S><C>0xff00</C>go<A>1:1,5</A></S>", 200, 20, "[go]@0,0 " },
    };
    for (auto& [markup, width, fontSize, expected] : cases)
        EXPECT_EQ(laidOut(markup, width, fontSize), expected) << markup << ' ' << width;

    auto* text = ZQText::Create("<S>abcdefghijkl</S>", 100, 20, 0xFF0000);
    // Two lines of 25 points make the height of 50.
    EXPECT_EQ(text->getContentSize(), (Size { 100, 50 }));
    EXPECT_GT(text->GetMaxWidth(), 40);
    EXPECT_EQ(as<Label>(text->getLastChild())->getColor(), (Color { 255, 0, 0 }));
    // The last argument limits the height, and 20 points leave no room for a second line.
    EXPECT_EQ(pieces(ZQText::Create("<S>abcdefghijkl</S>", 100, 20, 0, 20)), "abcdefghi@0,0 ") << "no room below";
}

TEST_F(RichTextTest, WideLettersStayWithinTheWidth)
{
    for (const char* words : { "WOW WOW WOW WOW WOW WOW WOW WOW", "WWWWWWWWWWWWWWWWWWWWWWWW", "woman among mammoths" })
        for (int width = 40; width < 300; width += 7) {
            // The short piece in front makes the words begin in the middle of a line, where less
            // than the full width is left.
            auto* text = ZQText::Create(format("<S>Mm</S><S>%s</S>", words), width, 24, 0);
            EXPECT_LE(text->GetMaxWidth(), width + 1) << words;
        }
}

TEST_F(RichTextTest, IconsStandInTheLineAsLargeAsTheLetters)
{
    // The first digit is the icon's type and the rest is its name, in the form that
    // ZQTextBuilder::AppendIcon writes.
    auto* text = ZQText::Create("<I>43</I><S>a</S><I>1none</I><S>b</S>", 200, 20, 0);
    auto* badge = as<Sprite>(text->getChildren()[1]);
    ASSERT_TRUE(badge);
    EXPECT_EQ(badge->getBoundingBox().size, (Size { 20, 20 }));
    EXPECT_LE(badge->getBoundingBox().maxY(), 0);
    EXPECT_GT(badge->getBoundingBox().minY(), -25);
    auto* a = text->getChildren()[2].get();
    EXPECT_EQ(a->getPositionX(), 20);
    // In front of the last letter are 20 points for the first icon, the width of the first letter
    // and 20 points for the second icon, which has no child of its own. One point is allowed as
    // tolerance.
    EXPECT_GE(text->getChildren()[3]->getPositionX(), 40 + a->getContentSize().width - 1) << "an icon keeps its room";
}

TEST_F(RichTextTest, TheBinaryFormHasTheSameElements)
{
    auto stream = ZQStream::CreateWriteStream();
    // The count covers the two texts, the two elements of a single byte between them and the
    // unknown one at the end.
    stream.WriteShort(5);
    stream.WriteChar(0);
    stream.WriteChar(3); // a piece of text with a colour and a link
    stream.WriteInt(0x112233);
    stream.WriteString("go");
    stream.WriteString("9:1");
    stream.WriteChar(3);
    stream.WriteChar(2);
    stream.WriteChar(0);
    // With 0 here neither a colour nor a link is in the stream, so the words follow directly.
    stream.WriteChar(0);
    stream.WriteString("on");
    stream.WriteChar(9); // a piece of an unknown kind
    EXPECT_EQ(pieces(ZQText::Create(stream, 200, 20, 0)), "[go]@0,0 on@0,-25 ");
}

TEST_F(RichTextTest, WhatPlayersWriteStaysText)
{
    ZQTextBuilder line;
    // Removing tags once isn't enough. When the closing tag inside the last part is taken out, the
    // characters around it join to form another one, which must go too. The link's own text is
    // treated in the same way.
    line.AppendString("a</S><S>b<A>4:0,evil</A><</S>/S>", 0xFF, "cu</A>id1");
    line.AppendIcon("x.png", 4);
    line.AppendNewLine();
    line.AppendRichText("<S>c</S>");
    EXPECT_EQ(line.GetText(), "<S><C>0xFF</C>ab4:0,evil<A>cuid1</A></S><I>4x.png</I><N><S>c</S>");
}

TEST_F(RichTextTest, ALinkOpensWhatItsFeatureAdded)
{
    static std::string opened; // static, because the registered functions exist longer than this test
    // The parameters of the function determine how the link is read. A key may have two numbers,
    // with the arguments after the comma, or one number, with the first argument after the colon.
    ZQTextLink::add("1:3", [](int chapter, int map, int stage) { opened += format("%d-%d-%d ", chapter, map, stage); });
    ZQTextLink::add("5", [](uint64_t id, int, const std::string& name) { opened += format("%llu %s ", id, name); });
    // The long number is the largest value of 64 bits and must arrive unchanged. If an argument is
    // missing, negative or too large for an int, the function isn't called at all.
    struct {
        const char *link, *expected;
    } cases[] = {
        { "1:3,1,2,3", "1-2-3 " },
        { "5:18446744073709551615,3,龙", "18446744073709551615 龙 " },
        { "1:3,1,2", "" }, // the last argument is missing
        { "1:3,1,2,-1", "" },
        { "1:3,1,2,99999999999", "" },
        { "9:1", "" },
        { "3", "" },
        { "", "" },
        { "4:0,example.org", "" }, // links in players' texts mustn't open websites
        { "6:101,1", "" },
    };
    for (auto& [link, expected] : cases) {
        opened.clear();
        ZQTextLink::DoLink(nullptr, link, false);
        EXPECT_EQ(opened, expected) << link;
    }

    auto* text = ZQText::Create("<S>plain </S><S>tap me<A>1:3,4,5,6</A></S>", 300, 30, 0xFFFFFF);
    text->setPosition(100, 500);
    scene->addChild(text);
    step();
    opened.clear();
    // The text hangs down from y = 500, so 485 is within its first line. This tap meets the plain
    // words and the next one the link, so a single call must result.
    Input::tap({ 110, 485 });
    Input::tap({ 220, 485 });
    step();
    EXPECT_EQ(opened, "4-5-6 ");
}

TEST_F(RichTextTest, ATypewriterShowsOneMoreWithEachStep)
{
    auto* text = ZQText::CreateByStory("<S>abc</S><N><S>de<A>9:1</A></S>", 200, 20, 0);
    // Three letters, the line break and two letters make 6 steps.
    EXPECT_EQ(text->getStrLen(), 6);
    // The fourth step is the line break, which shows nothing new. The link is listed before the
    // label because its menu is the earlier child.
    const char* steps[] = { "a@0,0 ", "ab@0,0 ", "abc@0,0 ", "abc@0,0 ", "[d]@0,-25 abc@0,0 ", "[de]@0,-25 abc@0,0 " };
    for (int i = 0; i < 6; ++i) {
        EXPECT_EQ(text->UpdateByStory(), i == 5) << i;
        EXPECT_EQ(pieces(text), steps[i]);
    }

    text = ZQText::CreateByStory("<S>so it goes</S>", 50, 20, 0);
    // In these cases the call advances by one less than its argument: 5 shows two letters, the
    // blank and one more letter. That letter is already on the second line, because the place of
    // its word was settled beforehand.
    text->UpdateByStoryAll(5);
    EXPECT_EQ(pieces(text), "so@0,0 i@0,-25 ") << "where the whole word will stand";

    text = ZQText::CreateByStory("<S>abc</S><S>def</S>", 200, 20, 0);
    text->UpdateByStoryAll(1);
    EXPECT_EQ(pieces(text), "");
    text->UpdateByStory();
    // One letter is there already, and three more reach the first letter of the second piece.
    text->UpdateByStoryAll(4);
    EXPECT_TRUE(pieces(text).starts_with("abc@0,0 d@")) << pieces(text);
    text->UpdateByStoryAll(500);
    EXPECT_TRUE(text->UpdateByStory());
}

TEST_F(RichTextTest, AMegabyteOfAnythingIsLaidOutAtOnce)
{
    for (std::string part : { "<S>", "<I>", "<N>", "<S>a</S>", "<A>", "剑" }) {
        // These two parts are put inside an open piece of text, since they would end the text at
        // once outside of it.
        std::string text = part == "<A>" || part == "剑" ? "<S>" : "";
        while (text.size() < 1 << 20)
            text += part;
        // Both layouts share the limit, which work that grows with the square of the length would
        // exceed. The second one has a tiny width, which results in a huge number of lines.
        auto start = std::clock();
        ZQText::Create(text, 500, 24, 0);
        ZQText::Create(text + "</S>", 10, 24, 0);
        EXPECT_LT(double(std::clock() - start) / CLOCKS_PER_SEC, 5) << part; // in seconds of processor time
    }
}

TEST_F(RichTextTest, ColumnsRunFromRightToLeft)
{
    auto* columns = ZQText::CreateVertical("一二三四五", 100, 24, 0);
    ASSERT_EQ(columns->getChildrenCount(), 2);
    EXPECT_EQ(as<Label>(columns->getFirstChild())->getString(), "一\n二\n三\n四");
    // The second column is 24 + 5 = 29 points to the left of the first, which holds the four
    // characters that fit into 100 points.
    EXPECT_EQ(columns->getLastChild()->getPosition(), (Point { -29, 0 }));
}
