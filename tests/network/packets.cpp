#include "network/DataPacketCache.h"
#include "network/protocol/LoginMessages.h"
#include "tests/wire/bytes.h"

#include <functional>

using namespace CProto;
using wire::Bytes;

namespace {

const std::string key = "0123456789abcdef01";

class Packets : public testing::Test, public PacketListener {
protected:
    Packets()
    {
        packets.SetListener(this);
        packets.SetPublicKey(key);
    }

    // Receives a message from the server. By default, it has no body.
    void receive(uint16_t command, uint16_t sequence = 0, uint16_t frameNumber = kUncounted, const Bytes& body = {})
    {
        stSCHead head;
        head.command = command;
        head.sequence = sequence;
        Bytes frame(kFrameHeadLength + sizeof(uint32_t));
        auto bytes = wire::encoded(head);
        frame.insert(frame.end(), bytes.begin(), bytes.end());
        frame.insert(frame.end(), body.begin(), body.end());
        PutUInt32BE(frame.data() + kFrameHeadLength, uint32_t(frame.size() - kFrameHeadLength + overstated));
        closeFrame(frame, FrameKey::none, "", frameNumber);
        packets.CreateDpFromStream(frame);
    }
    // Sends all queued requests, and returns their commands.
    std::vector<int> sendAll()
    {
        std::vector<int> commands;
        Bytes frame;
        while (packets.NextFrame(frame) && !frame.empty()) {
            decipher(key, std::span(frame).subspan(kFrameHeadLength));
            commands.push_back(GetUInt16BE(frame.data() + kFrameHeadLength + 8));
            packets.FrameSent();
        }
        return commands;
    }
    uint16_t ask(uint16_t command = 110)
    {
        auto request = packets.CreateDP(command, true);
        auto number = request->GetSeqNo();
        packets.SendDP(std::move(request));
        return number;
    }
    std::vector<int> handled()
    {
        m_handled.clear();
        packets.HandleRecvDPs();
        return m_handled;
    }

    void HandleDPs(DataPacket& packet) override
    {
        m_handled.push_back(packet.GetCmd());
        if (auto next = std::exchange(atNext, nullptr))
            next();
        packet.GetServerPacket().head.command = 1; // the sanitizer reports this if next() has destroyed the packet
    }
    void awaitReply() override { ++awaited; }
    void replyCame() override { --awaited; }

    DataPacketCache packets;
    int awaited = 0;
    size_t overstated = 0; // by how many bytes a packet's length field is too large
    std::function<void()> atNext;

private:
    std::vector<int> m_handled;
};

}

TEST_F(Packets, RequestsAreNumberedWhenAReplyIsAwaited)
{
    EXPECT_EQ(packets.CreateDP(110, true)->GetSeqNo(), 1);
    EXPECT_EQ(packets.CreateDP(110, false)->GetSeqNo(), 0);
    for (int i = 2; i <= 65'530; ++i)
        ASSERT_EQ(packets.CreateDP(2000, true)->GetSeqNo(), i);
    EXPECT_EQ(packets.CreateDP(110, true)->GetSeqNo(), 1);
    EXPECT_EQ(awaited, 0) << "nobody waits for what isn't sent";
}

TEST_F(Packets, EachReplyFindsItsRequestOnce)
{
    auto first = ask(), second = ask();
    receive(2000, first); // ignored, because the request wasn't sent yet
    EXPECT_EQ(handled(), std::vector<int>());
    EXPECT_EQ(sendAll(), (std::vector { 110, 110 }));
    receive(2001, second);
    receive(2002, second); // ignored, because the request already has a reply
    receive(2003, 777); // ignored, because there was no such request
    receive(2004); // a push, which needs no request
    EXPECT_EQ(awaited, 2) << "until the answer's turn comes";
    receive(2005, first);
    EXPECT_EQ(handled(), (std::vector { 2001, 2004, 2005 }));
    EXPECT_EQ(awaited, 0);
    EXPECT_FALSE(packets.NeedSendData());
}

// Two fingers can send two requests before the first reply comes.
TEST_F(Packets, AHandlerSeesTheRequestThatItsReplyAnswers)
{
    auto first = ask(), second = ask();
    auto seen = [&] { return packets.lastRequest(110)->head.sequence; };
    sendAll();
    for (auto answered : { first, second }) {
        receive(2000, answered);
        atNext = [&] { EXPECT_EQ(seen(), answered); };
        handled();
        EXPECT_EQ(seen(), second);
    }
    const auto lost = ask();
    packets.dropUnansweredRequests();
    EXPECT_EQ(seen(), lost);
    packets.ClearCache();
    EXPECT_FALSE(packets.lastRequest(110)) << "a login contains a secret";
}

TEST_F(Packets, ARequestIsAwaitedUntilItsAnswerIsHandled)
{
    constexpr int kTold = 2000, kAsked = 110, kRefusal = 2001;
    auto number = ask(kAsked);
    sendAll();
    packets.SendDP(packets.CreateDP(kTold, false));
    receive(kTold);
    receive(kRefusal, number);
    EXPECT_TRUE(packets.isAwaited(kTold) && packets.isAwaited(kAsked));
    handled();
    EXPECT_FALSE(packets.isAwaited(kTold) || packets.isAwaited(kAsked));
}

// While the connection is lost, screens make the same requests again and again. If a request needs no reply, only one
// copy of it may wait for the connection.
TEST_F(Packets, WithoutAConnectionARepeatedRequestWaitsOnce)
{
    auto tell = [this](const char* account) {
        auto request = packets.CreateDP(110, false);
        request->GetClientPacket().GetZQCMD_CSC_LOGINCS()->login_info.account = account;
        packets.SendDP(std::move(request));
    };
    for (auto* account : { "Ling", "Fern", "Ling", "Fern" })
        tell(account);
    EXPECT_EQ(sendAll().size(), 2);
    ask();
    ask();
    EXPECT_EQ(sendAll().size(), 2) << "each awaits its own reply";
    packets.isConnected = [] { return true; };
    tell("Ling");
    tell("Ling");
    EXPECT_EQ(sendAll().size(), 2) << "the player may have done it twice";
}

TEST_F(Packets, AHandlerMayClearEverything)
{
    ask();
    ask();
    sendAll();
    ask();
    for (int command : { 2000, 2001, 2002 })
        receive(uint16_t(command));
    atNext = [this] { packets.ClearCache(); };
    EXPECT_EQ(handled(), std::vector { 2000 });
    EXPECT_EQ(awaited, 0);
    EXPECT_EQ(sendAll(), std::vector<int>());
    receive(2003);
    EXPECT_EQ(handled(), std::vector { 2003 });
}

TEST_F(Packets, ListsAreClearedApart)
{
    ask();
    receive(2000);
    packets.ClearCache(DataPacketCache::kReceived);
    EXPECT_EQ(handled(), std::vector<int>());
    EXPECT_EQ(awaited, 1);
    receive(2001);
    packets.ClearCache(DataPacketCache::kToSend);
    EXPECT_EQ(awaited, 0);
    EXPECT_EQ(handled(), std::vector { 2001 });

    auto answered = ask();
    sendAll();
    receive(2002, answered);
    packets.ClearCache(DataPacketCache::kReceived);
    EXPECT_EQ(awaited, 0) << "for an answer that nobody will handle";
}

TEST_F(Packets, AClearWhileAFrameGoesOutForgetsItsRequest)
{
    Bytes frame;
    ask();
    ASSERT_TRUE(packets.NextFrame(frame));
    packets.ClearCache();
    auto number = ask();
    packets.FrameSent();
    receive(2000, number);
    EXPECT_EQ(handled(), std::vector<int>()) << "the new one waits to be sent";
    EXPECT_EQ(sendAll(), std::vector { 110 });
}

TEST_F(Packets, OnlyWhatFitsAndHasAKeyIsSent)
{
    for (size_t length : { 65'486, 65'487, 70'000 }) { // the first results in a packet of 65,528 bytes, which just fits
        auto request = packets.CreateDP(110, true);
        request->GetClientPacket().GetZQCMD_CSC_LOGINCS()->login_info.client_version = std::string(length, 'x');
        packets.SendDP(std::move(request));
    }
    EXPECT_EQ(sendAll(), std::vector { 110 });
    EXPECT_EQ(awaited, 1);

    ask(112); // not sent, because it needs a key that isn't agreed on yet
    Bytes frame;
    EXPECT_FALSE(packets.NextFrame(frame));
}

TEST_F(Packets, BrokenContentIsDropped)
{
    receive(115, 0, kUncounted, { 0, 7, 0, 9, 'b', 'y' }); // the text is shorter than its length field says
    receive(115, 0, kUncounted, { 0, 7, 0, 2, 'b', 'y' });
    EXPECT_EQ(handled(), std::vector { 115 });
    Bytes frame(kFrameHeadLength + 10); // contains a packet that is shorter than a packet's head
    closeFrame(frame, FrameKey::none, "");
    packets.CreateDpFromStream(frame);
    EXPECT_EQ(handled(), std::vector<int>());
}

TEST_F(Packets, APacketsOwnLengthDoesNotMatter)
{
    overstated = 8;
    receive(115, 0, kUncounted, { 0, 7, 0, 2, 'b', 'y' });
    EXPECT_EQ(handled(), std::vector { 115 });
}

TEST_F(Packets, FramesOfTheServerFollowOneAnother)
{
    const Bytes loggedIn { 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 5, 1 };
    struct Case {
        // The frames' sequence numbers, beginning with the game server's reply to the login.
        std::vector<uint16_t> numbers;
        bool wrong;
    } cases[] = {
        { { 7, 8, 9 }, false },
        { { 65'533, 65'534, 0, 1 }, false },
        { { 7, 0xFFFF, 8 }, false },
        { { 0xFFFF, 3, 9 }, false }, // if the login's reply has no number, the others aren't checked
        { { 7, 9 }, true },
        { { 7, 7 }, true },
        { { 65'534, 1 }, true },
        { { 7, 9, 8 }, true },
    };
    for (auto& [numbers, wrong] : cases) {
        receive(2000, 0, 500);
        receive(2000, 0, 400);
        for (size_t i = 0; i < numbers.size(); ++i)
            receive(i ? 2000 : 111, 0, numbers[i], i ? Bytes() : loggedIn);
        EXPECT_EQ(packets.isSeqWrong(), wrong) << numbers[0] << ' ' << numbers[1];
        EXPECT_EQ(handled().size(), numbers.size() + 2) << "none is dropped for it";
        packets.resetSeq();
        EXPECT_FALSE(packets.isSeqWrong());
    }
}

TEST_F(Packets, AShortKeyChangesNothing)
{
    packets.SetPublicKey("too short");
    packets.SetPublicKey(std::string_view("0123456789\0abcdefgh", 19));
    ask();
    EXPECT_EQ(sendAll(), std::vector { 110 });
}
