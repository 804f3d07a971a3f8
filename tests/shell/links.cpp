/*
 * Checks what happens when a link in the game's texts is followed: which screen opens, what is
 * refused, and which dialogs and bubbles appear or vanish. Some tests call ZQTextLink::DoLink
 * through follow() and read the result from the log or the current view, while others tap links in
 * a dialog as a player would. Each test starts at the home screen that GameTest sets up.
 */
#include "engine/base/log.h"
#include "Extensions/ZQText.h"
#include "Extensions/ZQTextLink.h"
#include "Framework/ZQTipBox.h"
#include "tests/shell/game.h"

using namespace engine;

class LinksTest : public GameTest {
protected:
    // Follows a link, and returns what was logged.
    std::string follow(const std::string& link, bool fromSystem = false)
    {
        // Without this, messages of an earlier link would count as the answer to this one.
        clearRecentLog();
        ZQTextLink::DoLink(nullptr, link, fromSystem);
        return logged();
    }
    static std::string logged()
    {
        std::string all;
        for (auto& line : recentLog())
            all += line + '\n';
        return all;
    }
};

TEST_F(LinksTest, LeadToTheScreensOfFeaturesAndGifts)
{
    for (unsigned id : { kMonthlyCardView, kLoginGiftView })
        ViewRegistry::add(id, TestView::create);
    follow("1:2,7");
    EXPECT_EQ(game->CurViewID(), unsigned(kMonthlyCardView));
    follow("1:2,3");
    EXPECT_EQ(game->CurViewID(), unsigned(kLoginGiftView));
    EXPECT_TRUE(view(kLoginGiftView)->isPopup());
    // Neither of these two changes the current screen, so the gift screen from the link before
    // stays.
    follow("1:2,6");
    follow("1:1,4000000");
    EXPECT_EQ(game->CurViewID(), unsigned(kLoginGiftView));
}

TEST_F(LinksTest, OnlyTheSystemsOwnOpenPagesAndSendCommands)
{
    for (const char* link : { "4:0,example.org", "6:101,7" }) {
        EXPECT_NE(follow(link).find("Only the system's own"), std::string::npos);
        EXPECT_EQ(follow(link, true).find("Only the system's own"), std::string::npos);
    }
    // The link names no scheme. With 0 after the colon the log shows the address with http in
    // front, with 1 it doesn't.
    EXPECT_NE(follow("4:0,example.org", true).find("http://example.org"), std::string::npos);
    EXPECT_EQ(follow("4:1,example.org", true).find("http://example.org"), std::string::npos);
}

TEST_F(LinksTest, AskBeforeTheyApplyToALeague)
{
    follow("5:99,3,Dragons");
    step(0.3);
    ASSERT_TRUE(findMember("leftNode"));
    shot("league_link");
    tips->CloseDialog();

    tips->ShowDialog(
        { .text = "<S>The </S><S><C>0xCF4337</C>Fire Dragon</S><S> has taken your gate. Its hoard is worth "
                  "</S><S><C>0x2E7D5B</C>5,000 silver</S><S>.</S>",
            .type = kRichText });
    step(0.3);
    shot("rich_dialog");
}

TEST_F(LinksTest, AnswerInDialogsToo)
{
    ViewRegistry::add(kMonthlyCardView, TestView::create);
    for (auto type : { kRichText, kSystemText }) {
        tips->ShowDialog({ .text = "<S>Your <A>1:2,7</A></S><N><S>gifts <A>4:0,example.org</A></S>", .type = type });
        step(0.3);
        auto* text = as<ZQText>(findMember("textLayer")->getFirstChild());
        auto& links = text->getFirstChild()->getChildren();
        clearRecentLog();
        // The page link goes first, because the link to a screen closes the dialog and there would
        // be nothing left to tap. It is followed just in system text, while the dialog stays open
        // in both cases.
        tap(links[1]);
        EXPECT_EQ(logged().find("http://example.org") != std::string::npos, type == kSystemText);
        EXPECT_TRUE(tips->getDialog());
        tap(links[0]);
        EXPECT_EQ(game->CurViewID(), unsigned(kMonthlyCardView));
        EXPECT_FALSE(tips->getDialog()) << "it would cover the screen";
        game->ChangeView(kGameScene, kHome);
    }
}

TEST_F(LinksTest, ABubbleClosesForWhoeverAsksForIt)
{
    EXPECT_FALSE(tips->getTipBox());
    auto* box = tips->ShowTipAdapt(
        "The element of a general decides whom they beat.\nWater beats fire.", { 320, 500 }, false, { 0.5f, 0 });
    EXPECT_EQ(tips->getTipBox(), box);
    step();
    // The bubble takes the first tap for itself, so the home button counts a press only from the
    // second tap on.
    EXPECT_FALSE(answers(view(kHome))) << "that touch closes the bubble";
    EXPECT_FALSE(tips->getTipBox());
    EXPECT_TRUE(answers(view(kHome)));
    tips->ShowTipAdapt("<S>Attack </S><S><C>0x2E7D5B</C>+120</S><N><S>Defence </S><S><C>0xCF4337</C>-15</S>",
        { 320, 500 }, true, { 0.5f, 1 }, Size { 240, 100 });
    step();
    shot("tip_bubble");
    tips->getTipBox()->checkAutoRemove();
    EXPECT_FALSE(tips->getTipBox());
}
