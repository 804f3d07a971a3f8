#include "engine/app/director.h"
#include "engine/base/format.h"
#include "engine/file/files.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/font.h"
#include "engine/text/label.h"
#include "tests/paths.h"
#include "tests/support/stage.h"

using namespace engine;

namespace {
constexpr char kDefaultFont[] = "publish/font/youyuan.ttf";
constexpr char kBlock[] = "\u2588"; // a character that fills its whole box
}

class TextTest : public StageTest {
protected:
    Label* add(const std::string& text, float size = 40, Point position = { 320, 480 })
    {
        auto* label = Label::create(text, "", size);
        label->setPosition(position);
        scene->addChild(label);
        return label;
    }
};

TEST(Utf8, BrokenBytesAreSkipped)
{
    struct {
        std::string bytes;
        std::u32string characters;
    } cases[] = {
        { "a\u00e9\u4e2d\U0001F600", U"a\u00e9\u4e2d\U0001F600" },
        { "\u4e2d\xe4\xb8", U"\u4e2d" }, // the text ends in the middle of a character
        { "\xe4\xb8"
          "a\xff\x80"
          "b",
            U"ab" },
        // Invalid: an overlong encoding, half of a surrogate pair, and a number above the highest character.
        { "\xc0\xaf\xed\xa0\x80\xf4\x90\x80\x80.", U"." },
    };
    for (auto& [bytes, characters] : cases) {
        EXPECT_EQ(utf8::decode(bytes), characters) << bytes;
        EXPECT_EQ(utf8::decode(utf8::encode(characters)), characters);
    }
}

TEST_F(TextTest, LinesBreakBetweenWordsAndChineseCharacters)
{
    float letter = Fonts::width("m", "", 20), han = Fonts::width("\u4e2d", "", 20);
    struct {
        std::string text;
        float width;
        std::vector<std::string> lines;
    } cases[] = {
        { "mm mm mm", 0, { "mm mm mm" } },
        { "mm mm mm\n\nm", letter * 6, { "mm mm", "mm", "", "m" } },
        { "mmmmm m", letter * 2, { "mm", "mm", "m", "m" } }, // a word that is wider than the line is split
        { "\u4e2d\u4e2d\u4e2d", han * 2, { "\u4e2d\u4e2d", "\u4e2d" } },
        // No line may begin with a full stop, so the character before the full stop also goes to the next line.
        { "\u4e2d\u4e2d\u3002", han * 2, { "\u4e2d", "\u4e2d\u3002" } },
        { "", 100, { "" } },
    };
    for (auto& [text, width, lines] : cases)
        EXPECT_EQ(Fonts::wrap(text, "", 20, width), lines) << text;
}

TEST_F(TextTest, ContentSizeIsRightAfterEachChange)
{
    auto* label = Label::create("one two", "", 20);
    auto line = label->getContentSize();
    EXPECT_FLOAT_EQ(line.width, Fonts::width("one two", "", 20));
    EXPECT_FLOAT_EQ(line.height, Fonts::lineHeight("", 20));

    label->setString("one two\none");
    EXPECT_EQ(label->getContentSize(), (Size { line.width, line.height * 2 }));
    label->setString("one two");
    label->setDimensions({ line.width, 0 }); // a label that is exactly as wide as its text doesn't wrap it
    EXPECT_EQ(label->getContentSize(), line);
    label->setDimensions({ line.width - 1, 0 });
    EXPECT_EQ(label->getContentSize(), (Size { line.width - 1, line.height * 2 }));
    label->setFontSize(40);
    EXPECT_GT(label->getContentSize().height, line.height * 2);
    label->setDimensions({ 100, 50 });
    label->setString("");
    EXPECT_EQ(label->getContentSize(), (Size { 100, 50 }));
    label->setDimensions({});
    EXPECT_EQ(label->getContentSize(), Size());
}

// `shrinkToFit` reduces the size in a loop. If that had no effect, the loop would never end.
TEST_F(TextTest, AWildSizeCanStillBeMadeSmaller)
{
    expectFlaw("too large");
    auto* label = add("m", 2147483648.f);
    EXPECT_LT(label->getFontSize() - 1, label->getFontSize());
}

TEST_F(TextTest, UnknownFontsAreReplaced)
{
    expectFlaw("Font publish/gallery");
    expectFlaw("font");
    EXPECT_EQ(Fonts::resolve("no such font"), Fonts::resolve(kDefaultFont));
    EXPECT_EQ(Fonts::resolve("Helvetica"), Fonts::resolve(kDefaultFont));
    for (auto* noFont : { "publish/gallery/night.png", "publish/gallery" })
        EXPECT_EQ(Fonts::resolve(noFont), Fonts::resolve(kDefaultFont)) << noFont;

    auto there = Fonts::resolve("");
    Files::replace(kDefaultFont, "/missing");
    auto* label = add(kBlock);
    EXPECT_EQ(Fonts::resolve("Helvetica"), "");
    EXPECT_FLOAT_EQ(label->getContentSize().width, 20);
    step();
    EXPECT_EQ(pixel(320, 480), (Pixel { 0, 0, 0 }));
    Files::replace(kDefaultFont, there);
    label->setString(std::string("a") + kBlock + "a"); // the font's file exists again
    step();
    EXPECT_EQ(pixel(320, 480), (Pixel { 255, 255, 255 }));
}

// Names, chat messages and mails can contain letters of any language, so one font isn't enough.
TEST_F(TextTest, OtherFontsHaveTheLettersThatTheFontLacks)
{
    expectFlaw("isn't a font");
    constexpr char kSquare[] = "\uF12E"; // a character that only the icon font contains
    Files::replace("publish/font/more1.ttf", sourcePath("README.md"));
    Files::replace("publish/font/more2.ttf", iconFontPath()); // simulates an update that adds fonts while the game runs
    auto* label = add(kSquare, 60);
    label->setStroke(4, { 0, 100, 200 });
    EXPECT_FLOAT_EQ(label->getContentSize().width, 60) << "as wide as it's drawn";
    EXPECT_FLOAT_EQ(label->getContentSize().height, Fonts::lineHeight("", 60));
    step();
    EXPECT_EQ(pixel(320, 480), (Pixel { 255, 255, 255 }));
    // The left edge of the symbol. An eighth of the symbol's box is empty on each side.
    const float edge = 320 - 60 * 9 / 24.f;
    EXPECT_NEAR_COLOR(pixel(edge - 2, 480), { 0, 100, 200 });
    for (auto* font : { "publish/font/more1.ttf", "publish/font/more2.ttf" })
        Files::replace(font, "");
}

TEST_F(TextTest, ColoursOfLettersAndStrokesAreTinted)
{
    auto* label = add(kBlock, 60);
    label->setFillColor({ 200, 100, 0 });
    label->setStroke(4, { 0, 100, 200 });
    auto size = label->getContentSize();
    Point inside { 320, 480 }, beside { 320 - size.width / 2 - 2, 480 };
    step();
    EXPECT_NEAR_COLOR(pixel(inside.x, inside.y), { 200, 100, 0 });
    EXPECT_NEAR_COLOR(pixel(beside.x, beside.y), { 0, 100, 200 });
    EXPECT_EQ(label->getContentSize(), size);

    label->setColor({ 255, 127, 0 });
    step();
    EXPECT_NEAR_COLOR(pixel(inside.x, inside.y), { 200, 50, 0 });
    EXPECT_NEAR_COLOR(pixel(beside.x, beside.y), { 0, 50, 0 });
    label->setStroke(0, {});
    scene->setCascadeOpacityEnabled(true);
    scene->setOpacity(128);
    step();
    EXPECT_NEAR_COLOR(pixel(inside.x, inside.y), { 100, 25, 0 });
    EXPECT_EQ(pixel(beside.x, beside.y), (Pixel { 0, 0, 0 }));
}

TEST_F(TextTest, AlignmentPlacesLinesInFixedDimensions)
{
    auto* label = add(std::string(kBlock) + "\n" + kBlock + kBlock, 40);
    label->setDimensions({ 200, 200 });
    float em = Fonts::width(kBlock, "", 40), line = Fonts::lineHeight("", 40);
    for (int horizontal : { 0, 1, 2 })
        for (int vertical : { 0, 1, 2 }) {
            label->setHorizontalAlignment(horizontal);
            label->setVerticalAlignment(vertical);
            step();
            float left = 220 + (200 - em) * float(horizontal) / 2;
            float top = 580 - (200 - line * 2) * float(vertical) / 2;
            EXPECT_EQ(pixel(left + em / 2, top - line / 2).r, 255) << horizontal << vertical;
            EXPECT_EQ(pixel(left + em + (horizontal == 1 ? em : -em * 2), top - line / 2).r, 0);
            EXPECT_EQ(pixel(horizontal == 2 ? left - em / 2 : left + em, top - line * 1.5f).r, 255);
        }
}

// Letters are rendered in the screen's resolution, and placed on whole pixels.
TEST_F(TextTest, LettersAreSharpOnEveryFrame)
{
    setFrame(1080, 1920, { 640, 960 });
    newScene();
    // The character is a horizontal bar. Wherever the label is, at most one row of pixels may be blurred at the upper
    // edge of the bar, and one at the lower edge.
    for (float shift : { 0.f, 0.3f, 0.6f }) {
        scene->removeAllChildren();
        add("\u4e00", 100, { 320.f, 480 + shift });
        step();
        shot("sharp");
        int blurred = 0;
        for (float y = 400; y < 560; y += 960 / 1620.f)
            blurred += pixel(320, y).r % 255 != 0;
        EXPECT_LE(blurred, 2) << shift;
    }
}

TEST_F(TextTest, ManyLabelsAreOneDrawCall)
{
    for (int i = 0; i < 100; ++i)
        add(format("Label %d \u4e2d\u6587", i), 12.f + float(i % 5) * 3, { 320, 9.f * float(i) });
    step();
    step(); // draw calls are counted in this second step, because the first one has to render the letters
    EXPECT_EQ(Director::get().drawCalls(), 1);
}

TEST_F(TextTest, LettersOutliveTheirTexture)
{
    const Pixel white { 255, 255, 255 };
    add(kBlock, 60);
    step();
    // These letters take so much memory that dropUnused() frees all letters.
    auto* letters = add("ABCDEFGHIJKLMNOPQRSTUVWXYZ", 300, { 320, 200 });
    step();
    EXPECT_EQ(pixel(320, 480), white);
    letters->removeFromParent();
    Fonts::dropUnused();
    step();
    EXPECT_EQ(pixel(320, 480), white);
    loseContext();
    step();
    EXPECT_EQ(pixel(320, 480), white);
}

TEST_F(TextTest, BitmapLabelsCentreTheirLines)
{
    expectFlaw("missing.fnt");
    constexpr char kDigits[] = "publish/font/zd_num_01.fnt";
    auto* font = BitmapFont::load(kDigits);
    ASSERT_TRUE(font);
    float digit = font->glyphs[U'8'].advance;
    auto* label = BitmapLabel::create();
    label->setString("8\n8888");
    label->setFontFile(kDigits);
    label->setFontFile("publish/font/missing.fnt");
    EXPECT_EQ(label->getFontFile(), kDigits);
    EXPECT_EQ(label->getContentSize(), (Size { digit * 4, font->lineHeight * 2 }));

    label->setPosition(320, 480);
    scene->addChild(label);
    step();
    Size cell { digit, font->lineHeight };
    auto brightness = [&](float x, float y) { return average({ { x, y }, cell }).r; };
    EXPECT_GT(brightness(320 - digit / 2, 480), 50);
    EXPECT_LT(brightness(320 - digit * 2, 480), 5);
    EXPECT_GT(brightness(320 - digit * 2, 480 - cell.height), 50);
}

TEST_F(TextTest, BitmapLabelsWritePlainlyWhatTheirFontLacks)
{
    auto* label = BitmapLabel::create("8剑侠8", "publish/font/zd_num_01.fnt");
    const float digit = BitmapLabel::create("8", label->getFontFile())->getContentSize().width,
                width = label->getContentSize().width;
    EXPECT_GT(width, digit * 3);
    label->setPosition(320, 480);
    scene->addChild(label);
    step();
    const Rect written { 320 - width / 2 + digit, 465, width - 2 * digit, 30 };
    EXPECT_GT(average(written).r, 50);
    label->setColor({ 0, 0, 0 });
    step();
    EXPECT_EQ(average(written).r, 0);
    label->setColor({ 255, 255, 255 });
    label->setOpacity(0);
    step();
    EXPECT_EQ(average(written).r, 0);
}
