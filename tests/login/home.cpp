/*
 * Checks the home screen: its buttons, the list that unfolds, the icons for news, the top bar, and
 * its memory use. Most tests send orders to the simulated server or change the managers' data
 * directly, then look at the members shown, the current view or the log. Where the managers are
 * changed directly, `hear` or a return to the screen is needed before it shows the change. The
 * last test runs on a tiny surface and measures memory for an hour of game time.
 */
#include "engine/base/log.h"
#include "Extensions/ZQProgressView.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "Framework/ZQTipManager.h"
#include "Framework/ZQView.h"
#include "Model/button.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/commands/DataPacketHandler.h"
#include "standin/servers.h"
#include "tests/managers/device.h"
#include "tests/people/news.h"
#include "tests/support/play.h"

// Part of the runtime of sanitizers such as AddressSanitizer. The memory test at the end needs it.
extern "C" size_t __sanitizer_get_current_allocated_bytes();

using namespace engine;

namespace {

class HomeTest : public PlayTest {
protected:
    explicit HomeTest(int frameWidth = 640, int frameHeight = 960)
        : PlayTest(frameWidth, frameHeight)
    {
    }
    // Tests may replace the feature hooks, which are global, so the copy made at construction is
    // put back for the next test.
    ~HomeTest() override { ::featureHooks() = m_answers; }

    void comeHomeAgain() { PLAY("goto %d; goto %d", kBareView, kHomeView); }
    void comeHomeWithoutNews() // removes all news of friends, mails and the chat
    {
        // A list of mails that arrived after ReleaseData would bring the news back, so this waits
        // until none is needed any more.
        ASSERT_TRUE(until([] { return !MailManager::Instance()->getNeedFullList(); }));
        FriendManager::Instance()->ReleaseData();
        MailManager::Instance()->ReleaseData();
        ChatManager::Instance()->ReleaseData();
        comeHomeAgain();
    }
    // Tells the home screen that the answer to a command has arrived, without any packet. The
    // managers must have their new data before this call, because only the number is passed on.
    static void hear(unsigned command)
    {
        dynamic_cast<MDataReceiveHandler*>(openView(kHomeView))->HandelDataReceive(command);
    }
    static float filled(const std::string& bar) { return as<ZQProgressView>(shown(bar))->getPercentage(); }

private:
    FeatureHooks m_answers = ::featureHooks();
};

// Describes what one tap must do. If `logs` is set, the tap is recognized by that text and `view`
// isn't used. `opensAt` is the level from which the button works; below it, a tip must name that
// level.
struct Way {
    const char* member; // the name of the button or icon to tap
    unsigned view;
    int opensAt = 1;
    const char* logs = nullptr; // what is logged if no screen opens
};
const Way kWays[] = {
    { "btn_kapaipu", kGeneralsView },
    { "btn_zhuangbei", kMeltingView, 17 },
    { "btn_pve", kChapterView },
    { "btn_qingyuan", kWorldMapView, 9 },
    { "btn_youli", 0, 7, "CMD[810]" },
    { "button_buzhen", kFormationView },
    { "button_tansuo", kChapterView },
    { "button_shejiao", kBagView },
    { "button_youli", kAdventureView, 7 },
    { "button_shop", kCardDrawView },
    { "sprite_head", kPlayerView },
    { "gift1", kOpeningGiftView },
    { "gift6", kRechargeNoticeView },
    { "grp_chat", kChatView },
    { "add_item_00", kWardsView, 18 },
    { "add_item_01", kRankingView, 9 },
    { "add_item_02", kNoticeBoardView },
    { "add_item_03", kFriendsView, 5 },
    { "add_item_04", kMailView, 3 },
    { "add_item_05", kChatView },
    { "add_item_06", kSettingsView },
    { "add_item_07", kMysticShopView, 12 },
    { "add_item_08", 0, 1, "CMD[810]" },
    { "add_item_09", 0, 1, "gameUserCenterView" },
    { "add_item_010", kComposeView, 15 },
    { "add_item_011", kPetsView, 10 },
    { "add_item_099", 0, 1, "Open URL" },
    { "add_item_100", 0, 1, "OpenURL" },
};

// Uses a small surface, because these tests draw many frames.
class SmallHomeTest : public HomeTest {
protected:
    SmallHomeTest()
        : HomeTest(64, 96)
    {
    }
};

}

// Taps each button at level 30, where all of them work, and at level 1, where those with a higher
// `opensAt` must refuse. For example, btn_qingyuan opens the world map at level 30, but at level 1
// shows a tip with "level 9".
TEST_F(HomeTest, EveryButtonAnswers)
{
    for (int level : { 30, 1 }) {
        PLAY("server push player level=%d", level);
        for (auto& way : kWays) {
            // These entries can be tapped only while the list is open, so it's opened first and
            // gets time to unfold.
            if (std::string_view(way.member).starts_with("add_item"))
                PLAY("tap btn_list; wait 0.5");
            // Cleared after the list has opened, so that only the button's own tap can log the
            // expected text.
            clearRecentLog();
            PLAY("tap %s; wait 0.7", way.member);
            // A request for a view that isn't registered also counts, because the button has done
            // its part then.
            bool opened = way.logs
                ? isLogged(way.logs)
                : game->GetViewByID(way.view) || isLogged(format("No screen has the number %d", way.view));
            EXPECT_EQ(opened, level >= way.opensAt) << way.member << " at level " << level;
            // Checks both directions: a refusal must name the level, and a button that works
            // mustn't.
            EXPECT_EQ(
                textOf("tipString").find(format("level %d", way.opensAt)) != std::string::npos, level < way.opensAt)
                << way.member << ": " << textOf("tipString");
            // Otherwise the next button's check could read this tip.
            ZQTipManager::Instance()->CloseCenterTip();
            PLAY("until idle; goto Home; tap button_zhuye"); // reopens the home screen, which closes the list
        }
    }
}

TEST_F(HomeTest, AHouseActsOnceWhenItsAnimationAndTheTouchHaveEnded)
{
    auto* generals = GeneralManager::Instance();
    generals->setGenerallistTabType(kDetailOfSoul);
    // Returns how often the button has opened its list since the last call. Opening the list selects its first tab.
    auto opened = [generals, times = 0]() mutable {
        // Adds 0 or 1 to a running total, so the expected numbers below grow from 0 to 2. Several
        // openings between two calls would count as one.
        times += generals->getGenerallistTabType() == kDetailOfGeneral;
        // Selects the other tab again, so that the next opening can be noticed.
        generals->setGenerallistTabType(kDetailOfSoul);
        return times;
    };
    PLAY("tap btn_kapaipu");
    EXPECT_EQ(opened(), 0) << "it still moves";
    PLAY("wait 0.5");
    EXPECT_EQ(opened(), 1);

    comeHomeAgain();
    // Now the animation ends first and the touch lasts longer, the reverse of the tap above. The
    // house must wait for whichever ends last.
    PLAY("hold btn_kapaipu; wait 0.5");
    EXPECT_EQ(opened(), 1) << "the finger is still there";
    PLAY("release");
    EXPECT_EQ(opened(), 2);
    PLAY("wait 0.5");
    // The release has already opened the list, and nothing may open it a second time.
    EXPECT_EQ(opened(), 2);

    comeHomeAgain();
    PLAY("tap btn_list; not tap btn_kapaipu"); // the open list covers btn_kapaipu
}

TEST_F(HomeTest, TheListIsShortWhileFeaturesHide)
{
    button::buttonlist table;
    ModelParseUtil::loadTable(table);
    // With type 0, a feature that the player's level doesn't reach is left out of the list instead
    // of refusing the tap.
    for (auto& feature : *table.mutable_buttonbasicinfoes())
        feature.set_type(0);
    table.mutable_buttonarr(0)->set_buttons(9, 0); // hides the chat
    Device device;
    device.download("button.proto.dat", table);
    // The downloaded table takes effect when the manager reads its data again.
    ButtonManager::Instance()->readLocalData();

    // The list opens halfway if it has at most six entries. At level 3, the mail is the seventh.
    for (auto [level, whole] : { std::pair { 1, false }, { 3, true } }) {
        PLAY("server push player level=%d", level);
        comeHomeAgain();
        PLAY("tap btn_list; wait 0.3");
        // The member `whole` belongs to the fully opened list. At level 1 there are six entries,
        // so it must be missing; at level 3, the mail makes it seven.
        EXPECT_EQ(shown("whole") != nullptr, whole);
        EXPECT_EQ(shown("add_item_04") != nullptr, whole);
        EXPECT_FALSE(shown("add_item_00"));
        EXPECT_TRUE(shown("add_item_02"));
        PLAY("tap btn_back");
        EXPECT_FALSE(shown("add_item_02"));
    }

    PLAY("server push player level=1");
    // One entry goes and another comes, so there are still six and the list opens halfway.
    table.mutable_buttonarr(0)->set_buttons(10, 0); // hides the settings
    table.mutable_buttonarr(0)->set_buttons(14, 1); // shows the wards, which come last in the full list
    device.download("button.proto.dat", table);
    ButtonManager::Instance()->readLocalData();
    comeHomeAgain();
    PLAY("tap btn_list; wait 0.3; shot half_list.png; until member half; until member add_item_00");
    // The wards must move up into a row of the half list. At their place in the full list, they
    // would be out of sight.
    EXPECT_EQ(shown("add_item_00")->getPositionY(), shown("add_item_010")->getPositionY());
}

// While the list is closed, one mark on its button stands for all the news inside. Once it's open,
// the button's mark goes and the entry with the news has its own.
TEST_F(HomeTest, TheClosedListTellsOfWhatWaitsInside)
{
    comeHomeWithoutNews();
    EXPECT_FALSE(shown("tip00"));
    news::mail();
    hear(800); // notifies the screen, as if the list of mails had arrived
    EXPECT_TRUE(shown("tip00"));
    EXPECT_FALSE(shown("iconarrow"));

    PLAY("tap btn_list");
    EXPECT_FALSE(shown("tip00"));
    EXPECT_TRUE(shown("tip04")->getFirstChild()->isVisible());
    PLAY("tap btn_back");
    EXPECT_TRUE(shown("tip00"));

    // Leaves the screen while the list is open. On return, the list is closed, so the button must
    // have its mark again.
    PLAY("tap btn_list");
    comeHomeAgain();
    EXPECT_TRUE(shown("tip00")) << "after the player has left through the open list";
}

TEST_F(HomeTest, IconsComeAndMoveCloser)
{
    constexpr unsigned kMails = 800, kRecall = 728, kChat = 904;
    // Returns the icons' x positions in the order in which they were added, which needn't be their
    // order on the screen. The wait lets them finish moving.
    auto places = [&] {
        play("wait 0.3");
        std::vector<float> xs;
        for (auto& icon : shown("gift1")->getChildren())
            xs.push_back(icon->getPositionX());
        return xs;
    };
    using Places = std::vector<float>;
    comeHomeWithoutNews();
    hear(kMails);
    hear(kRecall);
    // The recall hasn't opened yet, so its notice adds no icon to the three.
    EXPECT_EQ(places(), (Places { 0, -100, -200 }));

    news::recallOpens();
    hear(kRecall);
    // The distance shrinks from 100 to 87 as the fourth icon comes, and to 70 with the fifth.
    EXPECT_EQ(places(), (Places { 0, -87, -174, -261 }));
    EXPECT_FALSE(shown("red"));

    news::mail();
    news::recallBonus();
    news::privateMessage();
    EmotionManager::Instance()->setHasNewFriend(true);
    // The mails are announced twice, but must get only one icon.
    for (unsigned command : { kMails, kMails, kRecall, kChat, 205u })
        hear(command);
    // The recall is the fourth child and has moved on to -280. The mail was added last, but takes
    // the place before it at -210.
    EXPECT_EQ(places(), (Places { 0, -70, -140, -280, -210 })) << "the mail goes before the recall";
    EXPECT_TRUE(shown("red"));
    shot("home_icons");
}

TEST_F(HomeTest, TheTopBarFollowsTheServer)
{
    // The spirit is above its maximum of 30, and the experience is near the limit of a 32-bit
    // integer: multiplied by 100 for a percentage, it would overflow. Both bars must simply be
    // full.
    PLAY("server push player gold=5 silver=77 energy=37 spirit=45 exp=2000000000 name=Fern viplevel=3");
    EXPECT_EQ(textOf("label_gold"), "5");
    EXPECT_EQ(textOf("label_silver"), "77");
    EXPECT_EQ(textOf("label_energy"), "37/100");
    EXPECT_EQ(textOf("label_spirit"), "45/30");
    EXPECT_GT(filled("sprite_jing"), 37) << "it rolls down from 80";
    EXPECT_LT(filled("sprite_jing"), 80);
    PLAY("wait 2.5");
    EXPECT_EQ(filled("sprite_jing"), 37);
    EXPECT_EQ(filled("sprite_shen"), 100);
    EXPECT_EQ(filled("sprite_exp"), 100);
    EXPECT_EQ(shown("sprite_jing")->getChildrenCount(), 0) << "its spark has gone out";
    auto name = shown("label_name")->getBoundingBox(), badge = shown("viplevel")->getBoundingBox();
    // The badge follows the name, whose width has just changed, and mustn't cover it.
    EXPECT_GE(badge.origin.x, name.origin.x + name.size.width);

    // After 360 seconds on the server, one point of energy has come back.
    PLAY("server pass 360; expect label_energy 38/100");

    ::featureHooks().inBattle = [] { return true; };
    // During a battle, the label must keep the old amount, because a change would reveal the
    // result early.
    PLAY("server push player gold=6");
    EXPECT_EQ(textOf("label_gold"), "5") << "the spoils aren't given away";
    ::featureHooks().inBattle = [] { return false; };
    game->ChangeView(kGameScene, kBareView);
    EXPECT_FALSE(shown("label_gold"));
    // This push arrives while another view is shown. It says nothing of gold, yet the 6 that was
    // held back must appear afterwards.
    PLAY("server push player silver=78");
    game->ChangeView(kGameScene, kHomeView);
    EXPECT_EQ(textOf("label_gold"), "6") << "it listens while it's hidden";
}

TEST_F(HomeTest, TheButtonBarActsAsTheFingerLandsUnlessItsOff)
{
    auto* bag = InventoryManager::Instance();
    // Another tab is selected beforehand, so that a change to the equipment shows that the button
    // has acted, here while the finger is still down.
    bag->setBagListData({ .tab = kBagSkills });
    PLAY("hold button_shejiao");
    EXPECT_EQ(bag->getBagListData().tab, kBagEquipment);
    PLAY("release; goto Home");
    ZQSceneManager::Shared()->CurrScene()->enableButtonBar(false);
    bag->setBagListData({ .tab = kBagSkills });
    PLAY("tap button_shejiao");
    EXPECT_EQ(bag->getBagListData().tab, kBagSkills);

    auto* badge = shown("down_tip5")->getFirstChild();
    bag->ReleaseData(); // this also removes the tickets for free draws
    DrawCardManager::Instance()->setRareTime(600);
    PLAY("wait 15");
    DrawCardManager::Instance()->setRareTime(0);
    // The draw is free now, but no frame has passed since, so the badge is still off. It must come
    // on within the next 15 seconds without any notice from the server.
    EXPECT_FALSE(badge->isVisible());
    PLAY("wait 15");
    EXPECT_TRUE(badge->isVisible()) << "a draw has become free meanwhile";
    EXPECT_FALSE(shown("eff0")) << "that's for beginners";
}

TEST_F(HomeTest, AfterALostConnectionThePlayerGoesOnAtHome)
{
    auto* home = game->TopView();
    PLAY("server cut LEAGUE_ENTER; tap btn_youli; tap leftNode; until idle; until view Home");
    // It must be the same object, not a new home screen. The next line checks that it still
    // receives pushes and reacts to taps.
    EXPECT_EQ(game->TopView(), home);
    PLAY("server push player gold=9; expect label_gold 9; tap btn_list; until member sheet");
}

TEST_F(SmallHomeTest, AnHourWithTenThousandPushesLeavesMemoryWhereItWas)
{
    auto passSecond = [&] {
        step(1);
        pixel(0, 0); // reading a pixel finishes the frame; otherwise the software renderer would queue many frames
    };
    int pushes = 0;
    // Sends three pushes in each second of game time. It hides the fixture's `play` within this
    // test.
    auto play = [&](int seconds) {
        for (int second = 0; second < seconds; ++second) {
            for (int i = 0; i < 3; ++i, ++pushes)
                servers().order(format("push player gold=%d energy=%d spirit=%d combat=%d", pushes, pushes % 101,
                    pushes % 31, 12'000 + pushes / 100));
            passSecond();
        }
        // Waits 30 s, until the tips and effects of the last pushes are gone. Returns the lowest amount of allocated
        // memory in that time, because the software renderer's share of it varies.
        auto least = INT64_MAX;
        for (int second = 0; second < 30; ++second) {
            passSecond();
            // Logged lines take memory too, and mustn't be mistaken for growth.
            clearRecentLog();
            least = std::min(least, int64_t(__sanitizer_get_current_allocated_bytes()));
        }
        return least;
    };
    // The first 100 seconds fill caches and the like, so their end is the base for the comparison.
    // They send 300 pushes, and the hour sends 10,800.
    auto before = play(100), after = play(3600);
    // Proves that the last push has arrived: the 11,100 pushes are numbered from 0, so the label
    // must show 11099.
    EXPECT_EQ(textOf("label_gold"), std::to_string(pushes - 1));
    // Allows 64 KiB, which is about 6 bytes per push, so even a tiny object lost with each push
    // would fail the test.
    EXPECT_LT(after - before, 64 << 10);
    RecordProperty("grown", int(after - before));
}
