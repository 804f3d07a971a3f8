/*
 * Checks the reader of binary story scripts against bytes spelled out by hand. The sample has a
 * step of each kind, is loaded and compared field by field, and is then packed again, so reader
 * and packer must agree on the format. The same bytes, cut short or given odd values, show what is
 * refused and what is skipped. No game is started for this.
 */
#include "story/ScenexmlManager.h"
#include "tools/packer/script_writer.h"

#include <gtest/gtest.h>

namespace {

// Encodes values as in a script: a number takes 16 bits, and a text begins with its length.
std::string spell(std::initializer_list<std::variant<int, const char*>> items)
{
    // The high byte comes first and only the low 16 bits are kept: 400 becomes 01 90, and -1
    // becomes FF FF. A text such as "face" is 00 04 and its four letters; an empty text is just 00
    // 00.
    auto number = [](size_t value) { return std::string { char(value >> 8), char(value) }; };
    std::string bytes;
    for (auto& item : items) {
        auto* text = std::get_if<const char*>(&item);
        bytes += text ? number(strlen(*text)) + *text : number(size_t(std::get<int>(item)));
    }
    return bytes;
}

std::string header(int steps)
{
    // The last number announces how many steps follow. The 7 is the one that the packer is given
    // below to write the same header.
    return spell({ 0, 7, "", "", steps });
}

// Neighbouring fields have different values, so that two fields read in the wrong order are
// noticed. This text and kBox have to stay above kScript, because globals of a file are
// initialized from top to bottom.
const std::string kHead =
    spell({ 1, 2, 3, 4, 5, -1, "face", "", "", "moveleft", "fade", 7, 8, "name", "", "font", 9, 10, 11, "tip" });
const std::string kBox = spell({ 21, 22, 23, 24, 25, 26, 27, "type", "words", "", "scalex", "scaley", "", "voice" });

// A script with one step of each kind.
const std::string kScript = header(11) + spell({ 0, 9, 1 }) + kHead + kBox //
    + spell({ 1, 0, 2 }) + kHead + kBox
    + spell({ 1, 31, 32, 33, "", "moveup", "movedown", "paper", 2, 1, "line", 34, 35, "type", "Yes", "gotostep" })
    + spell({ 2, 0, 3, 400, "shake" }) //
    + spell({ 3, 0, 4, 41, 42, 43, "bell", "", "scale", "", "gotoscene" }) + kBox
    + spell({ 4, 0, 5, 51, 52, 53, 1, "lamp", "", "moveright", "flare", "talk", "", "", "ding" })
    + spell({ 5, 0, 6, 61, 1, "scale", "die", "model" }) //
    + spell({ 6, 0, 7, -1, 1, "play", "tune" }) //
    + spell({ 7, 0, 8, -2, "unload", "bang" })
    + spell({ 8, 0, 9, 2, "test", 0, 91, "choice", 0, 92, "send_chat_choice" }) //
    + spell({ 9, 0, 10 }) + kHead + kBox
    + spell({ 1, 101, 102, 103, "shelf", "", "scale", 104, "pot", "happy", "admire_award" })
    + spell({ 10, 0, 11, 111, 112, "title", "label", "Dawn", "", "moveleft" });

class Script : public testing::Test {
protected:
    template <class Body>
    const Body& at(int position)
    {
        // The position must exist. If its step is of another kind, std::get throws and the test
        // fails.
        return std::get<Body>(script.getStepById(position)->body);
    }
    ScenexmlManager script;
};

// The parentheses around the fields keep their commas together as one macro argument, and they
// also become the parentheses of the first tuple's constructor.
#define EXPECT_FIELDS(fields, ...) EXPECT_EQ(std::tuple fields, std::tuple(__VA_ARGS__))

}

TEST_F(Script, EveryFieldHasItsPlaceInTheFile)
{
    ASSERT_TRUE(script.load(kScript));
    // A step begins with its id, its duration and its kind, here 0, 9 and 1. The sample's kinds
    // run from 1 to 11, one more than the position.
    EXPECT_EQ(script.getStepById(0)->duration, 9);
    EXPECT_FALSE(script.getStepById(-1) || script.getStepById(11));

    auto& [head, box] = at<STORY_TALK_PARAM>(0);
    EXPECT_FIELDS((head.x, head.y, head.toward, head.iconScale, head.stay, head.generalId, head.headName), 1, 2, 3, 4,
        5, -1, "face");
    EXPECT_FIELDS((head.ani.inType, head.ani.outType), STORY_ANI_MOVELEFT, STORY_ANI_FADE);
    EXPECT_FIELDS((head.title.x, head.title.y, head.title.text, head.title.font), 7, 8, "name", "font");
    EXPECT_FIELDS((head.tip.x, head.tip.y, head.tip.flip, head.tip.name), 9, 10, 11, "tip");
    EXPECT_FIELDS(
        (box.fontSize, box.x, box.y, box.speed, box.wildcard, box.stay, box.rich), 21, 22, 23, 24, 25, 26, 27);
    EXPECT_FIELDS((box.fontName, box.text, box.ani.inType, box.sound), "type", "words", STORY_ANI_SCALEX, "voice");
    auto& question = at<STORY_OPTION_PARAM>(1);
    auto& line = question.items.at(0);
    EXPECT_FIELDS((question.x, question.y, question.spacing, question.panelBg), 31, 32, 33, "paper");
    EXPECT_FIELDS((line.slot, line.showTip, line.bgName, line.fontSize, line.action.value, line.text), 2, 1, "line", 34,
        35, "Yes");
    auto& button = at<STORY_BUTTON_PARAM>(3);
    EXPECT_FIELDS((button.x, button.y, button.action.value, button.buttonName), 41, 42, 43, "bell");
    auto& add = at<STORY_ADDCCB_PARAM>(4);
    EXPECT_FIELDS((add.ccbId, add.x, add.y, add.wait, add.timeline, add.talkText, add.sound), 51, 52, 53, 1, "flare",
        "talk", "ding");
    auto& del = at<STORY_DELCCB_PARAM>(5);
    EXPECT_FIELDS((del.ccbId, del.ani.outType, del.timeline, del.fadeNode), 61, STORY_ANI_SCALE, "die", "model");
    EXPECT_FIELDS((at<STORY_MUSIC_PARAM>(6).soundId, at<STORY_EFFECT_PARAM>(7).action), -1, STORY_MUSIC_UNLOAD);
    EXPECT_EQ(at<STORY_CONDITION_PARAM>(8).items.at(1).action.value, 92);
    auto& touch = at<STORY_TOUCH_PARAM>(9);
    EXPECT_FIELDS((touch.x, touch.y, touch.scale, touch.items.at(0).nodeName), 101, 102, 103, "pot");
    auto& art = at<STORY_ARTMSG_PARAM>(10);
    EXPECT_FIELDS((art.x, art.ccbName, art.labelName, art.text), 111, "title", "label", "Dawn");

    std::vector<StoryStepParam> steps;
    while (auto* step = script.getStepById(int(steps.size())))
        steps.push_back(*step);
    // Comparing the bytes also covers the fields that are not compared one by one above, such as
    // the empty texts.
    EXPECT_EQ(pack::bytesOf(7, steps), kScript) << "the packer writes the same";
}

TEST_F(Script, AFileThatEndsEarlyIsRefusedWhole)
{
    // The script is cut at each possible length, so also in the middle of a number or a text.
    // After a refusal even the steps that were read whole must be gone.
    for (size_t size = 0; size < kScript.size(); ++size) {
        ASSERT_FALSE(script.load(kScript.substr(0, size))) << size;
        ASSERT_FALSE(script.getStepById(0)) << size;
    }
    // Read without a sign, the length -1 would be 65535, and the 70000 letters would suffice for
    // it. So the script is refused for the length and not for a lack of bytes.
    EXPECT_FALSE(script.load(header(1) + spell({ 0, 0, 3, 0, -1 }) + std::string(70000, 'x'))) << "a negative length";
    EXPECT_FALSE(script.load(header(0)));
}

TEST_F(Script, WhatIsUnknownIsPassedOver)
{
    // The kinds 12 and 0 are unknown, so only their three numbers are skipped and the third step
    // moves to position 0, keeping its id 2. An unknown action name such as "Exit" becomes no
    // action.
    ASSERT_TRUE(script.load(header(3) + spell({ 0, 0, 12, 1, 0, 0, 2, 0, 3, 5, "Exit" })));
    EXPECT_EQ(script.getStepById(0)->id, 2);
    EXPECT_EQ(at<STORY_ACTION_STEP_PARAM>(0).action.type, STORY_ACTION_NONE);

    // At most three items are read, and -1 also leads to three. An item takes 6 bytes here, a
    // number, a value and an empty name, so the 60 zero bytes would be enough for ten and don't
    // cause the limit.
    for (auto [count, read] : { std::pair { 0, 0u }, { 2, 2u }, { 5, 3u }, { -1, 3u } }) {
        ASSERT_TRUE(script.load(header(1) + spell({ 0, 0, 9, count, "" }) + std::string(60, '\0')));
        EXPECT_EQ(at<STORY_CONDITION_PARAM>(0).items.size(), read) << count;
    }
}
