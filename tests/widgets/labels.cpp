/*
 * Checks the widgets that show or take text: countdown, rolling number, typed message, text field,
 * edit box, outlined and underlined label, and tip. The fixture builds most of them from one scene
 * file and is itself the listener of them all. Each report adds a word to one string, so a test
 * can check what was reported, how often and in which order. Time passes only through step and
 * Clock, which makes letters per second and remaining seconds exact. The text field, the tip and
 * one bar are created by the tests themselves.
 */
#include "engine/action/actions.h"
#include "engine/base/clock.h"
#include "engine/input/input.h"
#include "engine/text/font.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQCursorTextField.h"
#include "Extensions/ZQEditBox.h"
#include "Extensions/ZQLabelTimer.h"
#include "Extensions/ZQNumberBMFont.h"
#include "Extensions/ZQNumberTo.h"
#include "Extensions/ZQProgressView.h"
#include "Extensions/ZQStrokeLabelTTF.h"
#include "Extensions/ZQTalkLabelTTF.h"
#include "Extensions/ZQUnderline.h"
#include "Framework/ZQTipBox.h"
#include "tests/support/stage.h"
#include "tests/support/test_folder.h"
#include "tests/support/typing_phone.h"

using namespace engine;

namespace {

// The timer's tag 3 comes back in its report "over 3", and the speed of 10 means ten typed letters
// a second.
constexpr const char* kLabels = R"({ "root": { "class": "Layer", "contentSize": [640, 960], "children": [
    { "class": "ZQLabelTimer", "name": "timer", "tag": 3, "string": "soon", "fontSize": 24 },
    { "class": "ZQNumberBMFont", "name": "number", "string": "0", "font": "font/font_jiaxie.fnt" },
    { "class": "ZQStrokeLabelTTF", "name": "stroke", "position": [100, 900], "string": "Name", "fontSize": 40, "strokesize": 4 },
    { "class": "ZQLabelTTFUnderLine", "name": "line", "position": [300, 900], "string": "Line", "fontSize": 40 },
    { "class": "ZQEditBox", "name": "edit", "position": [320, 700], "preferedSize": [200, 40], "fontSize": 24,
      "backgroundSpriteFrame|1": "gallery/gallery.plist#well.png" },
    { "class": "ZQTalkLabelTTF", "name": "talk", "position": [320, 600], "dimensions": [400, 200], "fontSize": 24,
      "string": "ready", "speed": 10 } ] } })";

// Records everything that the widgets report.
class LabelTest : public StageTest,
                  public ILabelTimerListener,
                  public ITalkLabelListener,
                  public ZQNumberBMFontDelegate,
                  public ZQCursorTextFieldDelegate,
                  public ZQTipBoxDelegate {
protected:
    LabelTest()
    {
        m_folder.put("publish/labels.ccbi", kLabels);
        labels = ZQCCBNode::create("publish/labels.ccbi");
        labels->setPosition(320, 480);
        scene->addChild(labels);
        step();
    }
    void onTimeOver(int tag) override { heard += format("over %d ", tag); }
    // The function is taken out before it is called. It starts another message, whose end comes
    // here again and must not start a third.
    void onMsgOver() override
    {
        heard += "said ";
        if (whenOver)
            std::exchange(whenOver, nullptr)();
    }
    void onMsgClicked() override { heard += "clicked "; }
    void valueChange(Node*) override { heard += '.'; }
    void animationFinish(Node*) override { heard += "rolled "; }
    void onInputStart() override { heard += "start "; }
    void onInputOver() override { heard += "end "; }
    void onInputText() override { heard += "text "; }
    void onTipBoxClosed() override { heard += "closed "; }

    // Returns the reports and empties the string, so the next check sees only what came after this
    // one.
    std::string takeHeard() { return std::exchange(heard, {}); }

    ZQCCBNode* labels;
    std::string heard;
    std::function<void()> whenOver;

private:
    TestFolder m_folder;
};

}

// 3661 seconds are one hour, one minute and one second. The display reaches zero first, and the
// end is reported with a later frame.
TEST_F(LabelTest, ACountdownShowsEachSecondAndTellsOfTheEndOnce)
{
    auto* timer = labels->member<ZQLabelTimer>("timer");
    EXPECT_EQ(timer->getString(), "soon");
    timer->setListener(this);
    labels->setLabelTimerCnt("timer", 3661);
    EXPECT_EQ(timer->getString(), "01:01:01");
    step(1);
    EXPECT_EQ(timer->getString(), "01:01:00");

    timer->setCountDown(1);
    step(1);
    EXPECT_EQ(timer->getString(), "00:00:00");
    EXPECT_EQ(heard, "");
    step(1, 3); // the end is reported only once
    EXPECT_EQ(takeHeard(), "over 3 ");

    // Setting 0 ends the countdown of 50 that is still running, and it also counts as an end that
    // is reported once.
    timer->setCountDown(50);
    timer->setCountDown(0);
    step(1, 4);
    EXPECT_EQ(takeHeard(), "over 3 ");

    timer->setType(kTimerSeconds);
    timer->setCountDown(90);
    EXPECT_TRUE(timer->getString().starts_with("90"));
}

// The remaining time comes from the clock and not from counted frames. 150 frames of 0.07 seconds
// make 10.5, which leaves 89.5 and shows as 90. Five more leave 84.5, shown as 85, and the 61
// after that leave 23.5, shown as 24. Turning the phone's clock by an hour changes nothing.
TEST_F(LabelTest, ACountdownKeepsTimeWhateverTheFramesDo)
{
    auto* timer = labels->member<ZQLabelTimer>("timer");
    timer->setCountDown(100);
    step(0.07, 150);
    EXPECT_EQ(timer->getCountDown(), 90);
    step(5); // simulates a long frame
    EXPECT_EQ(timer->getCountDown(), 85);
    Clock::step(60); // the game is in the background, and the player also changes the phone's clock
    Clock::adjust(3600);
    step(1);
    EXPECT_EQ(timer->getCountDown(), 24);
    Clock::adjust(-3600);
    timer->setCountDown(25); // ignored, because a difference of one second can come from rounding
    EXPECT_EQ(timer->getCountDown(), 24);
    Clock::step(60);
    timer->setCountDown(24); // accepted, because the old countdown is over by now
    step(1);
    EXPECT_EQ(timer->getCountDown(), 23);
    // A single frame far longer than the rest must stop at zero and not go below.
    step(200);
    EXPECT_EQ(timer->getString(), "00:00:00");
}

TEST_F(LabelTest, NumbersRollToTheirNewValue)
{
    auto* number = labels->member<ZQNumberBMFont>("number");
    EXPECT_EQ(number->getString(), "") << "a first 0 isn't shown";
    number->setDelegate(this);
    number->setValue(5);
    number->setValue(5);
    // Setting the same value again reports no change.
    EXPECT_EQ(takeHeard(), ".");
    number->setValue(1000, 1);
    // After 0.8 of the one second, the value must be somewhere on its way.
    step(0.4, 2);
    EXPECT_GT(number->getValue(), 5);
    EXPECT_LT(number->getValue(), 1000);
    number->setValue(0, 1); // replaces the running animation
    step(0.6, 3);
    EXPECT_EQ(number->getString(), "0");
    // Exactly one end is reported: that of the second roll, not of the one it replaced.
    EXPECT_TRUE(heard.ends_with("rolled ") && heard.find("rolled") == heard.rfind("rolled")) << heard;

    auto* label = labels->member<ZQStrokeLabelTTF>("stroke");
    // Runs from 10 down to 0 in one second, so half a second shows 5. The reversed action ends at
    // 10 again.
    label->runAction(ZQNumberFromTo::create(1, 10, 0));
    step(0.5);
    EXPECT_EQ(label->getString(), "5");
    auto* back = as<ZQNumberFromTo>(ZQNumberFromTo::create(1, 10, 0)->reverse());
    label->runAction(back);
    step(1, 3);
    EXPECT_EQ(label->getString(), "10");

    auto* bar = ZQProgressView::create();
    scene->addChild(bar);
    // The roll starts from the whole number below, so after a thousandth of a second the bar is
    // near 37. At 37.8 the check would fail.
    bar->setPercentage(37.8f);
    bar->runAction(ZQNumberTo::create(1, 100));
    step(0.001);
    EXPECT_NEAR(bar->getPercentage(), 37, 0.2);
    step(1, 2);
    EXPECT_EQ(bar->getPercentage(), 100);
}

// At ten letters a second, three frames of 0.1 show "rea". A tap during the typing shows the rest
// at once, and a tap after it is only reported as a click.
TEST_F(LabelTest, AMessageIsTypedOutOrTappedToItsEnd)
{
    auto* talk = labels->member<ZQTalkLabelTTF>("talk");
    auto shown = [&] { return as<Label>(talk->getFirstChild())->getString(); };
    talk->setTalkLabelListener(this);
    EXPECT_EQ(shown(), "") << "nothing before the typing starts";
    talk->startUpdateString();
    step(0.1, 3);
    EXPECT_EQ(shown(), "rea");
    step(0.1, 4);
    EXPECT_EQ(shown(), "ready");
    EXPECT_EQ(takeHeard(), "said ");
    EXPECT_TRUE(labels->isTalkOver("talk"));

    Input::tap({ 320, 500 });
    step();
    EXPECT_EQ(takeHeard(), "clicked ");

    std::string longest;
    // Long enough that the typing can't have finished when the tap comes.
    for (int i = 0; i < 600; ++i)
        longest += "字";
    talk->setTalkMsg(longest, 0);
    talk->startUpdateString();
    whenOver = [&] { // starts the next message immediately
        talk->setTalkMsg("next", 0);
        talk->startUpdateString();
    };
    Input::tap({ 320, 500 });
    step();
    // The click is reported first, then the end that it caused.
    EXPECT_EQ(takeHeard(), "clicked said ");
    step(0.1, 8);
    // The message started from inside the report must be typed normally. The old message, which
    // was just being finished, must not write over it.
    EXPECT_EQ(shown(), "next");
    EXPECT_EQ(takeHeard(), "said ");

    talk->setTalkMsg(longest, 0);
    talk->showAllMsg(35);
    // Sizes count bytes: 35 letters of three bytes each make 105, and 6 more bytes follow them.
    EXPECT_EQ(shown().size(), 35u * 3 + 6);

    labels->setLableTalkCheck("talk", "whole", 0);
    talk->startUpdateString();
    step(0.1, 8);
    EXPECT_EQ(shown(), "whole") << "what stands there isn't typed over";

    labels->setLableTalkCheck("talk", "<S>rich</S>", 0);
    // Text with tags goes into a rich text of its own, so the plain label stays empty.
    EXPECT_EQ(shown(), "");
    ASSERT_TRUE(talk->getRichText());
    // The width is the 400 of the scene file, and the height follows from the text.
    EXPECT_EQ(talk->getContentSize(), (Size { 400, 29 }));
    takeHeard();
    talk->showAllMsg();
    EXPECT_EQ(heard, "") << "it stands there already";
}

// The limit counts letters and not bytes, and an inserted line break counts as one. With 6 of 10
// used, "abcde" would make 11 and is refused as a whole, while "abcd" fits exactly. An emoji is
// dropped, but the letter typed along with it is kept.
TEST_F(LabelTest, TheTextFieldBreaksItsLinesAndKeepsItsLimit)
{
    auto* field = ZQCursorTextField::textFieldWithPlaceHolder("hint", "", 20, { 100, 80 });
    field->setPosition(100, 300);
    scene->addChild(field);
    field->setInputDelegate(this);
    auto type = [&](const char* text) {
        Input::type(text);
        step();
        return field->getText();
    };
    Input::tap(field);
    step();
    EXPECT_EQ(takeHeard(), "start ");
    auto* cursor = field->getFirstChild();
    const float first = cursor->getPositionY();
    EXPECT_EQ(type("a"), "") << "no limit set: nothing is taken";
    field->setMaxBytes(10);
    EXPECT_EQ(type("剑侠客"), "剑侠客");
    EXPECT_EQ(cursor->getPositionY(), first) << "it stood where the first letter came";
    EXPECT_EQ(type("栈\xF0\x9F\x98\x80"), "剑侠客栈");
    EXPECT_EQ(type("来"), "剑侠客栈\n来") << "the fifth doesn't fit the line";
    EXPECT_EQ(field->getInputLen(), 6);
    EXPECT_EQ(type("abcde"), "剑侠客栈\n来") << "all or nothing";
    EXPECT_EQ(type("abcd"), "剑侠客栈\n来abcd");
    EXPECT_EQ(type("\xF0\x9F\x98\x80"), "剑侠客栈\n来abcd");

    float second = cursor->getPositionY();
    // Removes "abcd" and the letter before it. The line break stays for now, so the cursor waits
    // at the start of the second line, and one more erase takes it back up.
    for (int i = 0; i < 5; ++i)
        Input::erase();
    step();
    EXPECT_EQ(field->getText(), "剑侠客栈\n");
    EXPECT_EQ(cursor->getPosition(), (Point { 0, second }));
    Input::erase();
    step();
    EXPECT_EQ(field->getText(), "剑侠客栈");
    EXPECT_GT(cursor->getPositionX(), 60);
    EXPECT_GT(cursor->getPositionY(), second);

    // The limit is now far away, so only the height of the field can stop the typing.
    field->setMaxBytes(1000);
    for (int i = 0; i < 50; ++i)
        type("满");
    EXPECT_LE(field->getInputLen(), 14) << "as many lines as the field has room for";

    for (auto& [typed, lines] :
        { std::pair { "one two three", "one two \nthree" }, { "да нет может", "да нет \nможет" } }) {
        field->setText("");
        // Types one letter after the other, as a player would, so the break must move in front of
        // a word that has already begun. Decoding first keeps the two bytes of a Cyrillic letter
        // together.
        for (char32_t letter : utf8::decode(typed))
            type(utf8::encode({ &letter, 1 }).c_str());
        EXPECT_EQ(field->getText(), lines) << "words stay whole";
    }

    takeHeard();
    EXPECT_TRUE(cursor->isVisible());
    Input::tap({ 500, 100 }); // a tap outside the text field
    step();
    EXPECT_EQ(takeHeard(), "end ");
    EXPECT_FALSE(cursor->isVisible());
    Input::tap(field);
    // A line break from the keyboard isn't text but ends the input.
    Input::type("\n");
    step();
    EXPECT_EQ(takeHeard(), "start end ");
    field->closeIME();
    EXPECT_EQ(takeHeard(), "end ") << "though the keyboard was closed";
}

// The field keeps its line breaks in the text, while the phone must see one line without them.
// Each case replaces the phone's whole text and starts from what the case before left. With a
// limit of 16, "one to three or so" with its 18 letters is refused, and both sides go back to the
// previous text.
TEST_F(LabelTest, ThePhonesFieldShowsTheTextFieldsLinesAsOne)
{
    TypingPhone phone;
    auto* field = ZQCursorTextField::textFieldWithPlaceHolder("hint", "", 20, { 100, 80 });
    field->setPosition(100, 300);
    field->setMaxBytes(16);
    scene->addChild(field);
    Input::tap(field);
    step();
    const struct {
        const char *typed, *shown, *held;
    } kCases[] = {
        { "one two three", "one two three", "one two \nthree" },
        { "one to three", "one to three", "one to \nthree" },
        { "one to three or so", "one to three", "one to \nthree" }, // a text that doesn't fit is refused completely
        { "one or two or three", "one to three", "one to \nthree" }, // a text inserted in the middle is refused, too
        { "one to\xF0\x9F\x98\x80 three", "one to three", "one to \nthree" },
        { "three", "three", "three" },
    };
    for (auto& [typed, shown, held] : kCases) {
        phone.type(typed);
        step();
        EXPECT_EQ(field->getText(), held) << typed;
        // The phone's text must be corrected too, or it would keep letters that the field has
        // refused.
        EXPECT_EQ(phone.text, shown) << typed;
    }
}

TEST_F(LabelTest, AnEditBoxIsDrawnAsAButton)
{
    auto* box = labels->member<ZQEditBox>("edit");
    ASSERT_TRUE(box);
    EXPECT_EQ(box->getContentSize(), (Size { 200, 40 }));
    // Three letters fit, though the first alone takes three bytes, and the fourth is refused.
    box->setMaxLength(3);
    Input::tap(box);
    step();
    Input::type("剑ab");
    Input::type("c");
    step();
    EXPECT_EQ(box->getText(), "剑ab");
}

// Compares average colours of the screen. A drawn red outline of 9 would change the area around
// the label, so an equal average proves that it isn't drawn.
TEST_F(LabelTest, OutlinesAreKeptButNotDrawnAndLinesAre)
{
    auto* stroke = labels->member<ZQStrokeLabelTTF>("stroke");
    EXPECT_EQ(stroke->getOutline().size, 4);
    auto before = average({ 40, 870, 120, 60 });
    stroke->setStrokeColor({ 255, 0, 0 });
    stroke->setStrokeSize(9);
    stroke->setIsStroke(true);
    step();
    EXPECT_EQ(average({ 40, 870, 120, 60 }), before);

    auto* line = labels->member<ZQLabelTTFUnderLine>("line");
    auto box = line->getBoundingBox();
    // A strip two pixels high along the lower edge of the label, where the line lies. It is two
    // pixels shorter on each side, so that the ends don't count.
    Rect under { box.minX() + 2, box.minY(), box.size.width - 4, 2 };
    EXPECT_GT(average(under).r, 120);
    line->setShowLink(false);
    step();
    EXPECT_LT(average(under).r, 60);
}

// Runs once with plain text and once with rich text in a given size. The bubble is 8 larger than
// the text on each side: its lower edge is at 400 - 8 = 392, and its height is the text's plus 16.
TEST_F(LabelTest, ATipHoldsItsTextAndClosesWithTheNextTouch)
{
    for (bool rich : { false, true }) {
        auto* tip = ZQTipBox::create(rich ? "<S>What it means</S>" : "What it means", 24, { 320, 400 }, rich,
            { 0.5f, 0 }, rich ? std::optional(Size { 200, 60 }) : std::nullopt);
        tip->setDelegate(this);
        Ref<Node> keep(tip);
        scene->addChild(tip);
        step();
        auto bubble = tip->getFirstChild()->getBoundingBox();
        EXPECT_EQ(bubble.minY(), 392);
        EXPECT_NEAR(bubble.midX(), 320, 0.1);
        auto* talk = as<ZQTalkLabelTTF>(tip->getLastChild());
        EXPECT_EQ(bubble.size.height, talk->getContentSize().height + 16);
        // Far away from the bubble, since a touch anywhere must close the tip.
        Input::tap({ 10, 10 });
        step();
        EXPECT_FALSE(tip->getParent());
        EXPECT_EQ(takeHeard(), "closed ");
    }
    std::string told;
    // 20 times 14 letters are far too many for one line. The bubble must stay inside the left edge
    // and grow in height instead. It already has its size without being added to the scene.
    for (int i = 0; i < 20; ++i)
        told += "What it means ";
    auto* tip = ZQTipBox::create(told, 24, { 320, 400 }, false, { 0.5f, 0.5f });
    const auto bubble = tip->getFirstChild()->getBoundingBox();
    EXPECT_GT(bubble.minX(), 0) << "a long line breaks";
    EXPECT_GT(bubble.size.height, 100);
}
