// The basic functions of the development servers, which all of their features use.

#include "engine/base/log.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/all.h"
#include "standin/servers.h"
#include "tests/network/client.h"
#include "tests/paths.h"
#include "tests/support/time_zone.h"

#include <gtest/gtest.h>

using namespace CProto;
using standin::Kind;

namespace {

class StandIn : public testing::Test {
protected:
    // Waits until everything that the servers had to send has arrived.
    void hearAll()
    {
        client.ask(ZQCMD_RANDNAMECS::GetCommandID());
        ASSERT_TRUE(client.waitFor([&] { return client.awaited == 0; }));
        client.packets.HandleRecvDPs();
    }

    standin::Servers servers { bundlePath() };
    Client client { servers.port(), servers.frameKey() };
};

}

TEST(StandInEconomy, APriceIsPaidWholeOrNotAtAll)
{
    standin::World world(bundlePath());
    auto& player = world.newcomer("Ada");
    auto gold = player.values.gold, silver = player.values.silver;
    EXPECT_FALSE(player.pay({ { Kind::Silver, 1 }, { Kind::Gold, gold + 1 } }));
    EXPECT_FALSE(player.pay({ { Kind::Gold, gold }, { Kind::Gold, 1 } }));
    EXPECT_FALSE(player.pay({ { Kind::Gold, -1 } }));
    EXPECT_EQ(player.values.silver, silver);
    EXPECT_TRUE(player.pay({ { Kind::Silver, 1 }, { Kind::Gold, gold } }));
    EXPECT_EQ(player.owned(Kind::Silver), silver - 1);
    EXPECT_EQ(player.owned(Kind::Gold), 0);

    player.give({ { Kind::Experience, player.values.resdata.expmax + 1 } });
    EXPECT_EQ(player.values.level, 2);
    EXPECT_EQ(player.values.exp, 1);
}

TEST_F(StandIn, WhatHasChangedIsPushedOnce)
{
    ASSERT_EQ(servers.order("clock 12:00"), ""); // prevents a new day during the test, which would cause more pushes
    ASSERT_TRUE(client.logIn());
    std::vector<ZQCMD_CSC_USERINFO_SYNSC> told;
    client.overhear = [&](packs& packet) {
        // Bit 11 is set if the message contains the energy.
        if (auto* values = packet.GetZQCMD_CSC_USERINFO_SYNSC(); values && bit(values->present, 11))
            told.push_back(*values);
    };
    ASSERT_EQ(servers.order("pass 1"), "");
    ASSERT_EQ(servers.order("pass 720"), "");
    hearAll();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].energy, 82);
    EXPECT_FALSE(bit(told[0].present, 7));
}

TEST_F(StandIn, EachCommandIsRefusedInItsOwnWay)
{
    ASSERT_TRUE(client.logIn());
    std::vector<int> results;
    client.overhear = [&](packs& packet) {
        if (auto* summary = packet.GetZQCMD_CSC_BASICUSER_INFOSC())
            results.push_back(summary->result);
        if (auto* renamed = packet.GetZQCMD_RENAMESC())
            results.push_back(renamed->result);
        EXPECT_FALSE(packet.GetZQCMD_PROCESS_EVENTSC()) << "it would lead back to the floor's first event";
    };
    for (uint16_t command : { 316, 114, 939, 1103, 201 }) { // the last two replies can't express a refusal
        ASSERT_EQ(servers.order(engine::format("refuse %d Not today", command)), "");
        client.ask(command);
    }
    hearAll();
    EXPECT_EQ(results, (std::vector { 0, 1 }));
    EXPECT_EQ(client.count(ZQCMD_SC_SYSTEM_TIPSC::GetCommandID()), 5);
}

// A day ends at midnight in the player's time zone, in winter and in summer. When the clocks change, a day has 23 or 25
// hours.
TEST(StandInTime, ADayEndsAtThePlayersMidnight)
{
    constexpr const char* kAngeles = "PST8PDT,M3.2.0,M11.1.0";
    for (auto [place, midnight] : { std::pair { kBerlin, 1774821600 }, { kBerlin, 1774738800 }, { kBerlin, 1792969200 },
             { kShanghai, 1780329600 }, { kAngeles, 1780383600 } }) {
        TimeZone zone(place);
        EXPECT_EQ(standin::dayAt(midnight - 1) + 1, standin::dayAt(midnight)) << place << ' ' << midnight;
        EXPECT_EQ(standin::localTime(midnight) % standin::kDay, 0) << place << ' ' << midnight;
    }
}

// The clock of the development servers stands still until the test command "live" starts it. Then midnight comes, which
// must bring new duels, and the league must accept the player's application.
TEST_F(StandIn, ADayBeginsAndALeagueAdmitsWhileOnePlays)
{
    ASSERT_EQ(servers.order("clock 23:59:58"), "");
    ASSERT_TRUE(client.logIn());
    ASSERT_EQ(servers.order("attempts Arena 0"), "");
    ASSERT_EQ(servers.order("league nobody"), "");
    auto application = client.packets.CreateDP(ZQCMD_CSC_LEAGUE_APPLYCS::GetCommandID(), true);
    application->GetClientPacket().GetZQCMD_CSC_LEAGUE_APPLYCS()->league = 73;
    client.packets.SendDP(std::move(application));
    hearAll();

    int duelsUsed = -1;
    std::string league;
    client.overhear = [&](packs& packet) {
        if (auto* counts = packet.GetZQCMD_SC_ACTIVITYS_SYNSC())
            if (auto* duels = firstWith(counts->activities, &stActivityData::type, 1))
                duelsUsed = duels->usedCount;
        if (auto* own = packet.GetZQCMD_CSC_LEAGUE_ATTR_SYNCSC())
            league = own->name;
    };
    ASSERT_EQ(servers.order("every 0.5 live"), "");
    EXPECT_TRUE(client.waitFor([&] { return duelsUsed == 0 && league == "Kettle"; })) << duelsUsed << league;
}

TEST_F(StandIn, OtherPlayersAttackReturnAndSendPresents)
{
    ASSERT_EQ(servers.order("clock 12:00"), "");
    ASSERT_TRUE(client.logIn());
    int attacks = 0, returned = 0, presents = 0;
    client.overhear = [&](packs& packet) {
        if (auto* mails = packet.GetZQCMD_CSC_MAIL_LISTSC())
            attacks += mails->battle_mails.size();
        if (auto* lapsed = packet.GetZQCMD_CSC_GET_LEFT_FRIEND_LISTSC())
            returned = lapsed->choice.selectable;
        if (auto* list = packet.GetZQCMD_CSC_FRIEND_PRESENTLISTSC())
            presents = list->presents.size();
    };
    for (int beats = 0; beats < 70; ++beats)
        ASSERT_EQ(servers.order("live"), "");
    hearAll();
    EXPECT_GE(attacks, 2) << "by a thief, and in the ring";
    EXPECT_EQ(returned, 2) << "of whom one had been there before";
    EXPECT_EQ(presents, 5);
}

TEST_F(StandIn, ARepeatedOrderThatFailsEndsNothing)
{
    ASSERT_EQ(servers.order("every 0.001 push player bogus=1"), ""); // fails, because no player has logged in yet
    ASSERT_TRUE(client.logIn());
    EXPECT_TRUE(client.waitFor([] {
        return std::ranges::any_of(engine::recentLog(), [](auto& line) { return line.ends_with("has no bogus"); });
    }));
    hearAll();
}
