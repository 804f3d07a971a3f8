#include "engine/text/bitmap_label.h"
#include "Extensions/ZQProgressView.h"
#include "Model/button.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/FeatureAnswers.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/commands/DataPacketHandler.h"
#include "tests/login/road.h"
#include "tests/managers/device.h"
#include "tests/people/news.h"

extern "C" size_t __sanitizer_get_current_allocated_bytes();

using namespace engine;

namespace {

class HomeTest : public RoadTest {
protected:
    using RoadTest::RoadTest;
    ~HomeTest() override { ::answers() = m_answers; }

    void comeHome(const std::string& values = "")
    {
        ASSERT_TRUE(untilShown("btn_enter"));
        if (!values.empty())
            push(values);
        ASSERT_TRUE(playOn());
        pass();
    }
    void comeHomeWithoutNews() // of friends, mails and the chat
    {
        comeHome();
        ASSERT_TRUE(until([] { return !MailManager::Instance()->getNeedFullList(); }));
        FriendManager::Instance()->ReleaseData();
        MailManager::Instance()->ReleaseData();
        ChatManager::Instance()->ReleaseData();
        comeHomeAgain();
    }
    void push(const std::string& values)
    {
        order("push 201 " + values);
        pass();
        pass();
    }
    void comeHomeAgain()
    {
        game->ChangeView(kGameScene, kPopupA);
        step();
        game->ChangeView(kGameScene, kHomeView);
        step();
    }
    static void hear(unsigned command)
    {
        dynamic_cast<MDataReceiveHandler*>(openView(kHomeView))->HandelDataReceive(command);
    }
    void hold(const std::string& member) // the finger stays
    {
        auto* node = shown(member);
        auto size = node->getContentSize();
        m_finger = node->toWorldSpace({ size.width / 2, size.height / 2 });
        Input::press(m_finger);
        step();
    }
    void letGo()
    {
        Input::release(m_finger);
        step();
    }
    static float filled(const std::string& bar) { return as<ZQProgressView>(shown(bar))->getPercentage(); }

    // What comes of a tap: a tip, a screen, or a line in the log.
    std::string outcome(const std::function<void()>& doing)
    {
        pass();
        logged.clear();
        doing();
        pass();
        pass();
        std::string what = logged + "view " + std::to_string(game->CurViewID()) + '\n';
        collectTexts(*scene(), what);
        tips->CloseCenterTip();
        game->ClosePopupsAndChangeView(kGameScene, kHomeView);
        step();
        return what;
    }
    static void collectTexts(Node& node, std::string& texts)
    {
        if (auto* label = as<Label>(&node))
            texts += label->getString() + '\n';
        for (auto& child : node.getChildren())
            collectTexts(*child, texts);
    }

private:
    FeatureAnswers m_answers = ::answers();
    Point m_finger;
};

struct Way {
    const char* member; // an icon's holder; else a button
    unsigned view;
    int opensAt = 1;
    const char* logs = nullptr; // in place of a screen
};
const Way kWays[] = {
    { "btn_kapaipu", kGeneralsView },
    { "btn_zhuangbei", kArtificeView, 17 },
    { "btn_pve", kChapterView },
    { "btn_qingyuan", kWorldMapView, 9 },
    { "btn_youli", 0, 6, "CMD[810]" },
    { "button_buzhen", kFormationView },
    { "button_tansuo", kChapterView },
    { "button_shejiao", kBagView },
    { "button_youli", kAdventureView, 6 },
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
    { "add_item_05", kChatView, 5 },
    { "add_item_06", kSettingsView },
    { "add_item_07", kMysticShopView, 12 },
    { "add_item_08", 0, 1, "CMD[810]" },
    { "add_item_09", 0, 1, "gameUserCenterView" },
    { "add_item_010", kComposeView, 15 },
    { "add_item_011", kPetsView, 10 },
    { "add_item_099", 0, 1, "Open URL" },
    { "add_item_100", 0, 1, "OpenURL" },
};

// Small, since many frames are drawn
class SmallHomeTest : public HomeTest {
protected:
    SmallHomeTest()
        : HomeTest(64, 96)
    {
    }
};

}

TEST_F(SmallHomeTest, EveryButtonAnswers)
{
    comeHome();
    for (int level : { 30, 1 }) {
        push("level=" + std::to_string(level));
        for (auto& way : kWays) {
            auto what = outcome([&] {
                if (std::string_view(way.member).starts_with("add_item")) {
                    tap(shown("button_zhuye")); // closes the list, which an entry without a screen leaves open
                    tap(shown("btn_list"));
                    pass();
                }
                tap(shown(way.member));
            });
            auto has = [&](const std::string& text) { return what.find(text) != what.npos; };
            bool opened = way.logs
                ? has(way.logs)
                : has(format("view %d\n", way.view)) || has(format("Screen %d isn't in this build", way.view));
            EXPECT_EQ(opened, level >= way.opensAt) << way.member << " at level " << level << '\n' << what;
            EXPECT_EQ(has(format("level %d", way.opensAt)), level < way.opensAt) << way.member << '\n' << what;
        }
        tap(shown("button_zhuye"));
        EXPECT_TRUE(isHome());
    }
}

TEST_F(SmallHomeTest, AHouseActsOnceWhenItsAnimationAndTheTouchHaveEnded)
{
    comeHome();
    auto* generals = GeneralManager::Instance();
    generals->setGenerallistTabType(kDetailOfSoul);
    auto opened = [generals, times = 0]() mutable { // the house chooses the first tab of its list
        times += generals->getGenerallistTabType() == kDetailOfGeneral;
        generals->setGenerallistTabType(kDetailOfSoul);
        return times;
    };
    hold("btn_kapaipu");
    letGo();
    EXPECT_EQ(opened(), 0) << "it still moves";
    pass();
    EXPECT_EQ(opened(), 1);

    hold("btn_kapaipu");
    pass();
    EXPECT_EQ(opened(), 1) << "the finger is still there";
    letGo();
    EXPECT_EQ(opened(), 2);
    pass();
    EXPECT_EQ(opened(), 2);

    tap(shown("btn_list"));
    pass();
    tap(shown("btn_kapaipu"));
    pass();
    EXPECT_EQ(opened(), 2) << "not beside the open list";
}

TEST_F(SmallHomeTest, TheListIsShortWhileFeaturesHide)
{
    comeHome("level=1");
    button::buttonlist table;
    ModelParseUtil::loadTable(table);
    for (auto& feature : *table.mutable_buttonbasicinfoes())
        feature.set_type(0);
    Device device;
    device.download("button.proto.dat", table);
    ButtonManager::Instance()->readLocalData();

    for (auto [level, whole] : { std::pair { 1, false }, { 3, true } }) { // the seventh entry is the mail
        push("level=" + std::to_string(level));
        comeHomeAgain();
        tap(shown("btn_list"));
        pass();
        EXPECT_EQ(shown("whole") != nullptr, whole);
        EXPECT_EQ(shown("add_item_04") != nullptr, whole);
        EXPECT_FALSE(shown("add_item_00"));
        EXPECT_TRUE(shown("add_item_02"));
        tap(shown("btn_back"));
        EXPECT_FALSE(shown("add_item_02"));
    }
}

TEST_F(SmallHomeTest, TheClosedListTellsOfWhatWaitsInside)
{
    comeHomeWithoutNews();
    EXPECT_FALSE(shown("tip00"));
    news::mail();
    NoticeManager::Instance()->updateBarNotice();
    EXPECT_TRUE(shown("tip00"));
    EXPECT_FALSE(shown("iconarrow"));

    tap(shown("btn_list"));
    EXPECT_FALSE(shown("tip00"));
    EXPECT_TRUE(shown("tip04")->getFirstChild()->isVisible());
    tap(shown("btn_back"));
    EXPECT_TRUE(shown("tip00"));

    tap(shown("btn_list"));
    comeHomeAgain();
    EXPECT_TRUE(shown("tip00")) << "after the player has left through the open list";
}

TEST_F(HomeTest, IconsComeAndMoveCloser)
{
    constexpr unsigned kMails = 800, kRecall = 728, kChat = 904;
    auto places = [&] {
        pass();
        std::vector<float> xs;
        for (auto& icon : shown("gift1")->getChildren())
            xs.push_back(icon->getPositionX());
        return xs;
    };
    using Places = std::vector<float>;
    comeHomeWithoutNews();
    hear(kMails);
    hear(kRecall);
    EXPECT_EQ(places(), (Places { 0, -100, -200 }));

    news::recallOpens();
    hear(kRecall);
    EXPECT_EQ(places(), (Places { 0, -87, -174, -261 }));
    EXPECT_FALSE(shown("red"));

    news::mail();
    news::recallBonus();
    news::privateMessage();
    EmotionManager::Instance()->setHasNewFriend(true);
    for (unsigned command : { kMails, kMails, kRecall, kChat, 205u })
        hear(command);
    EXPECT_EQ(places(), (Places { 0, -70, -140, -280, -210 })) << "the mail goes before the recall";
    EXPECT_TRUE(shown("red"));
    shot("home_icons");
}

TEST_F(HomeTest, TheTopBarFollowsTheServer)
{
    comeHome();
    push("gold=5 silver=77 energy=37 spirit=45 exp=2000000000 name=Fern viplevel=3");
    EXPECT_EQ(textOf("label_gold"), "5");
    EXPECT_EQ(textOf("label_silver"), "77");
    EXPECT_EQ(textOf("label_energy"), "37/100");
    EXPECT_EQ(textOf("label_spirit"), "45/30");
    EXPECT_GT(filled("sprite_jing"), 37) << "it rolls down from 80";
    EXPECT_LT(filled("sprite_jing"), 80);
    step(0.5, 5);
    EXPECT_EQ(filled("sprite_jing"), 37);
    EXPECT_EQ(filled("sprite_shen"), 100);
    EXPECT_EQ(filled("sprite_exp"), 100);
    EXPECT_EQ(shown("sprite_jing")->getChildrenCount(), 0) << "its spark has gone out";
    auto name = shown("label_name")->getBoundingBox(), badge = shown("viplevel")->getBoundingBox();
    EXPECT_GE(badge.origin.x, name.origin.x + name.size.width);

    order("recover");
    pass();
    EXPECT_EQ(textOf("label_energy"), "38/100");

    ::answers().inBattle = [] { return true; };
    push("gold=6");
    EXPECT_EQ(textOf("label_gold"), "5") << "the spoils aren't given away";
    ::answers().inBattle = [] { return false; };
    game->ChangeView(kGameScene, kPopupA);
    EXPECT_FALSE(shown("label_gold"));
    push("silver=78");
    game->ChangeView(kGameScene, kHomeView);
    EXPECT_EQ(textOf("label_gold"), "6") << "it listens while it's hidden";
}

TEST_F(SmallHomeTest, TheButtonBarActsAsTheFingerLandsUnlessItsOff)
{
    comeHome();
    auto* bag = InventoryManager::Instance();
    bag->setBagListData({ .tab = kBagSkills });
    hold("button_shejiao");
    EXPECT_EQ(bag->getBagListData().tab, kBagEquipment);
    letGo();
    scene()->enableButtonBar(false);
    bag->setBagListData({ .tab = kBagSkills });
    tap(shown("button_shejiao"));
    EXPECT_EQ(bag->getBagListData().tab, kBagSkills);

    auto* badge = shown("down_tip5")->getFirstChild();
    bag->ReleaseData(); // with its tickets
    DrawCardManager::Instance()->setRareTime(600);
    step(5, 3);
    DrawCardManager::Instance()->setRareTime(0);
    EXPECT_FALSE(badge->isVisible());
    step(5, 3);
    EXPECT_TRUE(badge->isVisible()) << "a draw has become free meanwhile";
    EXPECT_FALSE(shown("eff0")) << "that's for beginners";
}

TEST_F(SmallHomeTest, AfterALostConnectionThePlayerGoesOnAtHome)
{
    comeHome();
    auto* home = game->TopView();
    order("cut 810");
    tap(shown("btn_youli"));
    ASSERT_TRUE(press("leftNode"));
    ASSERT_TRUE(until([&] { return isHome() && SocketThread::Instance()->isOk(); }));
    ASSERT_TRUE(until([&] { return scene()->getNetWaitingLayer()->getChildrenCount() == 0; }));
    EXPECT_EQ(game->TopView(), home);
    push("gold=9");
    EXPECT_EQ(textOf("label_gold"), "9");
    tap(shown("btn_list"));
    EXPECT_TRUE(shown("sheet"));
}

TEST_F(SmallHomeTest, AnHourWithTenThousandPushesLeavesMemoryWhereItWas)
{
    comeHome();
    auto passSecond = [&] {
        step(1);
        pixel(0, 0); // as on a display, the frame is finished: the rasteriser would keep many waiting
    };
    int pushes = 0;
    auto play = [&](int seconds) {
        for (int second = 0; second < seconds; ++second) {
            for (int i = 0; i < 3; ++i, ++pushes)
                order(format("push 201 gold=%d energy=%d spirit=%d combat=%d", pushes, pushes % 101, pushes % 31,
                    12'000 + pushes / 100));
            passSecond();
        }
        for (int second = 0; second < 10; ++second) // what is shown of the last ones ends
            passSecond();
        clearRecentLog();
        return int64_t(__sanitizer_get_current_allocated_bytes());
    };
    auto before = play(100), after = play(3600);
    EXPECT_EQ(textOf("label_gold"), std::to_string(pushes - 1));
    EXPECT_LT(after - before, 64 << 10);
    RecordProperty("grown", int(after - before));
}
