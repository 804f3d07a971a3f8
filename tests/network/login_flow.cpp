#include "network/protocol/ServerCommand.h"
#include "standin/servers.h"
#include "tests/network/client.h"
#include "tests/paths.h"
#include "tests/support/flaws.h"

#include <arpa/inet.h>
#include <ctime>
#include <gtest/gtest.h>
#include <linux/filter.h>
#include <random>
#include <sys/socket.h>

using namespace std::chrono_literals;

namespace {

class LoginRoad : public testing::Test {
protected:
    // Must be declared before the client, which takes the port and the frame key from it and is
    // destroyed first.
    standin::Servers servers { bundlePath() };
    Client client { servers.port(), servers.frameKey() };

    // An empty answer means success. A failed assertion here leaves order(), but the test that
    // called it goes on.
    void order(const std::string& text) { ASSERT_EQ(servers.order(text), ""); }
};

// Silently drops everything that arrives from this port.
void makeDeaf(uint16_t port)
{
    constexpr int kMostFiles = 1024;
    // A filter of one instruction that returns 0, which tells the kernel to keep 0 bytes of a
    // packet, so the socket never sees it.
    sock_filter drop { BPF_RET, 0, 0, 0 };
    const sock_fprog filter { 1, &drop };
    for (int file = 0; file < kMostFiles; ++file) {
        // Cleared for each descriptor, because getpeername() fails for files that aren't connected
        // sockets. The port then stays 0 and doesn't match.
        sockaddr_in other {};
        socklen_t size = sizeof other;
        getpeername(file, reinterpret_cast<sockaddr*>(&other), &size);
        // This finds the client's end of a connection, whose peer has the server's port. The port
        // is stored in network byte order.
        if (other.sin_port == htons(port))
            setsockopt(file, SOL_SOCKET, SO_ATTACH_FILTER, &filter, sizeof filter);
    }
}

}

TEST_F(LoginRoad, EachLoginSucceedsOrReportsOneLostConnection)
{
    std::mt19937 random(7);
    order("flood");
    int cuts = 0;
    // Counts successful logins, so the loop goes on until 200 have succeeded, however many were
    // cut.
    for (int logins = 0; logins < 200;) {
        // About half of the rounds order a cut after 0 to 2,999, so it can strike during the
        // login, during the requests or not at all.
        if (random() % 2)
            order("cutafter " + std::to_string(random() % 3000));
        if (!client.logIn()) {
            ASSERT_EQ(client.lost, 1);
            ++cuts;
            continue;
        }
        ++logins;
        // Each request gets one reply, or the connection is lost.
        int answers = client.count(201);
        for (int i = 0; i < 3; ++i)
            client.ask(201);
        ASSERT_TRUE(client.waitFor([&] { return client.awaited == 0 || client.lost; }));
        // The result is ignored, because the checks below tell a missing reply from a lost
        // connection.
        client.waitFor([&] { return client.count(201) == answers + 3 || client.lost; });
        EXPECT_LE(client.count(201), answers + 3);
        EXPECT_TRUE(client.lost || client.count(201) == answers + 3);
        EXPECT_LE(client.lost, 1);
        EXPECT_FALSE(client.packets.isSeqWrong());
        // logIn() clears the counts first, so these are the packets of one login. A repeated step
        // would raise the sum above 5.
        EXPECT_EQ(client.count(110) + client.count(113) + client.count(112) + client.count(111) + client.count(106), 5);
        client.forget();
        ASSERT_EQ(client.awaited, 0);
    }
    // Makes sure that the cuts did strike during logins, as the test would otherwise show little.
    EXPECT_GT(cuts, 20);
}

// Each case is a fault of the server or the network, followed by two requests.
TEST_F(LoginRoad, Misbehaviours)
{
    struct Case {
        const char* order;
        // How many of the two requests are answered. "ignore" swallows one of them, so 1 is left.
        int answers;
        int lost; // how often the client reports a lost connection
        // Without a value, both outcomes are accepted.
        std::optional<bool> wrongSequence;
    } cases[] = {
        { "calm", 2, 0, false },
        { "trickle", 2, 0, false },
        { "flood", 2, 0, false },
        { "ignore USERINFO_SYN", 1, 0, false },
        { "cut USERINFO_SYN", 0, 1, false },
        { "cutafter 0", 0, 1, false },
        { "cutafter 11", 0, 1, false },
        { "stall", 0, 0, false },
        { "misframe USERINFO_SYN 0", 0, 1, false },
        { "misframe USERINFO_SYN 7", 0, 1, false },
        { "misframe USERINFO_SYN 196617", 0, 1, false },
        { "misframe USERINFO_SYN 4294967295", 0, 1, false },
        { "damage USERINFO_SYN", 1, 0, true }, // a frame that can't be read leaves a gap in the sequence numbers
        { "miskey USERINFO_SYN", 1, 0, {} }, // with a wrong key, the command becomes a random number
        { "repeat USERINFO_SYN", 2, 0, true },
        { "skip USERINFO_SYN", 2, 0, true },
        { "reorder USERINFO_SYN", 2, 0, true },
    };
    for (auto& c : cases) {
        // Ends the fault of the previous case, so that the login itself runs undisturbed.
        order("calm");
        ASSERT_TRUE(client.logIn()) << c.order;
        int before = client.count(201);
        order(c.order);
        client.ask(201);
        client.ask(201);
        auto answers = [&] { return client.count(201) - before; };
        EXPECT_TRUE(client.waitFor([&] { return answers() == c.answers && client.lost == c.lost; })) << c.order;
        // The counts may be right too early. Letting the queue empty and then handling what has
        // arrived reveals a surplus reply or a second loss.
        client.waitFor([&] { return !client.packets.NeedSendData() || client.lost; });
        client.hearOut();
        EXPECT_EQ(answers(), c.answers) << c.order;
        EXPECT_EQ(client.lost, c.lost) << c.order;
        bool wrong = client.packets.isSeqWrong();
        // Without an expected value, `wrong` is compared with itself, which holds.
        EXPECT_EQ(wrong, c.wrongSequence.value_or(wrong)) << c.order;
    }
}

TEST_F(LoginRoad, TheServerKnowsWhoComesBack)
{
    ASSERT_TRUE(client.logIn());
    order("cut DAILYMISSION_QUERY");
    client.ask(1209);
    ASSERT_TRUE(client.waitFor([&] { return client.lost == 1; }));
    EXPECT_TRUE(client.socket.isOk()) << "until somebody ends it";
    // Unlike logIn(), connect() doesn't call forget() or send a login request. The server must
    // recognise the player, and the counters go on from the first connection, so `lost` is still 1
    // at the end.
    ASSERT_EQ(client.connect(), SocketThread::kConnected);
    client.ask(1209);
    EXPECT_TRUE(client.waitFor([&] { return client.count(1209) == 1; }));
    EXPECT_EQ(client.count(158), 1) << "and tells him anew what he may have missed";
    int before = client.count(201);
    order("push player gold=5");
    EXPECT_TRUE(client.waitFor([&] { return client.count(201) == before + 1; }));
    EXPECT_EQ(client.lost, 1);
}

TEST_F(LoginRoad, WhatWasNotSentGoesOutOnTheNextConnection)
{
    expectFlaw("no rule for the request 2000");
    ASSERT_TRUE(client.logIn());
    order("cut DAILYMISSION_QUERY");
    client.ask(1209);
    ASSERT_TRUE(client.waitFor([&] { return client.lost == 1; }));
    // Asked while the connection is lost, so this request stays in the queue until connect()
    // succeeds.
    client.ask(1209);
    ASSERT_EQ(client.connect(), SocketThread::kConnected);
    client.ask(2000); // the reply to this request comes last, so the others have arrived by then
    // Three requests were made since the login: one that was cut off, one that was queued, and
    // 2000. Two get a reply, so one is still awaited.
    ASSERT_TRUE(client.waitFor([&] { return client.awaited == 1; })) << "only the one that went out is in vain";
    client.hearOut();
    EXPECT_EQ(client.count(1209), 1);
}

TEST_F(LoginRoad, AStalledNetworkHoldsNobodyUp)
{
    // At 60,000 characters each, the requests come to about 12 million bytes.
    constexpr int kRequests = 200; // more than the system's buffers can hold
    auto choke = [&] {
        order("stall");
        for (int i = 0; i < kRequests; ++i) {
            auto request = client.packets.CreateDP(110, true);
            request->GetClientPacket().GetZQCMD_CSC_LOGINCS()->login_info.client_version = std::string(60'000, 'x');
            client.packets.SendDP(std::move(request));
        }
    };
    // With a patience of an hour, the stalled connection isn't given up by itself, so stop() has
    // to end it while data is still stuck.
    client.socket.sendPatience = 1h;
    ASSERT_TRUE(client.logIn());
    choke();
    client.socket.stop();
    // stop() ends the connection but keeps the requests. Their count drops to 0 when forget()
    // clears the cache.
    EXPECT_EQ(client.awaited, kRequests);
    client.forget();
    EXPECT_EQ(client.awaited, 0);

    // Now the patience runs out, and the stall must be reported as one loss, with the unsent
    // requests still in the queue.
    client.socket.sendPatience = 50ms;
    ASSERT_EQ(client.connect(), SocketThread::kConnected);
    choke();
    EXPECT_TRUE(client.waitFor([&] { return client.lost == 1; }));
    EXPECT_TRUE(client.packets.NeedSendData());
}

// If the phone is in a tunnel, or a router has dropped the connection overnight, nothing reports that. The client must
// notice it when it sends a request.
TEST_F(LoginRoad, WhatNeverArrivesEndsTheConnection)
{
    client.socket.deliveryPatience = 50ms;
    ASSERT_TRUE(client.logIn());
    // Done after the login, because the filter is attached to sockets that are already connected.
    // From here on the client doesn't even get acknowledgements for what it sends.
    makeDeaf(servers.port());
    // Like the chat, this request doesn't wait for a reply.
    client.packets.SendDP(client.packets.CreateDP(911, false));
    EXPECT_TRUE(client.waitFor([&] { return client.lost == 1; }));
}

TEST_F(LoginRoad, ClosingTheConnectionReportsNoLoss)
{
    ASSERT_TRUE(client.logIn());
    client.packets.CreateLocalDP(kConnectionLost, "lost"); // queued for the next tick, but dropped by stop()
    client.socket.stop();
    client.socket.stop();
    client.packets.HandleRecvDPs();
    EXPECT_EQ(client.lost, 0);

    // After a kick, the server and the client close the connection at the same time. The client must drop everything
    // that has arrived before.
    order("flood");
    // The cut moves from 0 to 4,900 and the pause below from 0 to 2,450 microseconds, so the two
    // sides close at many different moments.
    for (int i = 0; i < 50; ++i) {
        order("cutafter " + std::to_string(100 * i));
        ASSERT_EQ(client.connect(), SocketThread::kConnected);
        std::this_thread::sleep_for(50us * i);
        // The order matters: first the connection is silenced, then the cache is cleared. The
        // pause afterwards gives a packet that still slips in the time to show up.
        client.socket.SetSocketUnEffect();
        client.packets.ClearCache();
        client.received.clear();
        std::this_thread::sleep_for(1ms);
        client.packets.HandleRecvDPs();
        ASSERT_TRUE(client.received.empty()) << i;
        EXPECT_TRUE(client.socket.isOk());
    }
}

TEST_F(LoginRoad, NamesLeadToTheFallbackOnlyWhileItServes)
{
    // Three loopback addresses: the servers answer on the first, the second accepts connections
    // without a word, and nothing listens on the third.
    const std::string talks = "127.0.0.1", mute = "127.0.0.2", nobody = "127.0.0.9";
    ODSocket door;
    door.Create();
    sockaddr_in address { AF_INET, htons(servers.port()), { inet_addr(mute.c_str()) }, {} };
    ASSERT_EQ(bind(door.descriptor(), reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    // Nobody calls accept(), but the kernel completes connections for a listening socket by
    // itself. Connecting to this address thus succeeds, and no reply follows.
    ASSERT_EQ(listen(door.descriptor(), 8), 0);

    // Returns the address that was reached in the end, or an empty string if there was no
    // connection.
    auto connectTo = [this](const std::string& name, const std::string& fallback) {
        SocketThread::fallbackAddress = fallback;
        client.socket.setServerAddress(name, servers.port(), 0);
        return client.connect() == SocketThread::kConnected ? client.socket.GetIP() : "";
    };
    // Gets a reply over the current connection, which makes its address one that has served. The
    // checks before and after differ by this.
    auto hearSomething = [this] {
        client.ask(110);
        EXPECT_TRUE(client.waitFor([this] { return client.count(110) > 0; }));
        client.forget();
    };
    // A fallback that can't be reached and one that isn't set must behave alike.
    for (auto& absent : { nobody, std::string() }) {
        EXPECT_EQ(connectTo(nobody, absent), "");
        EXPECT_EQ(connectTo("localhost", absent), talks) << "it was the phone that had no network";
    }
    EXPECT_EQ(connectTo(nobody, mute), mute);
    EXPECT_EQ(connectTo("localhost", mute), talks) << "the fallback has never said a word";

    EXPECT_EQ(connectTo(nobody, talks), talks);
    hearSomething();
    // The address in the name would accept the connection too, but the fallback was the last to
    // give a reply, so it goes first.
    EXPECT_EQ(connectTo(mute, talks), talks) << "a name leads to where the last one was served";
    hearSomething();
    EXPECT_EQ(connectTo(mute, nobody), mute) << "that's gone";
    // This setting is static and outlives the test, so the next tests need it back at the address
    // of the servers.
    SocketThread::fallbackAddress = talks;
}

TEST_F(LoginRoad, TheFallbackIsTriedWhenAServerIsSilent)
{
    client.socket.setServerIPAddress("127.0.0.7", servers.port(), 0); // no server has this address
    EXPECT_EQ(client.connect(), SocketThread::kConnected);
    EXPECT_EQ(client.socket.GetIP(), "127.0.0.1");
    SocketThread::fallbackAddress = "127.0.0.9";
    // The fallback is tried with the same port as the server, so with port 1 and an unused address
    // both attempts fail.
    client.socket.setServerIPAddress("127.0.0.7", 1, 0);
    EXPECT_EQ(client.connect(), SocketThread::kNoConnection);
    SocketThread::fallbackAddress = "127.0.0.1";
    for (auto* text : { "", "no address", "127.0.0.1.and.more" }) {
        client.socket.setServerIPAddress(text, 1, 0);
        EXPECT_EQ(client.connect(), SocketThread::kNoConnection) << text;
        EXPECT_FALSE(client.socket.isOk());
    }
}

TEST_F(LoginRoad, AnIdleConnectionTakesNoTime)
{
    ASSERT_TRUE(client.logIn());
    // clock() measures the processor time of the whole process, including its threads. A spinning
    // thread would use up to 0.3 seconds during the sleep, far above the limit of 0.05.
    auto used = std::clock();
    std::this_thread::sleep_for(300ms);
    EXPECT_LT(double(std::clock() - used) / CLOCKS_PER_SEC, 0.05) << "a thread that spins takes most of it";
}

TEST_F(LoginRoad, AServerThatNeverStopsTalkingHasToWait)
{
    constexpr int kPushes = 2000, kMostAtOnce = 1000;
    ASSERT_TRUE(client.logIn());
    int before = client.count(201);
    for (int i = 0; i < kPushes; ++i)
        order("push player gold=" + std::to_string(i));
    // waitFor() won't do here, because it handles packets and would keep the queue from filling
    // up.
    while (!client.packets.isFull())
        std::this_thread::yield();
    std::this_thread::sleep_for(20ms); // a client that didn't pause would receive everything in this time
    client.packets.HandleRecvDPs();
    // One call handles what is queued. Fewer than 1,000 of the 2,000 pushes means that the client
    // had stopped reading.
    EXPECT_LT(client.count(201) - before, kMostAtOnce);
    // Once the queue is emptied, reading must resume and deliver the remaining pushes, without a
    // loss or a duplicate.
    EXPECT_TRUE(client.waitFor([&] { return client.count(201) - before == kPushes; }));
    EXPECT_EQ(client.lost, 0);
}
