/*
 * Tests the shared behaviour of Screen on a real scene file: binding buttons, listening to server
 * commands, asking questions, placing files into holders, tabs and lists. The fixture opens
 * SampleScreen as a popup over the home screen; a test then taps nodes or sends a command through
 * hear(), and reads the outcome from `noted`, `refreshes` or the nodes themselves. Work that a
 * screen gathers is done in the next step(), so a test has to call it before it looks at such
 * results.
 */
#include "engine/text/label.h"
#include "Framework/Screen.h"
#include "Framework/TabStrip.h"
#include "ModelManager/GuideIds.h"
#include "network/commands/DataPacketHandler.h"
#include "tests/shell/game.h"
#include "tests/support/flaws.h"

using namespace engine;

namespace {

constexpr unsigned kSampleView = 905;
constexpr ServerCommand kNews { 2001 }, kMoreNews { 2002 };
constexpr const char* kRowFile = "publish/gallery/styled_row.ccbi";

// Uses the gallery's page of styles, which has all that these tests need.
struct SampleScreen : Screen {
    bool init() override { return loadScene("publish/gallery/styles.ccbi"); }
    void refresh() override { ++refreshes; }
    void note(const char* what) { noted += what; }

    TabStrip tabs;
    int refreshes = 0;
    std::string noted;
};

class ScreenBaseTest : public GameTest {
protected:
    ScreenBaseTest()
    {
        ViewRegistry::add<SampleScreen>(kSampleView);
        screen = open();
    }
    SampleScreen* open()
    {
        auto* opened = as<SampleScreen>(game->ShowPopup(kSampleView));
        step();
        return opened;
    }
    static void hear(unsigned command) { DataPacketHandler::Instance()->tellListeners(command); }
    ZQTableView& list() { return screen->node<ZQTableView>("list"); }

    // Holds on to the screen after it has closed, so that a test can still read its counters.
    Ref<SampleScreen> screen;
};

}

TEST_F(ScreenBaseTest, BindingAgainReplacesByMemberAndEvent)
{
    // One handler serves two events here. The three bindings below replace it for the release of
    // the button, but not for the touch down, so one tap notes "old " and then "new " once.
    screen->bind(
        "closebtn", [&] { screen->note("old "); }, kTouchDown | kTouchUpInside);
    for (int i = 0; i < 3; ++i)
        screen->bind("closebtn", [&] { screen->note("new "); });
    tap(&screen->node("closebtn"));
    EXPECT_EQ(screen->noted, "old new ");
}

TEST_F(ScreenBaseTest, AHandlerOfAnotherClassIsAFlaw)
{
    expectFlaw("styles.ccbi, closebtn: A handler of TestView");
    screen->bind("closebtn", &TestView::onForGround);
    tap(&screen->node("closebtn"));
}

TEST_F(ScreenBaseTest, ListensOnStageOnlyAndGathersWhatComesTogether)
{
    EXPECT_EQ(screen->refreshes, 1) << "on entering";
    screen->listen({ kNews }, [&] { screen->note("news "); });
    screen->listenDebounced({ kNews, kMoreNews }, &Screen::refresh);
    // The plain listener runs for each of the two kNews. The gathering one gets three commands
    // that it knows but refreshes once, which makes 2 with the refresh on entering. Nobody listens
    // to 2003.
    for (unsigned command : { unsigned(kNews), unsigned(kMoreNews), unsigned(kNews), 2003u })
        hear(command);
    step();
    EXPECT_EQ(screen->noted, "news news ");
    EXPECT_EQ(screen->refreshes, 2);

    // This asks for a refresh that is due in the next step, and closing the screen before then
    // cancels it.
    hear(kMoreNews);
    screen->close();
    hear(kNews);
    step();
    EXPECT_EQ(screen->noted, "news news ");
    EXPECT_EQ(screen->refreshes, 2);
}

TEST_F(ScreenBaseTest, ALineThatListensAgainReplacesOnlyItself)
{
    // Both rounds call listen() from the same line of code, so the second replaces the first. The
    // call below stands on another line and adds a listener, though the command is the same.
    for (auto* what : { "old ", "new " })
        screen->listen({ kNews }, [=, this] { screen->note(what); });
    screen->listen({ kNews }, [&] { screen->note("other"); });
    hear(kNews);
    EXPECT_EQ(screen->noted, "new other");
}

TEST_F(ScreenBaseTest, AQuestionOfAScreenThatIsGoneDoesNothing)
{
    bool done = false;
    screen->close();
    screen->ask({ .text = "Sure?", .left = { "Yes", [&] { done = true; } } });
    screen = nullptr;
    step();
    tap(findMember("leftNode"));
    EXPECT_FALSE(done);
    EXPECT_FALSE(tips->getDialog());
}

TEST_F(ScreenBaseTest, ClosesItselfAndNoOther)
{
    auto* second = open();
    second->close();
    // The second call finds the screen closed already. It must not take the other popup with the
    // same number instead.
    second->close();
    EXPECT_EQ(game->TopView(), screen.get());
    game->ClosePopupsAndChangeView(kGameScene, kSampleView);
    as<Screen>(game->TopView())->close();
    EXPECT_EQ(game->CurViewID(), kHome);
}

TEST_F(ScreenBaseTest, AQuestionLeavesWithItsScreen)
{
    screen->confirm("Sure?", [&] { screen->note("yes"); });
    tap(findMember("leftNode"));
    EXPECT_EQ(screen->noted, "yes");

    screen->confirm("Sure?", &Screen::refresh);
    screen->close();
    EXPECT_FALSE(tips->getDialog());

    screen = open();
    screen->confirm("Sure?", &Screen::refresh);
    tips->ShowConfrimDialog("The server's");
    screen->close();
    EXPECT_TRUE(tips->getDialog()) << "that isn't its own";
}

TEST_F(ScreenBaseTest, AHolderHasOneFile)
{
    auto& holder = screen->node("placed");
    auto* first = &screen->placeButton("placed", kWideButton, "One", [&] { screen->note("1"); });
    // The same file in the same holder is kept and gets the new handler, while another file
    // replaces it. So "1" is never noted, and the holder ends with one child.
    EXPECT_EQ(&screen->placeButton("placed", kWideButton, "Two", [&] { screen->note("2"); }), first);
    tap(&holder);
    screen->placeButton("placed", kRowButton, "Three", [&] { screen->note("3"); });
    tap(&holder);
    EXPECT_EQ(screen->noted, "23");
    EXPECT_EQ(holder.getChildrenCount(), 1);
}

TEST_F(ScreenBaseTest, WhatIsMissingIsAFlawAndNoNull)
{
    // A missing node or file is reported and still yields an object, so the calls chained to it
    // need no check for null.
    for (auto* flaw : { "\"nobody\"", "\"nowhere\"", "nothing.ccbi" })
        expectFlaw(flaw);
    screen->node<Label>("nobody").setString("Hello");
    screen->place("nowhere", kRowFile).setLableTTF("name", "Hello");
    screen->place("placed", "publish/nothing.ccbi").setChildVisible("name", false);
}

TEST_F(ScreenBaseTest, ATabShowsItsPageUnlessItMayNotOpen)
{
    bool mayOpen = false;
    int opened = -1;
    screen->tabs.setUp(*screen,
        { { "first_tab", "A", "list" }, { "second_tab", "B", "empty", [&] { return mayOpen; } } },
        [&](int tab) { opened = tab; });
    for (int expected : { 0, 1 }) {
        tap(&screen->node("second_tab"));
        // In the first round the tab may not open: `opened` keeps its -1, and the first tab stays
        // highlighted with its page.
        EXPECT_EQ(opened, expected ? 1 : -1);
        EXPECT_EQ(screen->node("empty").isVisible(), expected == 1);
        EXPECT_EQ(list().isVisible(), expected == 0);
        EXPECT_TRUE(screen->tabs.fileOf(expected).member<Control>(kTab.button)->isHighlighted());
        EXPECT_FALSE(screen->tabs.fileOf(1 - expected).member<Control>(kTab.button)->isHighlighted());
        mayOpen = true;
    }
}

TEST_F(ScreenBaseTest, AReloadKeepsTheListsPlaceAsFarAsItCan)
{
    int rows = 0;
    screen->showList<SceneCell>("list",
        { .file = kRowFile,
            .cellSize = { 606, 140 },
            .count = [&] { return rows; },
            .fill = [](SceneCell&, int) {},
            .ifEmpty = &screen->node("empty") });
    EXPECT_TRUE(screen->node("empty").isVisible());
    auto scrolledWith = [&](int count) { // returns how far the list is scrolled, after it has got `count` rows
        rows = count;
        screen->reloadList("list");
        return list().getContentTopPoint().y - list().getViewSize().height;
    };
    EXPECT_EQ(scrolledWith(20), 0);
    EXPECT_FALSE(screen->node("empty").isVisible());
    list().setContentOffset(list().getContentOffset() + Point { 0, 1000 });
    EXPECT_EQ(scrolledWith(30), 1000);
    // Five rows are 700 high, so the list can't stay 1000 down and stops where its last row meets
    // the lower edge. A single row leaves nothing to scroll.
    EXPECT_EQ(scrolledWith(5), 5 * 140 - list().getViewSize().height);
    EXPECT_EQ(scrolledWith(1), 0);
}

TEST_F(ScreenBaseTest, AListHoldsStillUntilTheGuideHasEnded)
{
    auto* guide = GuideManager::Instance();
    guide->getGuideData(kRoomForFourGuide);
    guide->showGuide(kRoomForFourGuide, 1);
    screen->tellGuideOnEnter({ "list" });
    screen->tellGuide();
    EXPECT_FALSE(list().isScrollEnabled());
    guide->ReleaseData();
    step(0.3, 3);
    EXPECT_TRUE(list().isScrollEnabled());
}

TEST_F(ScreenBaseTest, ARowListensWhileInSight)
{
    struct NewsRow : SceneCell {
        bool init() override
        {
            // The listener writes through `heard`, which is null until fill() has run for the row,
            // so no news may come earlier.
            listen({ kNews }, [this] { ++*heard; });
            return loadScene(kRowFile);
        }
        int* heard = nullptr;
    };
    int rows = 2, heard = 0;
    screen->showList<NewsRow>("list",
        { .cellSize = { 606, 140 },
            .count = [&] { return rows; },
            .fill = [&](NewsRow& row, int) { row.heard = &heard; } });
    hear(kNews);
    rows = 1;
    list().reloadData(true);
    step();
    hear(kNews);
    // Two rows hear the first news and one the second, 2 + 1 = 3; the row that left the list no
    // longer listens.
    EXPECT_EQ(heard, 3);
}
