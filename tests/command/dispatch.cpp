/*
 * Checks how received commands travel through the client. A test queues messages with hear(), and
 * tick() then handles them: first the handlers set by onReply() or onCommand(), then the
 * registered listeners in the order of their registration. The listeners of a test write into one
 * shared string, so its text shows both who was told and in which order. Handlers outlive a test,
 * so tests that set them put empty ones in their place at the end.
 */
#include "network/commands/Replies.h"
#include "network/commands/Request.h"
#include "network/protocol/SessionMessages.h"
#include "tests/command/server.h"
#include "tests/support/flaws.h"

#include <functional>

namespace {

class DispatchTest : public CommandTest { };

// This body and NewRequest are defined here alone, so no module's Messages.cpp lists them, which
// is the flaw that a test below provokes.
struct NewReply : CProto::Body<1998, NewReply> {
    void fields(auto&) { }
};
struct NewRequest : CProto::Body<1999, NewRequest> {
    void fields(auto&) { }
};

class Listener final : public MDataReceiveHandler {
public:
    explicit Listener(std::string& heard, char name)
        : m_heard(heard)
        , m_name(name)
    {
        DataPacketHandler::Instance()->SetDataReceiveHandler(this);
    }
    int HandelDataReceive(unsigned command) override
    {
        m_heard += m_name + std::to_string(command) + ' ';
        // The exchange moves the function into a local variable and empties atNext, so it runs
        // once. It may even destroy this listener, as `c.reset()` does below, so no member may be
        // touched after the call.
        if (auto next = std::exchange(atNext, nullptr))
            next();
        return 0;
    }
    std::function<void()> atNext;

private:
    std::string& m_heard;
    char m_name;
};

}

TEST_F(DispatchTest, ListenersComeAndGoAtAnyTime)
{
    std::string heard;
    auto told = [&](uint16_t command) {
        heard.clear();
        hear(command);
        tick();
        return heard;
    };
    Listener a(heard, 'a'), b(heard, 'b');
    auto c = std::make_unique<Listener>(heard, 'c');
    // The constructor has already registered a. A second registration must not make it hear a
    // command twice.
    handler->SetDataReceiveHandler(&a);
    EXPECT_EQ(told(910), "a910 b910 c910 ");
    // Changes the list while it is being walked. b is skipped in this round, although it is
    // registered again at once, and from then on it comes after c.
    a.atNext = [&] {
        handler->RemoveDataReceiveHandler(&a);
        handler->RemoveDataReceiveHandler(&b);
        handler->SetDataReceiveHandler(&b);
    };
    EXPECT_EQ(told(910), "a910 c910 ") << "who comes meanwhile waits for the next command";
    EXPECT_EQ(told(910), "c910 b910 ");
    c->atNext = [&] { c.reset(); };
    EXPECT_EQ(told(910), "c910 b910 ");
    EXPECT_EQ(told(910), "b910 ");
    EXPECT_EQ(told(601), "b601 ") << "nobody takes it";
    EXPECT_EQ(told(65000), "b65000 ");
}

TEST_F(DispatchTest, ListenersSeeWhatTheManagersMadeOfIt)
{
    std::string heard, taken;
    onReply([&](const CProto::ZQCMD_S2CH_KICKSC& message) { taken = std::string_view(message.kick_text); });
    onCommand(ZQCMD_CSC_DAILYMISSION_ALL_AWARD_COLLECTED, [&] { taken = "1211"; });
    Listener listener(heard, 'a');
    listener.atNext = [&] { EXPECT_EQ(taken, "bye"); };
    CProto::ZQCMD_S2CH_KICKSC message;
    message.kick_text = "bye";
    hear(message);
    hear(1211);
    tick();
    EXPECT_EQ(heard, "a2 a1211 ");
    EXPECT_EQ(taken, "1211");
    // The handlers refer to the local `taken`, so they must be replaced before it goes out of
    // scope.
    for (auto command : { ZQCMD_S2CH_KICK, ZQCMD_CSC_DAILYMISSION_ALL_AWARD_COLLECTED })
        onCommand(command, [] {});
}

TEST_F(DispatchTest, AnswersBelow2000CloseTheFirstPopup)
{
    ViewRegistry::add(1, TestView::create);
    // 1999 and 2000 are the two sides of the limit.
    for (auto [command, stays] : { std::pair<uint16_t, bool> { 65000, true }, { 2000, true }, { 1999, false } }) {
        popup(1);
        hear(command);
        tick();
        EXPECT_EQ(view(1) != nullptr, stays) << command;
        game->ClosePopup(1);
    }
}

TEST_F(DispatchTest, ABodyThatItsModuleDoesntListIsAFlaw)
{
    expectFlaw("NewReply: its Messages.cpp doesn't list it");
    onReply([](const NewReply&) { FAIL(); });
    hear(NewReply::GetCommandID());
    onReply([](const CProto::ZQCMD_S2CH_KICKSC&) { FAIL(); });
    hear(ZQCMD_S2CH_KICK, { 9 }); // a damaged message isn't reported as a flaw of the client
    tick();
    expectFlaw("NewRequest: its Messages.cpp doesn't list it");
    request<NewRequest>([](auto&) { FAIL(); });
    EXPECT_FALSE(packets->NeedSendData());
    for (auto command : { ServerCommand(NewReply::GetCommandID()), ZQCMD_S2CH_KICK })
        onCommand(command, [] {});
}

// The kick ends the session. Other messages that arrive in the same tick belong to the ended session, so the game must
// drop them.
TEST_F(DispatchTest, AKickIsTheLastThatIsHeard)
{
    std::string heard;
    Listener listener(heard, 'a');
    CProto::ZQCMD_SC_KICKSC kick;
    hear(910);
    hear(kick);
    hear(910);
    tick();
    EXPECT_EQ(heard, "a910 a115 ");
    EXPECT_FALSE(game->isInGame());
    // A second tick shows that the last 910 was dropped and not merely delayed.
    tick();
    EXPECT_EQ(heard, "a910 a115 ");
}
