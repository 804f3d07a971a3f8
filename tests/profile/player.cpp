// The screens with the profile, titles, VIP levels and memberships.

#include "engine/base/log.h"
#include "Model/global.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/TitleManager.h"
#include "network/protocol/TitleMessages.h"
#include "tests/profile/profile.h"

using namespace engine;

TEST_F(ProfileTest, GaugesAndTimesHoldWithLargeNumbers)
{
    auto* me = Character::Instance();
    me->setExp(900'000'000);
    me->setExpMax(1'200'000'000);
    me->setEnergyMax(9);
    me->setEnergy(7);
    me->setEnergyNextRecoverTime(119);
    me->setEnergyFullRecoverTime(3725);
    me->setSpiritFullRecoverTime(90000);
    // The doubled percent signs are needed because PLAY takes a format string. 900,000,000 of
    // 1,200,000,000 is 75%, but 100 times the first number doesn't fit into 32 bits. 7 of 9 is
    // 77.8%, which is cut down to 77%.
    PLAY("open Player; expect yueli 75%%; expect jing_exp 77%%");
    // Leftover seconds are cut off: 119 gives 1 minute, and 3725 is 1 h 2 min 5 s. Hours run on
    // past a day, so 90000 gives 25 h.
    PLAY("expect nexttime \"1 min \"; expect alltime \"1 h 2 min \"; expect alltime_sp \"25 h 0 min \"");
    PLAY("server push player charge=2000000000; tap vipBtn; expect vipprogress 100%%");
    PLAY("server push player charge=3 viplevel=0; expect vip_expValue 3/6; expect desc_viplevel \"VIP 2\"");
}

TEST_F(ProfileTest, OnlyTheCloseButtonChangesTheAvatar)
{
    auto* me = Character::Instance();
    PLAY("open Player; tap rightnode.leftbtn; back; until view Home");
    EXPECT_EQ(me->getAvatarId(), -1);

    PLAY("open Player; tap rightnode.leftbtn; tap closebtn; until idle");
    EXPECT_GT(me->getAvatarId(), 0);
    // The check below must see only the second visit. One tap to the left and one to the right
    // lead back to the same picture, so closing has nothing to send.
    clearRecentLog();
    PLAY("open Player; tap leftnode.leftbtn; tap rightnode.leftbtn; tap closebtn");
    EXPECT_FALSE(isLogged("CMD[202]")) << "it's the same again";

    me->setAvatarId(9999); // the general with this picture is no longer in the formation
    PLAY("open Player; not tap leftnode.leftbtn; tap closebtn");
    // No picture matches 9999, so closing falls back to -1. That differs from the old value and is
    // sent.
    EXPECT_EQ(me->getAvatarId(), -1);
    EXPECT_TRUE(isLogged("CMD[202]"));
}

TEST_F(ProfileTest, ATitleBoxThatGoesByItselfLeavesTheOneBelowIt)
{
    // The title pushed last lies on top. Its box closes without a tap during the 2.1 seconds,
    // while the one below stays until compareBtn2 is tapped.
    PLAY("server push title id=\"Dry Feet\" show=1; server push title id=\"Voice of the Valley\" show=0; "
         "expect titlereward_titlename *Valley; wait 2.1");
    PLAY("expect titlereward_titlename \"*Dry Feet\"; tap compareBtn2; until view Home");
}

TEST_F(ProfileTest, OfTheTitlesOfOneBattleTwoGetABox)
{
    auto* titles = TitleManager::Instance();
    for (int id : { 4, 5, 8 })
        titles->pushNewGainedTitleID({ 1, id });
    titles->popNewGainedTitle();
    PLAY("open NewTitle; tap compareBtn2; expect titlereward_titlename *Valley; tap compareBtn2; until view Home");
    EXPECT_EQ(titles->getNewGainedTitleNum(), 0);

    // With -1 there is no title to show, so the view must close without a tap.
    titles->setNewGainedTitleID(-1);
    PLAY("open NewTitle; not until member compareBtn1; within 2 until view Home");
}

TEST_F(ProfileTest, AWornTitleWhoseTimeIsUpLeavesThePanelEmpty)
{
    auto* titles = TitleManager::Instance();
    titles->resetTitleListData();
    titles->parseTitleDynamicData({ .index = 0, .id = 12, .usestate = kTitleInUse, .time = 1 });
    titles->saveDynamicList();
    PLAY("open Titles; until member no_titles; until text $TapATitle; not until member title_curinfoNode");
    // The record still says kTitleInUse, so the details say "Worn", although the list has no mark
    // on the title.
    PLAY("tap \"Special\"; not until member titleicon_curFlag; tap titleRewardIcon_btn; expect title_useStateStr "
         "\"Worn\"");
    EXPECT_FALSE(shown("title_timeStr"));
}

TEST_F(ProfileTest, MembershipsAreOfferedByWhatThePlayerHas)
{
    // A super membership counts for both offers: with member=0 and supermember=1, the first one
    // says "Renew" too.
    for (auto [values, first, second] : { std::tuple { "member=0 supermember=0", "Become", "Become" },
             { "member=1 supermember=0", "Renew", "Become" }, { "member=0 supermember=1", "Renew", "Renew" } })
        PLAY("server push player %s; open Membership; expect pay1label %s*; expect pay2label %s*; back", values, first,
            second);

    Character::Instance()->setHuiyuanShowFlag(4, false);
    PLAY("open Membership");
    EXPECT_FALSE(shown("pay1btn") || shown("pay2label"));
}

TEST_F(ProfileTest, AnEleventhPrivilegeHasNoNameAndAMissingBoxLeavesNoGap)
{
    global::globallist table;
    // mutable_globals() takes an index, not an id. The rows start at 0 and have no gaps, so that
    // index 12 is also id 12.
    for (int id = 0; id <= 12; ++id)
        table.add_globals()->set_id(id);
    auto& members = *table.mutable_globals(12);
    // Only the last entry names a box. It must move up to giftNode1 instead of keeping its place
    // behind the entries with -1.
    for (int value : { 0, -1, 0, -1, 0, -1, 0, 4430004 })
        members.add_intvalue(value);
    for (int line = 1; line <= 11; ++line)
        members.add_dstrvalue(format("<S>Privilege %d</S>", line));
    download("global.proto.dat", table);
    GlobalManager::Instance()->readLocalData();

    PLAY("open Membership; repeat 2 drag vipcontent by 0,160; until text \"Privilege 11\"; until text \"Perk 10:\"");
    PLAY("not until text \"Perk 11\"; until member giftNode1.iconbtn");
    EXPECT_FALSE(shown("giftNode2.iconbtn") || shown("giftNode3.iconbtn"));
}
