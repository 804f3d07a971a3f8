/*
 * Checks the dialogs, tips and waiting animation that the game lays over its views. A test opens
 * them through tips, lets time pass with step() or tick(), and then looks for named members on the
 * screen or presses a button. While a dialog or a wait is open, the view below doesn't answer, so
 * several tests end by asking whether it answers again. Waits are counted, and one that lasts too
 * long turns into an error message, whose kind depends on whether the player is in the game.
 */
#include "App/DialogCommands.h"
#include "App/NetworkScene.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "engine/ui/scroll_view.h"
#include "tests/shell/game.h"

#include <thread>

using namespace engine;

namespace {

class DialogsTest : public GameTest {
protected:
    // Returns the captions of the buttons, from left to right.
    static std::string buttons()
    {
        std::string texts;
        // Slots without a button are skipped, so an empty result means that no dialog button is
        // there.
        for (auto* slot : { "leftNode", "centerNode", "rightNode" })
            if (auto* node = captionIn(slot))
                texts += '[' + node->getString() + ']';
        return texts;
    }
    void press(const char* slot)
    {
        // The slot must hold a button, as nothing here checks for null.
        auto* node = as<ZQCCBNode>(findMember(slot)->getFirstChild());
        tap(node->FindNodeByName("compareBtn"));
    }

private:
    static BitmapLabel* captionIn(const char* slot)
    {
        auto* place = findMember(slot);
        auto* node = place ? as<ZQCCBNode>(place->getFirstChild()) : nullptr;
        return node ? node->member<BitmapLabel>("cmpBtnWenzi") : nullptr;
    }
};

// Stands for a list row that asks a question. The counter is static, so it can be read without a
// living row.
class Asker : public Node {
public:
    static Asker* create() { return make<Asker>(); }
    void yes() { ++asked; }
    static inline int asked = 0;
};

}

TEST_F(DialogsTest, ShowsTheButtonsThatHaveATextAndAlwaysOne)
{
    // The centre button gives way to either side button: C and R show just R. A dialog without any
    // text gets "[OK]", so that it can be closed.
    struct {
        Dialog dialog;
        std::string buttons;
    } cases[] = {
        { { .left = { "L" }, .center = { "C" }, .right = { "R" } }, "[L][R]" },
        { { .left = { "L" } }, "[L]" },
        { { .center = { "C" }, .right = { "R" } }, "[R]" },
        { { .center = { "C" } }, "[C]" },
        { {}, "[OK]" },
    };
    for (auto& test : cases) {
        test.dialog.text = "Your league is under attack. Every blow counts: will you ride out and stand beside them?";
        tips->ShowDialog(test.dialog);
        step(0.3);
        EXPECT_EQ(buttons(), test.buttons);
        shot("dialog" + test.buttons);
    }
    press("centerNode");
    EXPECT_FALSE(findMember("centerNode")) << "nobody is locked in";
    EXPECT_TRUE(answers(view(kHome)));
}

TEST_F(DialogsTest, AnActionMayOpenTheNextDialog)
{
    // The action runs while the first dialog is being answered. If that dialog were closed after
    // its action, it would take the second one and its value 7 with it.
    tips->ShowDialog({ .text = "First",
        .left = { "Go on", [this] { tips->ShowDialog({ .text = "Second", .value = 7 }); } },
        .right = { "No" },
        .value = 5 });
    EXPECT_EQ(tips->dialogValue, 5);
    press("leftNode");
    EXPECT_EQ(buttons(), "[OK]");
    EXPECT_EQ(tips->dialogValue, 7);
    press("centerNode");
    EXPECT_EQ(buttons(), "");
    EXPECT_EQ(tips->dialogValue, 7) << "for whoever asks later";
}

TEST_F(DialogsTest, TheAskerLivesAsLongAsItsDialog)
{
    auto* row = Asker::create();
    // A weak reference doesn't keep the row alive. After the row has left its parent, the callback
    // in the dialog is what holds it.
    WeakRef<Asker> alive = row;
    scene()->addChild(row);
    tips->ShowConfrimDialog("Sure?", kPlainText, Callback(row, &Asker::yes));
    row->removeFromParent(); // happens when the row's list is reloaded
    step();
    press("centerNode");
    EXPECT_EQ(Asker::asked, 1);
    // The row is released after the dialog has gone, and this step gives the game time for it.
    step();
    EXPECT_FALSE(alive);
}

TEST_F(DialogsTest, CommandsLeadToFeatures)
{
    // A command is a number, with an optional argument after a comma. Text that isn't a number,
    // such as "open it", leads home like "0". An empty logged text is found in any log, so those
    // cases check just the view.
    struct {
        const char* command;
        unsigned view;
        const char* logged;
    } cases[] = {
        { "0", kHome, "" },
        { "open it", kHome, "" },
        { "1", 99, "" },
        { "2,31", 19, "" },
        { "2,-1", kFeature, "" },
        { "2", kFeature, "" },
        { "3", kFeature, "Open URL : https://community" },
        { "105,3", kFeature, "CMD[903]" },
        { "42,1", kFeature, "" },
        { "", kFeature, "" },
        { ",,", kFeature, "" },
    };
    for (auto& test : cases) {
        // Each case starts at kFeature, so a command that expects kFeature again must not lead
        // elsewhere. The log is cleared to hold the lines of this command alone.
        game->ClosePopupsAndChangeView(kGameScene, kFeature);
        clearRecentLog();
        tips->ShowDialog({ .text = "Server", .left = { "Go", {}, test.command }, .right = { "Stay" } });
        press("leftNode");
        EXPECT_EQ(game->CurViewID(), test.view) << test.command;
        EXPECT_EQ(buttons(), "");
        std::string log;
        for (auto& line : recentLog())
            log += line + '\n';
        EXPECT_NE(log.find(test.logged), log.npos) << test.command << '\n' << log;
    }
}

TEST_F(DialogsTest, WaitsForEveryReply)
{
    auto waits = [] { return findMember("spinner") != nullptr; };
    // Two waits need two closes, so the animation is still there after the first.
    tips->ShowWaitingLayer();
    tips->ShowWaitingLayer();
    tick();
    shot("waiting");
    // A close may come from another thread. It shows its effect at the next tick of the game.
    std::thread([&] { tips->CloseWaitingLayer(); }).join();
    tick();
    EXPECT_TRUE(waits());
    EXPECT_FALSE(answers(view(kHome)));
    tips->CloseWaitingLayer();
    // This is one close more than there were waits. It must do no harm, and the view has to answer
    // afterwards.
    tips->CloseWaitingLayer();
    tick();
    EXPECT_FALSE(waits());
    EXPECT_TRUE(answers(view(kHome)));

    tips->ShowLoginWaitingLayer();
    tick();
    shot("login_waiting");
    game->ChangeView(kLoginScene, kTitleScreenView);
    step();
    tips->ShowWaitingLayer();
    tick();
    EXPECT_TRUE(waits()) << "on the new scene, too";
    // One close is for the login wait from before the change of scene, the other for the wait
    // opened after it.
    tips->CloseWaitingLayer();
    tips->CloseWaitingLayer();
    tick();
    EXPECT_TRUE(answers(view(kTitleScreenView)));
}

// If a reply takes longer than half a minute, the game opens an error dialog and then removes the waiting animation.
// The back key must be blocked until both are gone.
TEST_F(DialogsTest, AWaitEndsAfterHalfAMinute)
{
    for (bool inGame : { true, false }) {
        game->setInGame(inGame);
        tick();
        tips->ShowWaitingLayer();
        // Setting the clock back by an hour during the wait must not prolong it.
        Clock::adjust(-3600);
        // After 59 * 0.5 = 29.5 s the wait goes on. Five more steps make 32 s, and it is over.
        step(0.5, 59);
        EXPECT_TRUE(findMember("spinner"));
        step(0.5, 5);
        EXPECT_FALSE(findMember("spinner"));
        // In the game the player gets a dialog, which also blocks the back key. Outside of it a
        // tip is enough, and the back key opens the question about leaving.
        EXPECT_EQ(findMember("tipLabel") != nullptr, inGame);
        EXPECT_EQ(findMember("tipString") != nullptr, !inGame);
        EXPECT_EQ(game->isCloseEnable(), !inGame);
        back();
        EXPECT_EQ(findMember("tips_android_exit_button") != nullptr, !inGame);
        tips->CloseDialog();
        EXPECT_TRUE(game->isCloseEnable());
    }
    // The second round has left that question open, and it would cover what follows.
    scene()->closeModal();

    NetworkScene::Instance()->ShowErrorDialog();
    tips->ShowWaitingLayer();
    // These are 32 s, enough to end the wait, but the error dialog that is already open has to
    // stay.
    step(0.5, 64);
    EXPECT_TRUE(findMember("leftNode")) << "nobody is logged out while he thinks about it";
    EXPECT_FALSE(findMember("tipString"));
    tips->ShowConfrimDialog("The price has changed");
    EXPECT_TRUE(findMember("leftNode")) << "nor does anything else take its place";
}

// The player can be away for a long time, for example on the payment page. That mustn't count as a lost connection.
TEST_F(DialogsTest, APauseIsNoLostConnection)
{
    game->setInGame(true);
    tips->ShowWaitingLayer();
    // The clock jumps by 60 s without a frame in between. The close comes before the next tick, so
    // the wait must not be found overdue there.
    Clock::step(60);
    tips->CloseWaitingLayer(); // the reply has arrived in the meantime
    tick();
    EXPECT_EQ(buttons(), "");
    EXPECT_FALSE(findMember("spinner"));

    Clock::step(60);
    // The last frame is 60 s old here. A wait that counted from it would be overdue at its first
    // tick.
    tips->ShowWaitingLayer(); // the game sends a request as soon as the player returns
    tick();
    EXPECT_EQ(buttons(), "");
    EXPECT_TRUE(findMember("spinner"));
    tips->CloseWaitingLayer();
    tick();
    game->setInGame(false);
}

TEST_F(DialogsTest, LongTextsOfTheServerAreShownWhole)
{
    std::string text;
    for (int i = 0; i < 6; ++i)
        text += "The servers rest tonight from two to four. ";
    tips->ShowCenterTip(text, 1);
    tips->DoShowLastCenterTip();
    step(0.3);
    shot("long_tip");
    auto* tip = as<Label>(findMember("tipString"));
    auto box = tip->getDimensions();
    // With the height 0 the label grows to what its text needs, which is then compared with the
    // box it had.
    tip->setDimensions({ box.width, 0 });
    EXPECT_LE(tip->getContentSize().height, box.height);
    tips->CloseCenterTip();

    // Now there are 18 sentences instead of 6, too many for the dialog without scrolling.
    text += text + text;
    for (auto [place, type] : { std::pair { "tipLabel", kPlainText }, { "textLayer", kRichText } }) {
        tips->ShowDialog({ .title = "A word from the keepers of the road",
            .text = type == kRichText ? "<S>" + text + "</S>" : text,
            .type = type,
            .left = { "Read" } });
        step(0.3, 2);
        shot(std::string("long_dialog_") + place);
        auto* lines = as<ScrollView>(findMember(place)->getFirstChild());
        ASSERT_TRUE(lines) << place;
        Input::press({ 320, 440 });
        // The finger moves from 440 to 860 in small steps, with a frame for each, and is lifted at
        // 900. The 2 s after that let the list come to rest.
        for (float y = 460; y < 900; y += 40) {
            step();
            Input::move({ 320, y });
        }
        Input::release({ 320, 900 });
        step(0.1, 20);
        EXPECT_NEAR(lines->getContentOffset().y, 0, 1) << "the end is in sight";
    }
}

TEST_F(DialogsTest, OnlyALongTextHasSmallLetters)
{
    std::string text = "The servers rest tonight from two to four. ";
    // The text is captured by reference, so the second call sees the longer one.
    auto letters = [&] {
        tips->ShowDialog({ .text = text, .left = { "Read" } });
        step(0.3);
        return as<Label>(findMember("tipLabel")->getFirstChild())->getFontSize();
    };
    EXPECT_EQ(letters(), 24);
    // The text grows to 4 and then 8 times its length, from 43 to 344 characters, and the letters
    // shrink from 24 to 20.
    text += text + text + text;
    text += text;
    EXPECT_EQ(letters(), 20);
}

TEST_F(DialogsTest, TheCentreButtonRunsNoCommand)
{
    // On the left button the same command "1" leads to view 99. Here the view has to stay.
    tips->ShowDialog({ .center = { "OK", {}, "1" } });
    press("centerNode");
    EXPECT_EQ(game->CurViewID(), kHome);
}
