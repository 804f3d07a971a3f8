/*
 * Follows titles from the server's list to what the player sees: the two tabs, the title in use,
 * the time left and the announcement of a new title. The fixture downloads a small table of
 * titles, and each test then sends a list that refers to it by id. A list only reaches the tabs
 * once it has been saved, and the tabs keep their state until the next one.
 */
#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Model/title.dynamic.pb.h"
#include "Model/title.pb.h"
#include "ModelManager/TitleManager.h"
#include "network/protocol/TitleMessages.h"
#include "tests/managers/player.h"

namespace {

class TitleTest : public PlayerTest {
protected:
    TitleTest()
    {
        title::titlelist table;
        // Each row has an id, a type, a kind of validity and its value. Validity 0 never ends, 1
        // ends on a date and 2 lasts for a number of minutes. Title 4 has a date that can't be
        // read, and title 5 has a type that belongs to no tab.
        for (auto [id, type, validity, value] : { std::tuple { 1, 0, 0, "" }, { 2, 1, 1, "203012311200" },
                 { 3, 0, 2, "2880" }, { 4, 0, 1, "2010" }, { 5, 7, 0, "" } }) {
            auto* row = table.add_titles();
            row->set_id(uint32_t(id));
            row->set_name("title " + std::to_string(id));
            row->set_type(uint32_t(type));
            row->set_timeouttype(uint32_t(validity));
            row->set_timeoutvalue(value);
        }
        download("title_new.proto.dat", table);
        titles->readLocalData();
    }
    // Receives the server's list of titles. Each has an id, a state and a deadline.
    void sync(const std::vector<std::array<int64_t, 3>>& list)
    {
        // A list replaces the one before, so the old entries must go first. The index is the id
        // plus 100, so that a check can tell the two apart.
        titles->resetTitleListData();
        for (auto [id, state, deadline] : list)
            titles->parseTitleDynamicData({ int16_t(id + 100), int16_t(id), int8_t(state), uint32_t(deadline) });
        EXPECT_EQ(titles->saveDynamicList(), 0);
    }

    TitleManager* titles = TitleManager::Instance();
    int64_t now = game->GetTime();
};

TEST_F(TitleTest, TheListFillsTwoTabs)
{
    // Titles 1 and 3 go to one tab and title 2 to the other. Title 5 has no tab and 99 isn't in
    // the table, so both are left out.
    sync({ { 1, kTitleInUse, 0 }, { 2, kTitleObtained, now + 100 }, { 3, kTitleInUse, now }, { 5, 1, 0 },
        { 99, 1, 0 } });
    EXPECT_EQ(titles->getGameTitle().size(), 2u);
    ASSERT_EQ(titles->getSpecTitle().size(), 1u);
    EXPECT_EQ(titles->getSpecTitle()[0].index(), 102);
    EXPECT_EQ(titles->getTitleNameInUse(), "title 1");
    // An empty list must also clear the title in use.
    sync({});
    EXPECT_EQ(titles->getTitleDataInUse(), nullptr);
    EXPECT_TRUE(titles->getGameTitle().empty());
}

TEST_F(TitleTest, TitlesExpire)
{
    sync({ { 1, kTitleInUse, now - 100 }, { 2, kTitleObtained, now + 1 }, { 3, kTitleInUse, now },
        { 4, kTitleNotObtained, 0 } });
    EXPECT_FALSE(titles->isTitleOutOfDate(1)); // the table says that title 1 never expires
    EXPECT_FALSE(titles->isTitleOutOfDate(2));
    // A deadline that is exactly now has passed.
    EXPECT_TRUE(titles->isTitleOutOfDate(3));
    EXPECT_TRUE(titles->isTitleOutOfDate(4)); // its date in the table can't be read
    titles->refreshExpiredState();
    EXPECT_EQ(titles->getTitleDataById(3)->use_state(), kTitleExpired);
    // The tab holds titles 1, 3 and 4 in the order they were sent, so index 1 is title 3.
    EXPECT_EQ(titles->getGameTitle()[1].use_state(), kTitleInUse); // stays until the server sends the next list
}

TEST_F(TitleTest, TheTimeLeftIsToldInOneUnit)
{
    enum { kDays = 193, kHours = 610, kMinutes = 611 };
    auto text = [](int count, int unit) {
        return std::to_string(count) + StringManager::GetString(unit) + StringManager::GetString(kTextTimeLeft);
    };
    // Minutes are rounded up, and 3541 seconds would make 60 of them, so one hour is shown. Hours
    // are rounded down: 86399 seconds are still 23.
    for (auto [seconds, count, unit] : { std::array { 1, 1, int(kMinutes) }, { 3540, 59, kMinutes },
             { 3541, 1, kHours }, { 86399, 23, kHours }, { 86400, 1, kDays } })
        EXPECT_EQ(titles->getTimeRemainStr(now + seconds), text(count, unit)) << seconds;
    EXPECT_EQ(titles->getTimeRemainStr(now), "");
    // The table gives minutes: 90 are shown as one hour, and 2880 / 1440 = 2 days.
    EXPECT_EQ(titles->getTimeOutStr(2, "90"), text(1, kHours));
    EXPECT_EQ(titles->getTimeOutStr(2, "2880"), text(2, kDays));
    // The first argument decides whether the value is a percentage.
    EXPECT_EQ(titles->getRewardTitleValueString(1500, 5), "+ 5%");
    EXPECT_EQ(titles->getRewardTitleValueString(2001, 5), "+ 5");
}

TEST_F(TitleTest, ANewTitleWaitsForTheEndOfABattle)
{
    CProto::ZQCMD_CSC_TITLE_ADDSC gained;
    // The hook refers to this variable, so changing it later ends the battle for the manager.
    bool battle = true;
    ::featureHooks().inBattle = [&] { return battle; };
    for (int id : { 1, 2 }) {
        gained.titleid = int16_t(id);
        titles->parseTitleNewGainedData(gained);
    }
    EXPECT_EQ(titles->getNewGainedTitleNum(), 2);
    // The oldest title comes first. Clearing then drops title 2, and taking from the empty queue
    // gives the id -1.
    EXPECT_EQ(titles->popNewGainedTitle().titleId, 1);
    titles->clearNewGainedTitleArray();
    EXPECT_EQ(titles->popNewGainedTitle().titleId, -1);
    // Still the title that was last taken. Neither the clearing nor the empty queue changes it.
    EXPECT_EQ(titles->getNewGainedTitleID(), 1);
    battle = false;
    // The message still holds title 2. Outside a battle, its view opens at once.
    titles->parseTitleNewGainedData(gained);
    EXPECT_EQ(game->CurViewID(), unsigned(kNewTitleView));
    EXPECT_EQ(titles->getNewGainedTitleID(), 2);
}

}
