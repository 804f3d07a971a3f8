// Checks that a screen is up to date after the connection was lost and the player has reconnected. It must look as it
// does after a new login. Each request is tested twice: the first time the server never gets it, and the second time
// only its reply is lost. Other tests here check that a screen is up to date without a lost connection.
//
// The files *.cases have a line for every request that waits for a reply:
//
//     605 SendUpdateMyBattleArray: goto Formation | drag piece0 to piece1
//     1202 SendRequestTormavenOpen: tap button_youli; tap yl_view_list["Trial Cave"]
//     1101 SendZQCMD_LEVEL_STARTCS: goto Adventure; open TowerFloor | tap main_01_floor_bt1 | goto Adventure
//
// The first part has the steps from the home screen to the request. The second part has the step that sends the
// request. Without a second part, opening the screen sends the request. The third part is needed only if the action
// leads to another screen; its steps open that screen from the home screen.
//
// A test plays the steps of the first part several times. Steps in it that begin with "server" are played only once,
// before all others.
//
// Lines with "to do" or a reason in brackets are skipped. Each file is a test of its own, and each line can run alone:
//
//     ./test reconnect_league
//     build/test/tests/test_reconnect --gtest_filter='*605*'

#include "engine/app/director.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQView.h"
#include "ModelManager/people/ChatManager.h"
#include "network/SocketThread.h"
#include "tests/reconnect/cases.h"
#include "walk/screen_snapshot.h"
#include "walk/script.h"
#include "walk/visible_nodes.h"

#include <algorithm>
#include <cstdlib>
#include <set>

namespace {

class LostAnswerTest : public CaseTest {
protected:
    walk::ScreenSnapshot snapshotAfter(const std::string& script)
    {
        run(script);
        return walk::ScreenSnapshot::atRest([this](auto& more) { run(more); });
    }
};

}

TEST_P(LostAnswerTest, LeavesAScreenAsNewlyOpened)
{
    auto& row = GetParam();
    try {
        const std::string home = "goto Home; until idle; ",
                          opening = home + (row.wayAfter.empty() ? steps : row.wayAfter);
        // Forgets the number of new private messages, because the server doesn't report these messages again at the
        // next login.
        ChatManager::Instance()->setPrivateChatNum(0);
        // Opens the screen once, because some marks of new things disappear when the player has seen them.
        snapshotAfter("server clock 1767225600; goto Bare; " + orders + opening);
        for (auto* lost : { "cut", "swallow" }) {
            const auto order = engine::format("server %s %d; ", lost, row.command);
            run(row.action.empty() ? home + order + steps : home + steps + order + row.action);
            const auto after = snapshotAfter("reconnect");
            const auto opened = snapshotAfter("logout; login; " + opening);
            for (auto& difference : after.differencesFrom(opened, "newly opened"))
                ADD_FAILURE() << row.command << (lost == std::string("cut") ? ": " : ", done: ") << difference;
        }
    } catch (const std::runtime_error& problem) {
        FAIL() << problem.what();
    }
}

// The server may send the same data repeatedly. The client mustn't react with requests, or it would never stop sending
// them.
TEST_P(LostAnswerTest, RepeatedDataCausesNoRequests)
{
    PLAY("%s goto Home; until idle; %s until idle; wait 2", orders, steps);
    engine::clearRecentLog();
    PLAY("server retell; wait 0.7");
    EXPECT_FALSE(isLogged("CREATE DP")) << GetParam().way;
}

// The server first replies to a request, and then reports what has changed. Screens that are already open must be
// refreshed when the changes arrive.
TEST_P(LostAnswerTest, RefreshesTheScreenAfterASuccessfulRequest)
{
    auto& row = GetParam();
    if (row.action.find("$ConnectionLost") != row.action.npos)
        GTEST_SKIP() << "without a loss this action never ends";
    try {
        run("server clock 1767225600; goto Bare; " + orders + "goto Home; until idle; " + steps);
        run(row.action);
        run("until idle; wait 6"); // waits until all tips are gone
        // The battle and the trial's last screen never stop moving, so they can't be compared.
        if (game->CurSceneID() == kBattleScene || game->GetViewByID(kTrialFinalView))
            return;
        const auto after = snapshotAfter("");
        for (unsigned view : walk::viewsOnStage())
            // The bag is left out, because it doesn't refresh itself below a popup.
            if (auto* screen = game->GetViewByID(view); screen && view != kBagView)
                screen->refresh();
        for (auto& difference : after.differencesFrom(snapshotAfter(""), "shown anew"))
            ADD_FAILURE() << row.command << ": " << difference;
    } catch (const std::runtime_error& problem) {
        FAIL() << problem.what();
    }
}

// Returns the numbers that are visible on the screen. "3/5" counts as two numbers.
static std::set<int> numbersInSight()
{
    std::set<int> numbers;
    for (auto& [node, text] : walk::textsIn(*engine::Director::get().getRunningScene()))
        for (size_t i = 0; i < text.size(); ++i)
            if (std::isdigit(text[i]) && (i == 0 || !std::isdigit(text[i - 1])))
                numbers.insert(std::atoi(text.c_str() + i));
    return numbers;
}

// Returns the prices paid since the log was cleared, in gold, energy and the like.
static std::vector<int> pricesPaid()
{
    constexpr std::string_view kPaid = "Paid: ";
    std::vector<int> prices;
    for (auto& line : engine::recentLog())
        if (auto at = line.find(kPaid); at != line.npos)
            prices.push_back(std::atoi(line.c_str() + at + kPaid.size()));
    return prices;
}

// After an action, the server may take a while to report a new price. If the player repeats the action in the meantime,
// the player must pay the price that the screen still shows.
TEST_P(LostAnswerTest, ARepeatedActionCostsThePriceShown)
{
    auto& row = GetParam();
    if (row.action.empty() || row.action.find("$ConnectionLost") != row.action.npos)
        GTEST_SKIP() << "nothing is done, or without a loss it never ends";
    try {
        run("server clock 1767225600; goto Bare; " + orders + "goto Home; until idle; " + steps + "server tell later");
        engine::clearRecentLog();
        run(row.action);
        run("until idle");
        if (pricesPaid().empty())
            return;
        engine::clearRecentLog();
        std::set<int> read;
        for (auto& step : walk::splitSteps(row.action)) {
            read.merge(numbersInSight());
            if (!play("within 1 " + step.text))
                break;
        }
        run("until idle");
        for (int price : pricesPaid())
            EXPECT_TRUE(read.contains(price)) << row << " takes " << price << ", which nobody could read";
    } catch (const std::runtime_error& problem) {
        FAIL() << problem.what();
    }
}

EACH_CASE(LostAnswerTest);

TEST_F(PlayTest, AnIdlePopupSurvivesAReconnect)
{
    PLAY("tap button_shop; tap tab_02_btn; tap tablelist[0].action_btn; until view ShopItem; tap add; expect count 2");
    PLAY("server cutafter 0; server ticker Fog; reconnect; expect count 2");
}

// Screens keep polling while the connection is lost. After an outage, all players reconnect at the same time, so each
// of them may send only a few requests.
TEST_F(PlayTest, PollsDontPileUpWithoutAConnection)
{
    for (auto* way : { "open Chat", "goto TrialGuards", "goto TrialFinal" }) {
        PLAY("%s; until idle; server cutafter 0; server ticker Fog; wait 1800", way);
        const auto before = SocketThread::Instance()->framesSent();
        PLAY("reconnect; wait 3; until idle");
        EXPECT_LT(SocketThread::Instance()->framesSent() - before, 20u) << way;
    }
}

// After a reconnect, the screen still shows the old gold. It must ignore taps until the player has received all missed
// changes.
TEST_F(PlayTest, NobodyPaysTwiceBeforeTheServerHasSpoken)
{
    PLAY("tap button_shop; tap tab_02_btn; tap tablelist[\"Layer Cake\"].action_btn; until view ShopItem");
    PLAY("server swallow BUY; tap button; until text $ConnectionLost; server stall; tap leftNode; "
         "until gone leftNode; wait 4");
    // The server still doesn't reply, so the screen ignores taps until the connection is lost again.
    PLAY("not tap tablelist[\"Layer Cake\"].action_btn; within 40 until text $ConnectionLost");
    PLAY("server calm; tap leftNode; until gone leftNode; tap tab_02_btn");
    EXPECT_EQ(textOf("own_gold"), "1120");
}

// The requests of the login need no case, and neither do requests that don't wait for a reply.
TEST(LostAnswers, EveryAwaitedRequestHasItsCase)
{
    std::set<std::string> covered { "SendLoginPlat", "SendGSDispatch", "SendLoginGSVersion", "SendChat",
        "SendChatList" };
    for (auto& row : readCases())
        covered.insert(row.request);
    constexpr const char* kAwaited[] = {
#define ASK(sender, ...) #sender,
#define PAY(sender, ...) #sender,
#define TELL(...)
#define SEND(sender, ...) #sender,
#include "tests/reconnect/requests.def"
    };
    for (std::string request : kAwaited)
        EXPECT_TRUE(covered.contains(request))
            << request << " awaits an answer, but tests/reconnect has no line for it";
}
