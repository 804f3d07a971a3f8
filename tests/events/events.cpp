/*
 * Plays the panels of the game's timed events against a server that the scripts control. PLAY runs
 * steps such as taps, shakes and server actions, and waits for texts or members of the panel to
 * appear or go. Where a special reply is needed, a test builds the message itself and hands it to
 * the manager. If a panel is to show it, the listeners are told afterwards, because they find the
 * new data in the manager.
 */
#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "engine/base/clock.h"
#include "Framework/ZQTipManager.h"
#include "Model/global.pb.h"
#include "ModelManager/activities/DurhalManager.h"
#include "ModelManager/activities/HDXManager.h"
#include "ModelManager/activities/JianbaoManager.h"
#include "ModelManager/activities/NiangMiManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/people/FriendManager.h"
#include "network/commands/DataPacketHandler.h"
#include "network/protocol/GuideMessages.h"
#include "network/protocol/HoneyMessages.h"
#include "tests/support/play.h"

using namespace CProto;

namespace {

// Counts the replies to a command.
struct AnswerCounter : engine::Object, MDataReceiveHandler {
    explicit AnswerCounter(unsigned command)
        : counted(command)
    {
        // The handler is registered as a plain pointer, so the destructor has to remove it. A
        // counter must be created before the steps whose replies it should count.
        DataPacketHandler::Instance()->SetDataReceiveHandler(this);
    }
    ~AnswerCounter() override { DataPacketHandler::Instance()->RemoveDataReceiveHandler(this); }
    int HandelDataReceive(unsigned command) override
    {
        count += command == counted;
        return 1;
    }

    unsigned counted;
    int count = 0;
};

using EventTest = PlayTest;

TEST_F(EventTest, ADivinationsSyncChangesOnlyWhatItsMaskNames)
{
    auto* signs = HDXManager::Instance();
    ZQCMD_CSC_HDX_SYNCSC sync;
    sync.timesPerday = 9;
    sync.rwdGold = 5;
    sync.rwdTitleID = 8;
    sync.titleFriendGuid = 507;
    signs->parseZQCMD_CSC_HDX_SYNC(sync);
    EXPECT_EQ(signs->getLeftTimes(), 3);
    EXPECT_FALSE(signs->hasAward());

    // This mask lets the rewards through but not the number of draws: the 9 in `timesPerday` must
    // still leave 3 at the end of the test.
    sync.mask = { 2 };
    using enum E_HDX_REWARD_TYPE;
    const struct {
        int gold;
        uint64_t titleFriend;
        std::vector<E_HDX_REWARD_TYPE> awards;
    } kCases[] = { { 5, 507, { title, gold } }, { 5, 999, { gold } }, { -5, 507, { title } }, { -5, 0, {} } };
    // The gold counts only if it's positive, and the title only with a friend like 507. 999 and 0
    // give no title.
    for (auto& row : kCases) {
        sync.rwdGold = row.gold;
        sync.titleFriendGuid = row.titleFriend;
        signs->parseZQCMD_CSC_HDX_SYNC(sync);
        EXPECT_EQ(signs->getAwards(), row.awards) << row.gold << " " << row.titleFriend;
    }
    EXPECT_EQ(signs->getLeftTimes(), 3);
}

TEST_F(EventTest, ASignStaysUntilItsUseIsGranted)
{
    // The name contains markup. The panel must show it as plain text, without the angle brackets.
    FriendManager::Instance()->getFriendInfoByGuid(507)->name = "<A>4:0,x</A>";
    PLAY("server events Divination; server sign \"Fortune Sleeps\" Wren; goto Activity; shake 1; "
         "until text \"A4:0,x/A has luck\"");
    // After the refusal the button must still be there, even when the panel is opened anew. The
    // next tap is granted and takes the stick away.
    PLAY("server refuse HDX_DIVINATION_USE; tap btn_left; until idle; until member btn_left; goto Home; goto Activity");
    PLAY("tap btn_left; until gone btn_left; until gone btn_award");
}

// The server can reset the number of today's draws while a divination stick is shown. The stick must stay on the
// screen.
TEST_F(EventTest, ASignOutlivesNewCounts)
{
    PLAY("server events Divination; server sign \"Good Fortune\"; goto Activity; shake 1; until member btn_mid");
    PLAY("server pass 86400; expect times 0/3; tap btn_mid; until gone btn_mid");
}

TEST_F(EventTest, TapsDuringAShakeDrawOneStick)
{
    AnswerCounter draws(1204);
    PLAY("server events Divination; goto Activity; repeat 5 tap btn_tip; shake 0.1; tap btn_tip; until member btn_mid");
    PLAY("shake 1; until idle");
    EXPECT_EQ(draws.count, 1);
}

TEST_F(EventTest, TheDivinationTellsWhatIsLeftUntilItsSecondDate)
{
    constexpr int kHour = 3600;
    auto* dates = const_cast<global::globalrecord*>(GlobalManager::Instance()->getGlobalRecordByID(7));
    PLAY("server events Divination; goto Activity; expect left_day Plenty");
    for (auto [hours, told] : { std::pair { 49, "2 d" }, { 23, "23 h" }, { -1, "Over" } }) {
        // The extra half hour keeps the result away from a limit while the test runs: 49.5 h are
        // told as 2 days and 23.5 h as 23 hours, and -1 gives an end half an hour ago.
        const auto end = time_t(engine::Clock::seconds()) + hours * kHour + kHour / 2;
        char text[16];
        strftime(text, sizeof text, "%Y%m%d%H%M%S", localtime(&end));
        dates->set_strvalue(1, text);
        // The panel has to be opened again to show the changed date.
        PLAY("goto Home; goto Activity; expect left_day %s", told);
    }
}

TEST_F(EventTest, TheGuideLeadsToTheFirstSign)
{
    PLAY("server push player level=18; wait 4; goto Home");
    ZQCMD_NEWBIE_GUIDE_SYNSC state;
    state.progress = kLastForcedGuide + 1;
    state.idvstates = { 255, 255, 255, 255, 255, 255, 0b1111'0111, 255 };
    GuideManager::Instance()->handleGuideStateData(state);
    PLAY("server push player level=19; until text \"A seer has come\"; wait 3; tap 320,260");
    PLAY("until text \"among the Events\"; tap \"Events\"");
    PLAY("until text \"Shake the tube\"; wait 2; tap 320,200; repeat 6 tap btn_tip");
    PLAY("tap btn_mid; until gone btn_mid");
    EXPECT_EQ(GuideManager::Instance()->showId(), 0);
}

TEST_F(EventTest, NothingIsTakenFromAnEventThatHasEndedUnderItsPanel)
{
    const struct {
        int activity;
        const char *action, *refusal;
    } kCases[] = { { 3, "tap yl_allm_mi_button", "pot is empty" }, { 6, "shake 1", "packed up" },
        { 34, "tap singleJianbaoBtn", "has left" }, { 35, "tap listView[3].buyButton", "isn't for sale" } };
    for (auto [activity, action, refusal] : kCases) {
        PLAY("goto Home; server events %d; goto Activity; until idle", activity);
        // The events change while the panel is open. With the dialog closed, its buttons can still
        // be tapped, and each tap must be answered with a refusal.
        PLAY("server events TaskRewards; until text \"events have changed\"");
        ZQTipManager::Instance()->CloseDialog(); // closes the dialog, as the game does when another dialog opens
        PLAY("%s; until text \"%s\"", action, refusal);
    }
}

TEST_F(EventTest, TheLogOfFindsBeginsWithTheLastAndTakesNoMarkupFromNames)
{
    auto* appraisal = JianbaoManager::Instance();
    ZQCMD_JTJB_NEW_INFO_QUERYSC state;
    state.log.push_back({ 7, "First", 4'999'999, 2, 1 });
    // The largest id must be printed with all its 20 digits and no sign. The item number is 254 *
    // 8 + 3 = 2035, which is named after skill 254.
    state.log.push_back({ UINT64_MAX, "</S><I>49</I>", 254 * 8 + 3, 11, 2 });
    appraisal->parseJianbaoQueryinfo(state);
    auto line = [](auto... values) { return StringManager::Format(kTextSomebodyFound, values...); };
    const auto skill = JianbaoManager::getJianbaoItemName(8, 254);
    // With an empty name the comparison below would also pass if the log left the name out.
    ASSERT_NE(skill, "");
    // The entry added last comes first. 4'999'999 has no name, so only the count "*1" is left of
    // it.
    EXPECT_EQ(appraisal->getJianbaoLogRichDescStr(),
        line("/SI49/I", "18446744073709551615", skill + " Fragment*2", 7, 2035) + "<N>"
            + line("First", "7", "*1", -1, 4'999'999));
    EXPECT_EQ(JianbaoManager::getJianbaoItemName(3, 103), JianbaoManager::getJianbaoItemName(9, 103) + " Souls");
}

TEST_F(EventTest, OnlyAYesKeepsTheTickOfTheQuestionAboutGold)
{
    PLAY("server events Appraisal; server push player gold=300; goto Activity");
    // The tick is set twice, and the question is left once with back and once with cancel. Neither
    // may keep the tick or spend gold.
    PLAY("tap tenJianbaoBtn; tap selectedbtn2; back; until view Activity; tap tenJianbaoBtn; tap selectedbtn2; "
         "tap btn_cancle; until idle; expect yuanbao 300");
    EXPECT_FALSE(JianbaoManager::Instance()->spendsGoldUnasked());
    PLAY("tap tenJianbaoBtn; tap selectedbtn2; tap btn_ok; until view BatchUse");
    EXPECT_TRUE(JianbaoManager::Instance()->spendsGoldUnasked());
    PLAY("logout");
    EXPECT_FALSE(JianbaoManager::Instance()->spendsGoldUnasked());
}

TEST_F(EventTest, TheStoreTakesAnswersOnlyWhileItIsOpen)
{
    auto* store = DurhalManager::Instance();
    PLAY("server events LimitedStore; goto Activity; tap listView[3].freeButton; until view LimitedStoreFree");
    ZQCMD_CSC_TIMELIMIT_STORE_INFOSC list;
    stLimitStoreItemInfo offer;
    offer.id = 4;
    offer.limit1 = -1;
    offer.state = ButtonStatus(3);
    offer.items = { { { 3, 4431001, 5 } }, { { 0, 7, 1 } }, { { 9, 0, 100 } }, { { 3, 4431002, 1 } }, { { 3, 1, 1 } } };
    list.entries = { offer, offer };
    store->parseZQCMD_CSC_TIMELIMIT_STORE_INFOSC(list);
    DataPacketHandler::Instance()->tellListeners(1236);
    PLAY("drag listView by 0,200; back; until view Activity; expect listView[1].itemCountTextView \"No limit\"");
    // An item without an icon leaves its place empty, and the items after it keep theirs.
    PLAY("until member listView[1].itemnode4.iconSprite; until gone listView[1].itemnode3.iconSprite");

    ZQCMD_CSC_TIMELIMIT_STORE_BUYSC bought;
    bought.success = 1;
    bought.entry.id = 4;
    store->parseZQCMD_CSC_TIMELIMIT_STORE_BUYSC(bought);
    DataPacketHandler::Instance()->tellListeners(1237);
    // Both offers have the id 4, but only the first one found counts as bought.
    PLAY("until gone listView[0].buyButton; until member listView[1].buyButton; goto Home");
    // The store is closed now, so this empty list must not replace the two offers.
    store->parseZQCMD_CSC_TIMELIMIT_STORE_INFOSC({});
    EXPECT_EQ(store->getStoreItemCount(), 2);
}

TEST_F(EventTest, HoneyBearsWithOddStates)
{
    PLAY("server events Honey; goto Activity; until member yl_allm_mi_button");
    ZQCMD_QUERY_OKISC times;
    // 200 isn't a state that has a text, so its label must stay empty.
    times.windows = { 200, 1, 0, 0 };
    NiangMiManager::Instance()->parseZQCMD_QUERY_OKI(times);
    DataPacketHandler::Instance()->tellListeners(1010);
    PLAY("until gone yl_allm_mi_button; expect yl_allm_state02 Missed");
    EXPECT_EQ(textOf("yl_allm_state01"), "");
}

TEST_F(EventTest, TheDivineGeneralsPanelAsksNoMoreThanItMust)
{
    AnswerCounter infos(1227), rankings(150);
    PLAY("server events DivineGeneral; server guests 2; goto Activity; until member g_last; server pass 2; until "
         "member g_get");
    // The panel may ask several times before the end, so only the requests after this point are
    // compared.
    const int asked = infos.count;
    PLAY("wait 4; until idle");
    EXPECT_EQ(infos.count, asked) << "an event that is over has no end to wait for";
    PLAY("goto Home; goto Activity; until idle");
    // The panel was opened twice, but the ranking is requested only the first time.
    EXPECT_EQ(rankings.count, 1);
}

}
