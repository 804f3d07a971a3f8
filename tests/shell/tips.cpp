/*
 * Tests the messages that ZQTipManager shows: short tips in the middle of the screen, a text
 * running along the top, headlines, help windows and loading hints. Tips that come together wait
 * for their turn; the tests let time pass with step() and tick() and read what is shown at that
 * moment through text() and line(). The numbers of steps are part of what is tested, as many of
 * them end just before or just after the moment at which a tip has to change.
 */
#include "Base/TextIds.h"
#include "engine/base/random.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "Framework/SysMsgManager.h"
#include "Framework/ViewIds.h"
#include "tests/shell/game.h"

using namespace engine;

namespace {

class TipsTest : public GameTest {
protected:
    static std::string text(const char* member)
    {
        auto* node = findMember(member);
        if (auto* label = as<Label>(node))
            return label->getString();
        auto* label = as<BitmapLabel>(node);
        return label ? label->getString() : "(none)";
    }
    // Returns the text that runs along the top of the screen.
    static Label* line()
    {
        auto* place = findMember("toptip_clip_node");
        return place ? as<Label>(place->getFirstChild()->getFirstChild()) : nullptr;
    }
};

CProto::stHighlightMsgUnit highlight(int line, std::string_view message)
{
    CProto::stHighlightMsgUnit unit;
    unit.line = uint8_t(line);
    unit.message = message;
    return unit;
}

}

TEST_F(TipsTest, CenterTipsThatComeTogetherTakeTurns)
{
    tips->SetBlockTipShow(true);
    // The second "two" equals the tip before it and is dropped, so three tips follow one another,
    // 0.7 + 0.8 = 1.5 seconds each.
    for (auto* text : { "one", "two", "two", "three" })
        tips->ShowCenterTip(text, 2);
    tick();
    EXPECT_EQ(text("tipString"), "(none)");
    tips->SetBlockTipShow(false);
    tick();
    for (auto* expected : { "one", "two", "three" }) {
        EXPECT_EQ(text("tipString"), expected);
        step(0.1, 7);
        EXPECT_EQ(text("tipString"), expected) << "it has yet to be read";
        step(0.1, 8);
    }
    // Tips that come one at a time are shown immediately.
    for (auto* later : { "four", "five" }) {
        tips->ShowCenterTip(later, 2);
        tick();
        EXPECT_EQ(text("tipString"), later);
    }
    for (auto* text : { "six", "seven" })
        tips->ShowCenterTip(text, 2);
    // The latest tip comes first and "six" isn't lost: it has its turn when "seven" has had its
    // 1.5 seconds.
    tips->DoShowLastCenterTip();
    EXPECT_EQ(text("tipString"), "seven");
    tick();
    EXPECT_EQ(text("tipString"), "seven");
    step(0.1, 15);
    EXPECT_EQ(text("tipString"), "six");
}

TEST_F(TipsTest, CenterTipsStayAsLongAsTheyTakeToRead)
{
    auto repeated = [](std::string_view word, int times) {
        std::string text;
        while (times-- > 0)
            text += word;
        return text;
    };
    // 90 English characters, 90 Russian ones and 36 Japanese ones all stay for 7 seconds. They
    // take 90, 170 and 108 bytes in UTF-8, so the time follows neither the bytes nor the bare
    // number of characters.
    struct {
        std::string said;
        int seconds;
    } cases[] = { { "Done!", 3 }, { repeated("Not yet. ", 10), 7 }, { repeated("Не сейчас", 10), 7 },
        { repeated("今はまだ早い", 6), 7 } };
    for (auto& [said, seconds] : cases) {
        tips->ShowCenterTip(said, 3);
        tick();
        shot("center_tip_" + std::to_string(said.size()));
        // For 3 seconds this makes 25 steps, so the tip is checked at 2.5 seconds; six more steps
        // bring it to 3.1, when it must be gone.
        step(0.1, 10 * seconds - 5);
        EXPECT_EQ(text("tipString"), said);
        step(0.1, 6);
        EXPECT_EQ(text("tipString"), "(none)") << said;
    }
}

TEST_F(TipsTest, TopTipsRunOneAfterTheOther)
{
    tips->ShowTopTip("Ling Yao has drawn a legend!", 300);
    tips->ShowTopTip("The world boss wakes in five minutes.");
    tick();
    ASSERT_TRUE(line());
    // The text moves 64 units a second from x = 320 and is through after its width plus the gap of
    // 300. After 1 second, way / 64 - 1.1 more leaves it 0.1 short, so it is still there, and 0.2
    // later its time is over.
    float way = line()->getContentSize().width + 300;
    step(1);
    EXPECT_NEAR(line()->getPositionX(), 320 - 64, 1);
    shot("top_tip");
    step(way / 64 - 1.1);
    EXPECT_EQ(line()->getString(), "Ling Yao has drawn a legend!");
    step(0.2);
    tick();
    ASSERT_TRUE(line());
    EXPECT_EQ(line()->getString(), "The world boss wakes in five minutes.");

    tips->ShowTopTip("<S><C>0xFF0000</C>Rich</S>", 0, true);
    game->ChangeView(kLoginScene, kTitleScreenView);
    step();
    tick();
    EXPECT_FALSE(line()) << "they end with their scene";
    tips->ShowTopTip("<S><C>0xFF0000</C>Rich</S>", 0, true);
    tips->ShowTopTip("plain\nand on one line");
    tick();
    EXPECT_TRUE(findMember("toptip_clip_node"));
    step(30);
    tick();
    ASSERT_TRUE(line());
    EXPECT_EQ(line()->getString(), "plain and on one line");
}

TEST_F(TipsTest, InAFloodOfTopTipsTheStalestGiveWay)
{
    for (int i = 0; i < 1000; ++i)
        tips->ShowTopTip(std::to_string(i));
    tick();
    step(30);
    tick();
    ASSERT_TRUE(line());
    EXPECT_GT(std::stoi(line()->getString()), 900);
}

TEST_F(TipsTest, TheHeadlineTellsItsScreenWhenItEnds)
{
    auto* home = view(kHome);
    struct {
        std::vector<CProto::stHighlightMsgUnit> lines;
        std::string title, content;
    } cases[] = {
        { {}, "", "" },
        { { highlight(1, "Sword +3"), highlight(0, "Success") }, "Success", "Sword +3" },
        { { highlight(0, "Won"), highlight(0, "not shown") }, "Won", "" },
        { { highlight(9, "?"), highlight(1, std::string(1024, 'x')) }, "", std::string(48, 'x') + "..." },
    };
    int ended = 0;
    for (auto& test : cases) {
        CProto::ZQCMD_SC_HIGHLIGHT_TIPSC message;
        for (auto& unit : test.lines)
            message.lines.push_back(unit);
        SysMsgManager::Instance()->parseHightlightTip(message);
        tips->ShowHighlightTip(home);
        EXPECT_EQ(text("resulttip"), test.title);
        EXPECT_EQ(text("resultcontent"), test.content);
        step(0.1, 8);
        shot("headline_" + std::to_string(ended));
        EXPECT_EQ(home->effects, ended);
        // 8 steps came before, so a short headline must have ended after 2 seconds and the long
        // one after 3.
        step(0.1, test.content.size() > 20 ? 22 : 12); // a long text is shown for longer
        EXPECT_EQ(home->effects, ++ended);
        EXPECT_FALSE(findMember("resulttip"));
    }
    // A screen that is closed before the headline ends isn't notified of the end.
    tips->ShowHighlightTip(home);
    game->ChangeView(kGameScene, kFeature);
    step(0.1, 30);
    tips->ShowHighlightTip(view(kFeature));
    tips->ResetEffectCallbackView();
    step(0.1, 30);
    EXPECT_EQ(view(kFeature)->effects, 0);
}

TEST_F(TipsTest, HelpAndEffects)
{
    tips->ShowAwardEffect("Level up", "Level 12");
    EXPECT_EQ(text("resultcontent"), "Level 12");
    step(0.1, 12);
    EXPECT_FALSE(findMember("resultcontent"));

    tips->ShowShuXin();
    // The second call must not open a second window, as one tap on closeBtn has to free the home
    // screen.
    tips->ShowShuXin();
    step(0.3);
    shot("elements");
    EXPECT_FALSE(answers(view(kHome)));
    EXPECT_FALSE(game->isCloseEnable());
    tap(findMember("closeBtn"));
    EXPECT_TRUE(answers(view(kHome)));
    tips->ShowJianbaoTip();
    step();
    shot("appraisal");
    tap(findMember("btn_close"));
    EXPECT_TRUE(game->isCloseEnable());
    game->ShowPopup(kInfoView);
    step();
    shot("pets");
    tap(findMember("btn_close"));
    EXPECT_EQ(game->CurViewID(), kHome);

    // 0x7fffffff has no exact float and rounds up to 2147483648, so a share worked out in floats
    // reaches 1; even then the result has to be an existing hint. 0x7fff0000 is exact and gives
    // the last but one.
    Random::replace([] { return 0x7fffffff; });
    EXPECT_EQ(&tips->GetLoadingTip(), &StringManager::GetString(kTextLastHint)) << "it rounds up";
    Random::replace([] { return 0x7fff0000; });
    EXPECT_EQ(&tips->GetLoadingTip(), &StringManager::GetString(kTextLastHint - 1));
    Random::replace([] { return 0; });
    EXPECT_EQ(&tips->GetLoadingTip(), &StringManager::GetString(kTextFirstHint));
    Random::replace(nullptr);
}
