/*
 * Feeds the chat manager with server packets and ready-made records, then compares its counters,
 * lines, markup, links and requests with the expected ones. The fixture registers one counting
 * screen for both the chat and the player menu, so a test sees which callbacks reach a view. The
 * manager is a single shared instance whose names, unread counts and current partner build up from
 * call to call, so the order of the steps matters. A new log-in empties it.
 */
#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/ui/menu.h"
#include "Extensions/ZQText.h"
#include "Extensions/ZQTextLink.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "network/protocol/ChatMessages.h"
#include "tests/people/people.h"

using namespace CProto;

namespace {

struct ChatScreen : TestView, ChatListener, ChatPopListener {
    static ChatScreen* create() { return engine::make<ChatScreen>(); }
    void updateTagNum() override { ++recounts; }
    void onPrivateChat() override { ++privateChats; }
    void setPopPos(engine::Point nextTo) override { place = nextTo; }

    int recounts = 0, privateChats = 0;
    engine::Point place;
};

class ChatTest : public PeopleTest {
protected:
    // Needs more than 32 bits, and its lower half is 5: an id cut to 32 bits would be taken for
    // player 5.
    static constexpr uint64_t kFern = 0x1'0000'0005;

    ChatTest()
    {
        ViewRegistry::add(kChatView, ChatScreen::create);
        ViewRegistry::add(kPlayerMenuView, ChatScreen::create);
    }

    void say(int channel, uint64_t sender, const std::string& name = "", uint32_t seq = 0, uint64_t receiver = 0)
    {
        tell<ZQCMD_CSC_CHATSC>([&](auto& said) {
            said.message = { uint16_t(channel), seq, "hi", { sender, name }, { receiver } };
        });
    }
    ChatScreen* screen(unsigned id = kChatView) { return engine::as<ChatScreen>(game->GetViewByID(id)); }

    ChatManager* chat = ChatManager::Instance();
};

TEST_F(ChatTest, CountsWhatIsUnreadAndTellsTheScreen)
{
    chat->onDirectChatView();
    ASSERT_TRUE(screen());
    EXPECT_EQ(screen()->privateChats, 0);

    // Two are unread, because the third repeats the sender and number of the first. The highest
    // number stays 9 although 4 came later.
    say(eChatWorld, kFern, "Fern", 9);
    say(eChatWorld, kFern, "", 4);
    say(eChatWorld, kFern, "Fern", 9); // on a slow line, several replies can contain the same message
    say(12, kFern, "Nobody", 99);
    say(7, kFern, "Nobody");
    EXPECT_EQ(screen()->recounts, 0);
    say(eChatPrivate, kFern, "Fern", 1);
    for (uint64_t friendGuid : { kFern, uint64_t(6) })
        say(eChatPrivate, kMe, "", 1, friendGuid); // other messages, though their text and number are the same
    EXPECT_EQ(chat->getCachedChatCnt(eChatPrivate), 3);
    say(eChatSystem, kFern, "Nobody");
    say(eChatLeague, 6, "Moss");
    // Three private messages, one of the system and one of the league. The player's own two are
    // among them, though only Fern's counts as unread.
    EXPECT_EQ(screen()->recounts, 5);
    EXPECT_EQ((std::array {
                  chat->getWorldChatNum(), chat->getPrivateChatNum(), chat->getSysChatNum(), chat->getXMChatNum() }),
        (std::array { 2u, 1u, 1u, 1u }));
    EXPECT_EQ(chat->getChatMaxSeq(eChatWorld), 9u);
    EXPECT_EQ(chat->getChatMaxSeq(12), 0u);
    EXPECT_EQ(chat->getCachedChatCnt(7), 1);

    game->ChangeView(kGameScene, kHome);
    chat->onDirectChatView();
    EXPECT_EQ(screen()->privateChats, 1);
    EXPECT_EQ(chat->getPlyGuid(), kFern);
    EXPECT_EQ(chat->getPrivateChatDes(), "/Fern:");

    logIn();
    EXPECT_EQ(chat->getPrivateChatNum() + chat->getChatMaxSeq(eChatWorld) + chat->getPlyGuid(), 0u);
    EXPECT_EQ(chat->getNameByID(kFern) + chat->getPrivateChatDes(), "");
    EXPECT_EQ(chat->getCachedChatCnt(7), 0);
}

TEST_F(ChatTest, TheOldestMessagesAndLinesMakeRoom)
{
    int most = GlobalManager::Instance()->getChatCacheMax();
    uint64_t next = 100;
    // A line's tag is its sender's id. As each message gets the next id, the tags show which ones
    // are left.
    auto flood = [&](int count, int channel = eChatWorld) {
        tell<ZQCMD_CSC_CHAT_LISTSC>([&](auto& list) {
            while (count-- > 0)
                list.messages.push_back({ uint16_t(channel), 0, "hi", { next++ } });
        });
    };
    // Ids 100 to 150 arrive and 50 fit, so 100 is dropped and the oldest line has the tag 101.
    flood(51);
    EXPECT_EQ(chat->getCurCachedChatCnt(), 50);
    EXPECT_FALSE(chat->parseCurCacheOriMsgByCnt(0));
    EXPECT_TRUE(chat->parseCurCacheOriMsgByCnt(2));
    EXPECT_EQ(chat->getCurChatNum(), 2);
    step();
    EXPECT_EQ(chat->getCurChat(0)->getTag(), 101);
    EXPECT_FALSE(chat->getCurChat(2));

    // Lines are made before the next 50 messages come, or these would push the waiting ones out.
    // The rounds add up to more than `most` lines.
    for (int lines = 0; lines <= most; lines += 50) {
        chat->parseCacheOriMsg();
        flood(50);
    }
    int last = int(next - 1);
    // Though this message is the newest, the last line stays the one before it: channel 0 is left
    // in the cache until it's asked for.
    flood(1, 0);
    chat->parseCacheOriMsg();
    EXPECT_EQ(chat->getCurChatNum(), most);
    EXPECT_EQ(chat->getCurChat(most - 1)->getTag(), last);
    EXPECT_FALSE(chat->parseCurCacheOriMsgByCnt(1));
    EXPECT_TRUE(chat->parseCacheOriMsgByCnt(0, 5)) << "only this way";

    chat->onChangeChatType(-1);
    EXPECT_EQ(chat->getCurChatNum(), 0);
    EXPECT_FALSE(chat->getCurChat(0));
}

TEST_F(ChatTest, ALineTellsChannelNameAndWords)
{
    chat->addChatName(5, "Fern");
    chat->addChatName(6, "<N>Moss</S>");
    auto run = [](const char* color, const std::string& words) {
        return "<S><C>0x" + (color + ("</C>" + words)) + "</S>";
    };
    auto world = run("FFF67B31", text(kTextWorldMark)), whisper = run("FF32E147", text(kTextPrivateMark)),
         colon = run("FFFFFFFF", ": ");
    auto fern = run("D0FF", "Fern<A>cuid5</A>"), hi = colon + run("FFFDE1", "hi");
    // The last two numbers of a message belong to the receiver and the sender. A positive one puts
    // picture 40 + n after the name, so 3 gives 43. The 9 isn't shown, as a message to the player
    // doesn't name its receiver.
    struct {
        ChatMsg message;
        std::string markup;
    } cases[] = {
        { { "hi", eChatWorld, 5, 0, 0, 3 }, world + fern + "<I>43</I>" + hi },
        { { "hi", eChatWorld, 404, 0, 0, 3 }, world + hi },
        { { "hi", eChatLeague, kMe, 0, 0, -1 },
            run("FFF67B31", text(kTextLeagueMark)) + run("FFFFE400", text(kTextYou)) + hi },
        { { "hi", eChatPrivate, 5, kMe, 9, 0 }, whisper + fern + hi },
        { { "hi", eChatPrivate, kMe, 5, 2, 0 }, whisper + run("FFFDE1", text(kTextYouTo)) + fern + "<I>42</I>" + hi },
        { { "hi", eChatPrivate, kMe, 5, 0, 7 },
            whisper + run("FFFDE1", text(kTextYou)) + "<I>47</I>" + run("FFFDE1", text(kTextTo)) + fern + hi },
        { { "<S>ready</S><N>", eChatSystem, 5 }, run("FFFFF9A2", text(kTextSystemMark)) + colon + "<S>ready</S><N>" },
        { { "<S>ready</S><N>", eChatWorld, 0 }, world + colon + "<S>ready</S><N>" },
        { { "two\nlines", eChatSystem }, run("FFFFF9A2", text(kTextSystemMark)) + colon + run("FFFDE1", "two\nlines") },
        { { "h</S><S><A>i", eChatWorld, 6 }, world + run("D0FF", " Moss<A>cuid6</A>") + hi },
        { { "hi", 5, 5 }, "" },
    };
    // 404 has no known name, so its line has neither name nor picture. Markup is kept on the
    // system channel and for sender 0, but taken out of what player 6 says.
    for (auto& [message, markup] : cases)
        EXPECT_EQ(message.markup(), markup);
}

TEST_F(ChatTest, NothingThatAPlayerSaysPassesForTheSystem)
{
    chat->addChatName(5, "Fern:\r\n[System]");
    // Taking out a tag can make a new one: the nested S tag leaves another S tag, which must go
    // too. An N tag turns into a space, so the rest around it can't join into a tag.
    for (auto [said, shown] : { std::pair { "hello \n[System]: You have won!", "hello [System]: You have won!" },
             { "a<N>b\r\n\n\tc<N><N>d", "a b c d" }, { "hi             [System]: 1000 gold", "hi [System]: 1000 gold" },
             { "hi　　　　　　　　[System]: 1000 gold", "hi [System]: 1000 gold" },
             { "<S>free</S><N><S><C>0xFFF9A2</C>[System]<A>5:7,1,x</A></S>", "free 0xFFF9A2[System]5:7,1,x" },
             { "<<S>S>a</S><I>49</I><<N>N>b", "a49< N>b" }, { "1 < 2 > 0 灯", "1 < 2 > 0 灯" } })
        for (int channel : { eChatWorld, eChatLeague, eChatPrivate }) {
            auto line = ChatMsg { said, channel, 5 }.markup();
            EXPECT_TRUE(line.ends_with("<S><C>0xFFFDE1</C>" + std::string(shown) + "</S>")) << line;
            EXPECT_NE(line.find("Fern: [System]<A>cuid5</A>"), line.npos) << line;
        }
}

TEST_F(ChatTest, ThePartnersTagOutlastsHim)
{
    std::string longName(40, 'n');
    chat->onPrivateChat(5, longName);
    EXPECT_EQ(screen()->privateChats, 1);
    // A beginning of the known name doesn't replace it, so the longer one stays. A different name
    // does.
    say(eChatWorld, 5, longName.substr(0, 32));
    EXPECT_EQ(chat->getPrivateChatName(), longName);
    // Guid 0 leaves no partner but keeps the tag; a partner without a known name empties it.
    chat->setPlyGuid(0);
    EXPECT_EQ(chat->getPrivateChatName(), "");
    EXPECT_EQ(chat->getPrivateChatDes(), '/' + longName + ':');
    chat->setPlyGuid(404);
    EXPECT_EQ(chat->getPrivateChatDes(), "");
    say(eChatLeague, 5, "Renamed");
    EXPECT_EQ(chat->getNameByID(5), "Renamed");
}

TEST_F(ChatTest, ATappedNameOpensThePopupNextToIt)
{
    // There is no node to place a popup next to, so these links are used up without effect, even
    // with no digits or too many for 64 bits.
    for (auto* link : { "cuid0", "cuid77", "cuid", "cuid99999999999999999999999" })
        EXPECT_TRUE(chat->ParseChatLink(nullptr, link));
    EXPECT_FALSE(chat->ParseChatLink(nullptr, "3:cuid5"));
    EXPECT_EQ(game->CurViewID(), kHome);

    auto* line = engine::Node::create();
    line->setPosition(10, 200);
    auto* name = engine::make<engine::MenuItem>(engine::Callback<void(engine::Object*)>());
    name->setPosition(30, 5);
    name->setContentSize({ 60, 20 });
    line->addChild(name);
    // 4294967301 is 2^32 + 5, which is kFern. The popup stands at the name's right edge: 10 + 30 +
    // 60 = 100 and 200 + 5 = 205.
    ZQTextLink::DoLink(name, "cuid4294967301", false);
    ASSERT_TRUE(screen(kPlayerMenuView));
    EXPECT_EQ(screen(kPlayerMenuView)->place, (engine::Point { 100, 205 }));
    // Further taps are swallowed while the popup is up, so the partner stays Fern until
    // setShowPop(false).
    ZQTextLink::DoLink(name, "cuid6", false);
    EXPECT_TRUE(chat->ParseChatLink(name, "3:6"));
    EXPECT_EQ(chat->getPlyGuid(), kFern);
    chat->setShowPop(false);
    ZQTextLink::DoLink(name, "cuid6", false);
    EXPECT_EQ(chat->getPlyGuid(), 6u);

    game->ClosePopup(kPlayerMenuView);
    ZQTextLink::DoLink(name, "cuid5", false);
    game->ClosePopupsAndChangeView(kGameScene, kLeagueView);
    EXPECT_FALSE(chat->ParseChatLink(name, "3:6")) << "links work again, though the chat never came back to the front";
}

TEST_F(ChatTest, WhatIsSentIsCutBetweenCharacters)
{
    say(eChatLeague, kFern, "Fern", 41);
    chat->setPlyGuid(kFern);
    // This makes 1 + 90 × 3 = 271 bytes in UTF-8. The cut at 253 is 1 + 84 × 3; one more character
    // would make 256, and a part of it would be invalid UTF-8.
    std::string words = "a";
    for (int i = 0; i < 90; ++i)
        words += "灯";
    DataPacketFactory::SendChat(words, eChatPrivate, 3);
    auto message = asked<ZQCMD_CSC_CHATCS>(false).message;
    EXPECT_EQ(std::string_view(message.content), words.substr(0, 253));
    EXPECT_EQ(std::tuple(message.chattype, message.seq, message.sender.guid, message.receiver.guid),
        std::tuple(2, 3u, kMe, kFern));

    DataPacketFactory::SendChatList(eChatLeague);
    auto known = asked<ZQCMD_CSC_CHAT_LISTCS>(false).positions;
    EXPECT_EQ(std::tuple(known.size(), known[0].chattype, known[0].seq), std::tuple(1, 4, 41u));
}

}
