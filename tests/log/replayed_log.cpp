// Checks that a player's log can be played as a walk, with the same result, and contains nothing about other players.

#include "App/HostEvents.h"
#include "engine/app/host.h"
#include "engine/app/main_queue.h"
#include "engine/base/log.h"
#include "engine/input/input.h"
#include "Model/general.datalist.pb.h"
#include "Model/inventory.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "standin/simulated_players.h"
#include "tests/support/play.h"
#include "walk/script.h"

#include <regex>

using namespace engine;

namespace {

// A new game. The server uses the same random numbers each time.
struct Evening : TitleTest {
    using TitleTest::play;
    // The tests below create Evening objects themselves instead of using TEST_F, so the class must
    // define GoogleTest's pure virtual TestBody.
    void TestBody() override { }

    // Plays the steps, and returns what the game logged while they were played.
    std::vector<std::string> spend(const std::string& steps)
    {
        std::vector<std::string> lines;
        // Drops what was logged earlier, such as a login that the caller has already played, so
        // that the result covers only these steps.
        clearRecentLog();
        for (auto& step : walk::splitSteps(steps)) {
            // This can't be an ASSERT, which needs a function that returns nothing. If a step
            // fails, the rest is still played.
            EXPECT_TRUE(play(step.text));
            for (auto& line : recentLog())
                lines.push_back(line);
            // Without this, the lines just copied would be collected again after the next step.
            clearRecentLog();
        }
        return lines;
    }
};

// Puts the player's currencies, cards and items into one text, so that two games can be compared
// at once and a failure shows both. The text keeps the order of the managers' lists, so the same
// items in another order count as a difference. Mails, friends and the formation aren't included.
std::string whatThePlayerHas()
{
    auto* player = Character::Instance();
    auto has = format("%d gold, %d silver, %d energy, %d experience", player->getGold(), player->getSilver(),
        player->getEnergy(), player->getExp());
    for (auto& card : GeneralManager::Instance()->getDynamicList().general_data())
        has += format("\ncard %d: level %d, %d", card.generalid(), card.level(), card.exp());
    for (auto entries : { InventoryManager::Instance()->getItems(), InventoryManager::Instance()->getEquips() })
        for (auto* entry : entries)
            has += format("\n%d × %d", entry->overlap(), entry->itemid());
    return has;
}

// Keeps only the lines that are a player's actions, one per line and in their order, so that the
// result can be played as a script.
std::string actionsIn(const std::vector<std::string>& lines)
{
    // The whole line must match, so a line that only mentions a tap is dropped. "wait 1.5; tap
    // button_shop" and "back" match, but "CMD[810]" doesn't. The wait stays in the result because
    // the replay needs the player's pauses, too.
    static const std::regex action("(wait [0-9.]+; )?((tap|drag|hold|erase|shake) .*|type \".*|back)");
    std::string actions;
    for (auto& line : lines)
        if (std::regex_match(line, action))
            actions += line + '\n';
    return actions;
}

}

// Plays each evening twice: first from the written steps, then only from the actions that the
// first game logged. Both games must end with the same possessions.
TEST(LogTest, TheTapsOfAnEveningPlayItAgain)
{
    // The orders are played together with the login in both games. An order to the server, such as
    // "server win", isn't a player's action, so actionsIn would drop it and the replay would miss
    // it.
    constexpr struct {
        const char *orders, *steps;
    } kEvenings[] = {
        // Drawing cards, and buying things from lists that must be scrolled
        { "wait 0", R"(
            tap button_shop; tap btn_draw_02; until view CardDrawResult; wait 1; tap btn_again; until view RareCard
            until view CardDrawResult; wait 1; tap btn_back; tap btn_draw_01; until view CardDrawResult; wait 1; back
            until view CardDraw; tap "Goods"; wait 1; drag 320,300 by 0,200; wait 1; drag 320,500 by 0,-300; wait 1
            tap tablelist["Layer Cake"].action_btn; tap addplus; tap reduce; tap button; until view CardDraw; wait 1
            tap "Gifts"; tap giftlist[1].action_btn; until idle; tap giftlist[2].action_btn; tap "Cancel"; tap button_zhuye; until view Home
            tap grp_chat; tap tagworld.yeqian_btn; until text "through the Dale!"; tap "Juniper"; tap check; until view FriendDetail; wait 1; back)" },
        // Changing the formation by dragging portraits, and watching a whole fight
        { "server win", R"(
            tap button_buzhen; until view Formation; wait 1; drag generalTouchBtn by -400,0; drag piece1 to piece3; until idle
            tap button_tansuo; until view Chapter; wait 2; tap "Sunken Fair"; until view CampaignMap; wait 1
            tap point3.stagebtn; until view Stage; tap fightbtn; watch; until view BattleResult; wait 1; tap "Next"
            until view Stage; tap closebtn; tap point1.stagebtn; tap searchbtn; until view LevelUp; tap btn_ok_02; until view SweepResult; wait 2; tap closebtn)" },
        // Mails, confirmation dialogs, writing a letter, and selling things
        { "wait 4", R"(
            tap btn_list; tap add_item_04; until view Mail; wait 1; tap mail_table["Sorry about the dark"].action_btn
            until view MailDetail; wait 1; tap btnreceive; expect label_recv Delete; wait 4; tap btnreceive; until view Mail
            tap btn_all_delete; tap "Yes"; expect list_count 0/50; tap tab_02_node.yeqian_btn; wait 1; tap btn_write
            until view MailSend; tap dropbtn; tap namelist["Hazel"].btn; until view MailSend; tap nodeInput; type "After tea it is."
            tap btnsend; until view Mail; wait 4; tap button_shejiao; until view Bag; wait 1; drag 320,300 by 0,300; wait 1
            tap "Sell"; tap selllist["Ferry Pole"].selectedbtn; tap selllist["The Great Kettle's Lid"].selectedbtn; tap "OK"
            tap salebtn; expect totalcount 0)" },
    };
    for (auto& [orders, steps] : kEvenings) {
        std::string actions, had;
        auto login = format("login; %s", orders);
        {
            // The block ends the first game before the second one is created.
            Evening first;
            ASSERT_TRUE(first.play(login));
            actions = actionsIn(first.spend(steps));
            // Lets the last requests finish before the possessions are noted. The replay below
            // ends in the same way.
            ASSERT_TRUE(first.play("until idle"));
            had = whatThePlayerHas();
        }
        Evening again;
        ASSERT_TRUE(again.play(login));
        // The second game must start out different. Otherwise the final comparison would succeed
        // even if the replay did nothing.
        EXPECT_NE(whatThePlayerHas(), had);
        // The actions end with a line break, so "until idle" is a step of its own.
        ASSERT_TRUE(again.play(actions + "until idle")) << actions;
        EXPECT_EQ(whatThePlayerHas(), had) << actions;
    }
}

// One finger drags the list while a second one rests on it and is lifted where it landed. Taken by
// itself, the second finger would look like a tap, or like a hold.
TEST(LogTest, AFingerOnAListThatAnotherDragsHasTappedNothing)
{
    Evening evening;
    ASSERT_TRUE(evening.play("login; tap button_shop; tap \"Goods\"; wait 1"));
    clearRecentLog();
    Input::press({ 320, 300 });
    // The second argument is the finger's number. This finger is never moved.
    Input::press({ 519, 500 }, 1);
    ASSERT_TRUE(evening.play("wait 0.1"));
    // The first finger moves 40 points up, which drags the list under the second one.
    Input::move({ 320, 340 });
    ASSERT_TRUE(evening.play("wait 0.1"));
    // The resting finger is lifted while the other is still down, so the drag hasn't ended yet.
    Input::release({ 519, 500 }, 1);
    Input::release({ 320, 340 });
    ASSERT_TRUE(evening.play("wait 0.1"));
    const auto actions = actionsIn(recentLog());
    // A logged drag would be fine here. Only a tap or a hold is wrong, because a replay would then
    // press something that the player didn't.
    EXPECT_EQ(actions.find("tap"), actions.npos) << actions;
    EXPECT_EQ(actions.find("hold"), actions.npos) << actions;
}

// Visits the screens that show other players, and writes and receives messages. Afterwards, no
// line of the log may contain another player's name, a word of the messages, or the login's
// secrets.
TEST(LogTest, NamesNobodyElseAndNothingThatWasWritten)
{
    Evening evening;
    hostService().setSubstitute([](std::string_view method, auto&) {
        // Answers the request for the publisher's login with a known name and sign, which the
        // checks below look for. The answer goes through the main queue instead of arriving within
        // the call. The substitute must be set before `spend`, whose first step is the login.
        if (method == "nuvotiLoginOn")
            runOnMain([] { handleHostCall("ZQSendNuvotiLogin", { "Quillon", "the-sign", "1700000000" }); });
    });
    handleHostCall("ZQSetDeviceToken", { "the-token" });
    const auto lines = evening.spend(R"(
        login
        tap btn_list; tap add_item_03; until view Friends; wait 1; server news Wren "Is back."
        tap frientlist["Wren"].give.action_btn; tap third_tab.yeqian_btn; wait 1; tap newlist["Rook"].accept.action_btn; wait 3
        tap first_tab.yeqian_btn; tap frientlist["Pepper"].btn_head; until view FriendDetail
        tap button_deleteFriend.button; tap "OK"; until member button_addFriend; tap closebtn
        goto Home; tap grp_chat; until view Chat; tap input; type "Save me a plum!"; tap enter; until text "Save me a plum!"
        tap tagworld.yeqian_btn; until text "through the Dale!"; tap "Juniper"; until view PlayerMenu; tap add; wait 3
        server say Bramble world Mind the plum.; until text "Mind the plum."
        goto Home; tap btn_list; tap add_item_04; until view Mail; tap tab_02_node.yeqian_btn; wait 1
        tap mail_table["Oakley"].action_btn; until view MailDetail; tap btnreply; tap nodeInput; type "A plum it is."
        tap btnsend; until view Mail; tap tab_03_node.yeqian_btn; wait 1; tap mail_table["Robbed!"].btn_watch; hurry
        goto Adventure; tap yl_view_list[1]; until member yl_pj_view_rank; server win
        tap yl_pj_view_rank_item_1.button; hurry; until view BattleResult; tap "Close"; until view Adventure
        tap "Duellists"; until view ArenaRanking; tap closebtn; goto Home
        tap btn_youli; until view League; tap rankNode.btn; until view LeagueRanking; tap "Back"; until view League
        tap XMBuildNode_11.button; until view TrialGuards; wait 1; server win; tap node_guard_02.btn_fight; hurry
        until view BattleResult; tap "Close"; until view TrialGuards)");
    // The search distinguishes capitals, so the word that the messages share is listed in both
    // spellings.
    std::vector<std::string> secrets { "the-sign", "the-token", "plum", "Plum" };
    for (auto& person : standin::simulatedPlayers())
        secrets.push_back(person.name);
    int tellsWhoHeIs = 0;
    for (auto& line : lines) {
        // Adds 0 or 1 for each line, so a line that has the name twice counts once.
        tellsWhoHeIs += line.find("Quillon") != line.npos;
        for (auto& secret : secrets)
            EXPECT_EQ(line.find(secret), line.npos) << line;
    }
    // The player's own name is allowed, but in exactly one line. With none, the log wouldn't tell
    // whose it is.
    EXPECT_EQ(tellsWhoHeIs, 1);
}
