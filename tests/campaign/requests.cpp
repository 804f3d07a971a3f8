/*
 * Calls the request functions one by one and compares the command, the body bytes and the sequence
 * number of what was sent. Numbers of several bytes go out with the high byte first.
 */
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/adventures/AdventureRequests.h"
#include "network/protocol/ActivityRecords.h"
#include "tests/campaign/campaign.h"

using namespace CProto;

using AdventureRequestsTest = ServedTest;

// Tests the functions that don't simply send their arguments in order.
TEST_F(AdventureRequestsTest, SendWhatTheirKindNeeds)
{
    // A sequence other than 0 marks a request that awaits its reply.
    auto expectSent = [this](int command, const std::vector<unsigned char>& body, bool awaited = true) {
        auto [head, bytes] = sentBytes();
        EXPECT_EQ(head.command, command);
        EXPECT_EQ(bytes, body) << command;
        EXPECT_EQ(head.sequence != 0, awaited) << command;
    };
    namespace factory = DataPacketFactory;
    factory::SendVMK_EVENT_NEXT(4);
    expectSent(1103, { 4, 0 });
    // The second argument leads, then a 1 says that the first follows in four bytes.
    factory::SendVMK_PVP(2, 4);
    expectSent(1103, { 4, 1, 0, 0, 0, 2 });
    factory::SendQIYU_EVENT_REQUEST(1, 5);
    expectSent(1103, { 5, 1, 0, 0, 0, 1 });
    factory::SendZQCMD_LEVEL_STARTCS(true, 3);
    expectSent(1101, { 0, 1 });
    factory::SendZQCMD_LEVEL_STARTCS(false, 3);
    expectSent(1101, { 0, 0, 3 });
    // An npc is sent as the 7 in two bytes, a player as the 8 in eight.
    factory::SendFragRobbery(9, eVictimType::npc, 7, 8);
    expectSent(210, { 0, 9, 0, 1, 0, 7 });
    factory::SendFragRobberyBat(9, eVictimType::player, 7, 8);
    expectSent(215, { 0, 9, 0, 2, 0, 0, 0, 0, 0, 0, 0, 8 });
    // The count 2 takes one byte, and each number four.
    factory::SendZQCMD_EXCHANGE(6, std::array { 1, -1 });
    expectSent(1226, { 0, 6, 2, 0, 0, 0, 1, 255, 255, 255, 255 });
    for (bool awaited : { false, true }) {
        factory::SendZQCMD_CSC_BOSS_LIST(3, awaited);
        expectSent(1243, { 0, 0, 0, 3 }, awaited);
    }
}
