// Tests of the screens for friends, chat and mail. They look for faults that the walks in tests/walks/ wouldn't notice.

#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "engine/ui/edit_box.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/chat/ChatPop.h"
#include "GameUI/chat/EditChat.h"
#include "GameUI/Friend/FriendCell.h"
#include "GameUI/mail/MailAttachItem.h"
#include "GameUI/mail/MailItem.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "network/protocol/ChatMessages.h"
#include "tests/support/play.h"

#include <ctime>
#include <malloc.h>

using namespace engine;

// A weak symbol is null unless something in the program defines it, as the runtime of a sanitizer
// does. Its address must therefore be tested before each call.
extern "C" [[gnu::weak]] size_t __sanitizer_get_current_allocated_bytes();

namespace {

class PeopleScreensTest : public PlayTest {
protected:
    using PlayTest::PlayTest;

    // Visits a node before its children. A hidden node ends the walk for its whole subtree, so a
    // visible label inside a hidden panel isn't visited.
    static void eachShown(Node& node, const std::function<void(Node&)>& visit)
    {
        if (!node.isVisible())
            return;
        visit(node);
        for (auto& child : node.getChildren())
            eachShown(*child, visit);
    }

    // Joins the texts in the order of the tree with nothing between them, so the labels "a" and
    // "b" give "ab". Expected texts have to be written the same way.
    static std::string allTextIn(Node& node)
    {
        std::string all;
        eachShown(node, [&](Node& part) {
            if (auto* label = as<Label>(&part))
                all += label->getString();
        });
        return all;
    }

    // Checks that each text fits into its row. Returns the number of visible rows.
    static int expectTextsWithinRows(const char* list)
    {
        constexpr float kLeading = 8; // a label may stick out of its row by this much, because its edges are empty
        auto& table = *as<ZQTableView>(shown(list));
        // Here `i` counts the cells in use, and null ends the loop. The row's number in the data
        // is row->getIndex(), which differs from `i` once the list is scrolled, so the size has to
        // be requested with that number.
        for (int i = 0; auto* row = table.getUsedCellByIdx(i); ++i) {
            const auto room = table.getDataSource()->tableCellSizeForIndex(&table, row->getIndex());
            eachShown(*row, [&](Node& part) {
                auto* label = as<Label>(&part);
                if (!label || label->getString().empty())
                    return;
                const auto size = label->getContentSize();
                // Two opposite corners go through world space into the row's space, so that any
                // scaling or shifting between the label and the row is included. In a row 100
                // high, a label from -8 to 108 passes and one up to 109 fails.
                const auto from = row->toNodeSpace(label->toWorldSpace({}));
                const auto to = row->toNodeSpace(label->toWorldSpace({ size.width, size.height }));
                EXPECT_TRUE(
                    from.x >= -1 && to.x <= room.width + 1 && from.y >= -kLeading && to.y <= room.height + kLeading)
                    << list << ": " << label->getString().substr(0, 60);
            });
        }
        return table.getUsedCellNum();
    }

    // Pastes a text into the box and sends it. The screen isn't notified of pasted texts.
    testing::AssertionResult sendPasted(const std::string& text)
    {
        as<EditBox>(shown("input"))->setText(text);
        return play("tap enter; server; wait 1");
    }
    // Needs at least one built line, since an empty chat would be asked for index -1.
    static std::string newestLine()
    {
        auto* chat = ChatManager::Instance();
        return allTextIn(*chat->getCurChat(chat->getCurChatNum() - 1));
    }
};

// Takes the month from 1 and the full year, and converts them to what `tm` expects: January 2026
// becomes month 0 of year 126. The -1 for daylight saving lets mktime decide, so the hour is right
// in any time zone of the machine.
int64_t localTime(int year, int month, int day, int hour = 12, int minute = 0)
{
    tm local {
        .tm_min = minute, .tm_hour = hour, .tm_mday = day, .tm_mon = month - 1, .tm_year = year - 1900, .tm_isdst = -1
    };
    return mktime(&local);
}

}

TEST_F(PeopleScreensTest, TimesReadAsDaysAndAges)
{
    // Noon, so that counting days differs from counting hours. 23:59 on the evening before is only
    // about 12 hours ago but no longer today, and a mail sent at 23:00 is already 1 day old. 2
    // December is 30 days back and still shown in days, while 1 December, at 31, becomes a month.
    // A time in the future counts as today.
    const auto now = localTime(2026, 1, 1);
    EXPECT_EQ(FriendCell::getDayTime(localTime(2026, 1, 1, 9, 5), now), "Today 9:05");
    EXPECT_EQ(FriendCell::getDayTime(localTime(2025, 12, 31, 23, 59), now), "Earlier 23:59");
    for (auto [sent, age] : { std::pair { localTime(2026, 1, 2), "(Today)" }, { localTime(2025, 12, 31, 23), "(1 d)" },
             { localTime(2025, 12, 2), "(30 d)" }, { localTime(2025, 12, 1), "(1 mo)" } })
        EXPECT_EQ(MailItem::ageText(sent, now), age);
}

TEST_F(PeopleScreensTest, HostileTextsStayWithinTheirRows)
{
    // One word without a place to break, bytes that aren't valid UTF-8, format specifiers with
    // unbalanced tags, and 200 short lines. The backslashes are doubled, so the escapes reach the
    // script as text instead of being turned into bytes by the compiler.
    const char* const kTexts[] = { "{300*W}", "a\\xFF\\xE4\\xB8b\\xED\\xA0\\xBD{80*\\xE4\\xB8\\xAD}",
        "%s%n%d 100% <S>x</S><I>41</I><N>{40*</S><S>z}", "{200*l\\x0A}" };
    PLAY("wait 4");
    for (auto [name, text] : { std::pair { "Wren", kTexts[0] }, { "Pepper", kTexts[1] }, { "Saffron", kTexts[2] },
             { "Oakley", kTexts[3] } }) {
        PLAY("server call %s %s; server news %s %s; server say %s world %s", name, text, name, text, name, text);
        // The repeats are nested: the first text has 300 letters, so 20 copies make a mail of
        // 6,000.
        PLAY("server mail %s from {20*%s}: {20*%s}; server notice {20*%s}: {20*%s}", name, text, text, text, text);
    }

    PLAY("goto Friends; wait 1; shot hostile_friends.png");
    // The number of rows is checked too, because an empty list would pass the check of the texts
    // without testing anything.
    EXPECT_GE(expectTextsWithinRows("frientlist"), 4);
    PLAY("tap frientlist[-1].btn_head; until view FriendDetail; wait 1; shot hostile_friend.png; back");
    PLAY("tap second_tab.yeqian_btn; wait 1; drag 320,200 by 0,500; wait 2; shot hostile_news.png");
    EXPECT_GE(expectTextsWithinRows("eventlist"), 4);

    PLAY("goto Chat; wait 9");
    EXPECT_GE(expectTextsWithinRows("chatlist"), 1);
    for (auto* text : std::span(kTexts, 3)) {
        PLAY("server say Bramble world %s; wait 1", text);
        EXPECT_GE(expectTextsWithinRows("chatlist"), 1);
    }
    // The text is passed as an argument, since its percent signs would be taken for specifiers if
    // it were part of the format.
    PLAY("until text \"%s\"; shot hostile_chat.png", "%s%n%d 100%");

    PLAY("goto Mail");
    for (int tab : { 1, 2 }) {
        PLAY("tap tab_0%d_node.yeqian_btn; wait 1; shot hostile_mails%d.png", tab, tab);
        EXPECT_GE(expectTextsWithinRows("mail_table"), 4);
        // Each round has to end with `back`, because the next row can be tapped only in the list.
        // Row 3 of tab 2 is saved as hostile_mail23.png.
        for (int row = 0; row < 4; ++row)
            PLAY(
                "tap mail_table[%d].action_btn; until view MailDetail; shot hostile_mail%d%d.png; back", row, tab, row);
    }
}

TEST_F(PeopleScreensTest, TheFriendsListKeepsItsPlaceAndShowsNobodyForStrangers)
{
    // Finds the list anew at each call, as a pointer from before the visit to Home could belong to
    // a screen that is gone.
    auto offset = [] { return as<TableView>(shown("frientlist"))->getContentOffset().y; };
    PLAY("goto Friends; wait 1; drag 320,300 by 0,300; wait 3");
    const float scrolled = offset();
    PLAY("tap frientlist[\"Hazel\"].give.action_btn; until idle; goto Home; goto Friends; wait 1");
    EXPECT_EQ(offset(), scrolled);

    // Friend 519 is hidden from the list. Player 513, who has sent a present, is no longer a friend.
    CProto::ZQCMD_CSC_FRIENDINFO_LISTSC hidden;
    hidden.online_states = { { 519, -5 } };
    FriendManager::Instance()->parseFriendList(hidden);
    FriendManager::Instance()->DeleteFriendById(513);
    game->TopView()->refresh();
    // The server ignores the request for presents, so the tab has to work with the list that the
    // manager already holds, including the present from the deleted friend.
    PLAY("drag 320,200 by 0,-600; wait 3; server ignore FRIEND_PRESENTLIST; tap fourth_tab.yeqian_btn");
    PLAY("expect presentlist[2].name \"\"; expect presentlist[2].labelLv \"\"; tap presentlist[2].btn_head; wait 1");
    // Without a friend's record there is no detail to open, so the tap on the head must change
    // nothing. The present can still be claimed.
    EXPECT_EQ(game->CurViewID(), kFriendsView);
    PLAY("tap presentlist[2].claim.action_btn; expect fourth_tab.jiaobiao_num 3");
}

TEST_F(PeopleScreensTest, ADetailOutlivesTheRecordsThatItWasMadeOf)
{
    PLAY("goto Friends; wait 1; tap frientlist[\"Pepper\"].btn_head; until view FriendDetail; tap battleArrayBtn; "
         "until view FriendFormation");
    // The data is replaced while the formation is on the screen. The following taps and the drag
    // have to work with what the screen took over when it opened.
    FriendManager::Instance()->setPlayerBuzhenData({});
    PLAY("tap equip1btn; until view Equipment; back; drag generalTouchBtn by -400,0; wait 1; back; until view "
         "FriendDetail");
    // The same for the detail below it: its record and the friend are gone, yet the chat button
    // still has to know the name.
    FriendManager::Instance()->setPlayerDetailData({}, {});
    FriendManager::Instance()->DeleteFriendById(507);
    PLAY("tap button_chat.button; expect input \"/Pepper:\"");
}

TEST_F(PeopleScreensTest, OnlyPlainWordsOfFortyLettersAreSent)
{
    PLAY("goto Chat; wait 9");
    const auto before = newestLine();
    ASSERT_TRUE(sendPasted("<S>gift<A>http://x</A></S>"));
    EXPECT_EQ(newestLine(), before);

    // Each of these letters takes 3 bytes, so 100 of them are 300 bytes and the 40 that remain are
    // 120. A limit counted in bytes would leave 13 letters and a third of the next one.
    std::string hangul;
    for (int i = 0; i < 100; ++i)
        hangul += "\xED\x95\x9C";
    ASSERT_TRUE(sendPasted(hangul));
    EXPECT_TRUE(newestLine().ends_with(": " + hangul.substr(0, 3 * 40)));

    // Typed text loses its tags and spaces at once in the box, unlike the pasted texts above,
    // which are checked when they are sent.
    PLAY("fill input \" a<N>b \"; expect input ab; tap tagprivate.yeqian_btn; not tap input");
    ChatManager::Instance()->onPrivateChat(505, "Juniper");
    PLAY("fill input /Jun; expect input \"/Juniper:\"");
    const auto whispered = newestLine();
    // The prefix mustn't let markup through: behind a player's name, a text of tags is refused
    // just as it is in the open chat.
    ASSERT_TRUE(sendPasted("/Juniper:<S>x</S>"));
    EXPECT_EQ(newestLine(), whispered);

    // A message to one player mustn't be sent to another player, whose name is tapped afterwards.
    PLAY("fill input \"/Juniper:a secret\"; tap \"Pepper\"; until view PlayerMenu; tap 320,140; until view "
         "Chat; tap enter; until text \"You to Juniper: a secret\"");
}

TEST_F(PeopleScreensTest, TheChatBuildsLinesGraduallyAndAsksOnlyWhileOnTop)
{
    auto* chat = ChatManager::Instance();
    PLAY("goto Chat; wait 9");
    const int lines = chat->getCurChatNum();
    // The menu now covers the chat. The 20 new lines stay unbuilt for as long as it does, even
    // after 12 seconds.
    PLAY("tap \"Juniper\"; until view PlayerMenu; server ignore CHAT_LIST; server babble 20; wait 12");
    EXPECT_EQ(chat->getCurChatNum(), lines);
    // Points near two opposite corners. The menu is moved inwards from both, for example from x =
    // 10 to 106 and from x = 600 to 544.
    for (auto [tapped, place] :
        { std::pair<Point, Point> { { 10, 100 }, { 106, 264 } }, { { 600, 950 }, { 544, 930 } } }) {
        as<ChatPop>(game->TopView())->setPopPos(tapped);
        EXPECT_EQ(as<ChatPop>(game->TopView())->scene()->getPosition(), place);
    }
    PLAY("back");
    // Lines are built 3 at a time: 3 are there on return and 6 after 1.2 seconds. The other 14
    // take five more batches, the last of which has only 2, and the wait of 10 seconds leaves time
    // for them.
    EXPECT_EQ(chat->getCurChatNum(), lines + 3);
    PLAY("wait 1.2");
    EXPECT_EQ(chat->getCurChatNum(), lines + 6);
    PLAY("wait 10; server"); // the chat requests new messages again, but the server ignores that request
    EXPECT_EQ(chat->getCurChatNum(), lines + 20);
}

TEST_F(PeopleScreensTest, TenThousandLinesCostNoMoreThanAFewHundred)
{
    struct Cost {
        size_t bytes;
        int nodes = 0;
    };
    auto* chat = ChatManager::Instance();
    PLAY("goto Chat; wait 9");
    constexpr int kFrames = 10;
    int said = 0;
    // Continues from the lines said so far, so the calls must come with rising numbers. Lines are
    // added in bursts of 50, so `lines` should be a multiple of that: going from 250 to 500 takes
    // 5 bursts.
    auto costAfter = [&](int lines) {
        while (said < lines) {
            // Counting from 10,000 gives all lines the same length, so that only their number can
            // change the cost. The last of 10,000 lines has the number 19999, which is looked for
            // below.
            for (int burst = 0; burst < 50; ++burst, ++said)
                chat->addChat({ CProto::eChatWorld, uint32_t(100 + said), format("Lantern %d is lit.", 10'000 + said),
                    { uint64_t(501 + said % 24), "Somebody", 3 } });
            chat->parseCurCacheOriMsgByCnt(49);
            as<Screen>(game->TopView())->HandelDataReceive(904);
            EXPECT_TRUE(play("wait 0.02"));
        }
        // std::clock measures processor time. The result is only printed, because it depends on
        // the machine.
        const auto start = std::clock();
        for (int frame = 0; frame < kFrames; ++frame) {
            step();
            pixel(320, 480); // reading a pixel finishes the frame; otherwise the driver would queue it
        }
        const double milliseconds = 1000.0 * double(std::clock() - start) / CLOCKS_PER_SEC / kFrames;
        // A sanitizer brings its own allocator, which mallinfo2 knows nothing about, so its
        // counter is preferred where it exists.
        Cost cost { __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes()
                                                            : mallinfo2().uordblks };
        eachShown(*game->TopView(), [&](Node&) { ++cost.nodes; });
        std::printf(
            "After %d lines: %zu bytes, %d nodes, %.1f ms a frame\n", lines, cost.bytes, cost.nodes, milliseconds);
        return cost;
    };
    costAfter(250); // a first run, so that the driver has already allocated its memory
    // The two calls run from left to right, so `early` is measured before the other 9,500 lines
    // are said.
    const auto early = costAfter(500), late = costAfter(10'000);
    EXPECT_TRUE(newestLine().find("19999") != std::string::npos);
    EXPECT_EQ(late.nodes, early.nodes);
    // The limit allows about 52 bytes for each further line, roughly half of what a kept line
    // would take, which leaves room for caches that grow a little.
    EXPECT_LT(late.bytes, early.bytes + 500'000) << "9,500 lines would take over 950,000 bytes if they were kept";
}

TEST_F(PeopleScreensTest, EachMailRowKeepsItsOwnPreviewAndIsNewForOneVisit)
{
    auto* mails = MailManager::Instance();
    PLAY("wait 4; goto Mail; until member mail_table[0].new_mark");
    for (int number = 1; number <= 3; ++number) { // each new mail moves all rows down
        PLAY("server pass 60; server notice Title: Text %d", number);
        for (int row = 0; row < 4; ++row) {
            // A node has one parent at a time. When a new mail moves the rows down, each preview
            // has to move to the row that now shows its mail, or it would appear under another
            // title.
            auto* preview = mails->getCacheRich(mails->getCurMailTypeBaseInfoByIdx(row)->id);
            ASSERT_TRUE(preview);
            EXPECT_EQ(preview->getParent(), shown(format("mail_table[%d].content", row))) << number << ' ' << row;
        }
    }
    PLAY("until member mail_table[0].new_mark; until member mail_table[3].new_mark");
    // Leaving the screen ends the visit, so the marks that were just seen mustn't return.
    PLAY("goto Home; goto Mail; not until member mail_table[0].new_mark");

    // The reply about another mail mustn't change the mail on the screen.
    PLAY("tap mail_table[0].action_btn; until view MailDetail");
    DataPacketFactory::SendMailGetAttach(mails->getCurMailTypeBaseInfoByIdx(1)->id);
    PLAY("until idle; expect label_recv Claim; not until member received");
}

TEST_F(PeopleScreensTest, AnAttachmentShowsWhatIsKnownOfIt)
{
    const struct {
        MailAttachment attached;
        const char *name, *count;
    } cases[] = { { { 0, 0, 250'000 }, "250k", "" }, { { 17, 0, 50 }, "Gold", "50" }, { { 3, 125, 1 }, "Aster", "1" },
        { { 2, 77, 4 }, "", "4" }, { { 13, 0, 9 }, "", "9" } };
    // An attachment without a known name still gets an icon and shows its count. For kind 0 the
    // amount takes the place of the name, shortened from 250,000 to 250k, and the count stays
    // empty.
    for (auto& [attached, name, count] : cases) {
        auto* icon = MailAttachItem::create(attached);
        ASSERT_TRUE(icon) << attached.kind;
        EXPECT_EQ(icon->member<BitmapLabel>("name")->getString(), name);
        // The name is a BitmapLabel, which allTextIn passes over, so only the count is left.
        EXPECT_EQ(allTextIn(*icon), count);
        EXPECT_FALSE(icon->member("yuan")->isVisible());
    }
}

TEST_F(PeopleScreensTest, TheComposerTakesBackLettersAndFaces)
{
    Ref parent = Node::create();
    {
        EditChat message(parent.get(), 24, 0);
        message.AddFont("hi");
        message.AddFace(1);
        // Half a character and a text of 512 letters are both refused as a whole, so neither
        // leaves anything for Backspace to remove.
        message.AddFont("\xE4\xB8");
        message.AddFont(std::string(512, 'x'));
        message.AddFont("o");
        EXPECT_EQ(allTextIn(*parent), "hio");
        // Takes back the "o", then the face, then the "i". A face counts as one step, and "hi"
        // loses one letter at a time although it was added in one call.
        for (int taken = 0; taken < 3; ++taken)
            message.Backspace();
        EXPECT_EQ(allTextIn(*parent), "h");
    }
    // The composer's destructor has to remove its nodes from the parent, which lives on after it.
    EXPECT_FALSE(parent->getFirstChild());
}
