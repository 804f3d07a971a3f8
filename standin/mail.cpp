// The mailbox. The client requests it shortly after it has entered the game. Test commands:
//
//     mail Wren TEXT             Wren sends a letter; "mail Wren from NAME: TEXT" shows another name
//     notice TITLE: TEXT         sends a system mail with some silver
//     parcel 3 125 1 17 0 50     sends a system mail with attachments, each given by type, id and count

#include "standin/mail.h"

#include "network/protocol/MailMessages.h"
#include "standin/client.h"
#include "standin/fight.h"
#include "standin/player_profiles.h"
#include "standin/simulated_players.h"

#include <algorithm>
#include <map>
#include <sstream>

using namespace CProto;
using namespace standin;

namespace {

// Keeps a player's mails in three lists, for system mails, friends' letters and battle reports,
// with the attachments in a map beside them. A new mail gets its id from letter(), joins the end
// of its list, and goes to the client through deliver(), which then makes room in full lists. The
// request handlers find mails by id and change them in place, so later requests see the new flags.
// A battle report has no goods; claiming it replays the fight instead.
enum Attached : uint16_t { kSilver = 1, kThing = 2, kGold = 17 };

// An advanced account has mails of every kind, read and unread. A new player's mailbox is empty.
struct Mailbox {
    explicit Mailbox(Player& player)
        : world(player.world)
    {
        list.flags = { 1 };
        if (!player.isAdvanced)
            return;
        // The calls for one list go from old to new, because makeRoom() takes the first suitable
        // mail for the oldest.
        fromSystem(240, "Welcome!", "The lamps are lit and the kettle is on. Make yourself at home.");
        fromSystem(30, "The Festival of Lights", "It begins at dusk. Bring a friend, and something to sit on.");
        fromSystem(3, "Sorry about the dark",
            "The lamps were out for an hour last night. This is for the stubbed toes.",
            { { kGold, 0, 50 }, { kSilver, 0, 20'000 }, { kThing, 4431002, 2 } });

        fromFriend(70, 513, "Thanks for the tip about the Fens. My feet are nearly dry.");
        fromFriend(6, 510, "I want a rematch. Tomorrow, after tea?");
        fromFriend(1, 511, "Picked too many again!", { { kThing, 4431001, 3 } });

        fromBattle(28, 514, Attack::Duel, true);
        fromBattle(9, 512, Attack::Robbery, false);
        fromBattle(2, 509, Attack::Duel, false);
        fromBattle(1, 507, Attack::Sign, false);
    }

    // Mails older than half a day count as read.
    Mail letter(eMailType type, int hoursAgo, const std::string& title, const std::string& content,
        const List<stMailAttachment>& attached = {})
    {
        bool read = hoursAgo > 12;
        // Ids start at 1 and rise across the three lists together, so an id alone is enough to
        // find a mail. The last value, attachstate, says that something can be claimed.
        stMailBaseInfo head { ++lastId, type, 0, read, !read, !attached.empty() };
        attachments[head.mailid] = attached;
        return { head, title, uint32_t(world.now() - 3600 * hoursAgo), content };
    }
    void fromSystem(
        int hoursAgo, const std::string& title, const std::string& text, const List<stMailAttachment>& attached = {})
    {
        list.system_mails.push_back(
            { letter(eMailSystem, hoursAgo, title, "<S><C>0xFFFDE1</C>" + text + "</S>", attached),
                !attached.empty() });
    }
    void fromFriend(int hoursAgo, uint64_t sender, const std::string& text, const List<stMailAttachment>& attached = {})
    {
        list.friend_mails.push_back(
            { letter(eMailFriend, hoursAgo, "", text, attached), !attached.empty(), sender, person(sender)->name });
    }
    void fromBattle(int hoursAgo, uint64_t opponent, Attack kind, bool won)
    {
        // The rows are indexed by the number of the attack's kind, so their order must match
        // Attack: duel, robbery, sign. A new kind needs a row of its own.
        static constexpr struct {
            const char *won, *wonText, *lost, *lostText;
        } kReports[] = {
            { "Challenged!", "has lost a duel against you.", "Challenged!", "has beaten you and taken your place." },
            { "A thief!", "came for a fragment, and left without.", "Robbed!",
                "has made off with a fragment of yours." },
            { "Sent by the sticks!", "drew your name, and has lost.", "Sent by the sticks!",
                "drew your name, and has beaten you." },
        };
        auto& report = kReports[size_t(kind)];
        std::string name = person(opponent)->name;
        auto mail = letter(eMailBattleRec, hoursAgo, won ? report.won : report.lost,
            "<S>" + name + ' ' + (won ? report.wonText : report.lostText) + "</S>");
        mail.base.subtype = uint8_t(kind);
        mail.base.attachstate = !won; // after a defeat, the player can fight back from the mail
        list.battle_mails.push_back({ mail, opponent, name, won });
    }

    void eachList(auto action)
    {
        action(list.system_mails);
        action(list.friend_mails);
        action(list.battle_mails);
    }
    // Returns null for an unknown id. The pointer leads into one of the lists, so don't keep it
    // while mails are added or removed.
    stMailBaseInfo* head(uint64_t id)
    {
        stMailBaseInfo* found = nullptr;
        eachList([&](auto& mails) {
            for (auto& mail : mails)
                if (mail.base.mailid == id)
                    found = &mail.base;
        });
        return found;
    }

    // Pushes the newest mail.
    void deliver(Client& client)
    {
        ZQCMD_CSC_MAIL_LISTSC news;
        news.flags = { 0 };
        // lastId belongs to the mail added last, and its type tells which list ends with it. The
        // mail must therefore be in its list before deliver() is called.
        if (head(lastId)->mailtype == eMailSystem)
            news.system_mails = { *(list.system_mails.end() - 1) };
        else if (head(lastId)->mailtype == eMailBattleRec)
            news.battle_mails = { *(list.battle_mails.end() - 1) };
        else
            news.friend_mails = { *(list.friend_mails.end() - 1) };
        client.push(news);
        // The new mail goes out first, because it can be the very one that makeRoom() deletes, if
        // the older ones in its list still have something to claim.
        makeRoom(client);
    }
    // Deletes the oldest mail from a full mailbox. Mails with unclaimed attachments stay.
    void makeRoom(Client& client)
    {
        ZQCMD_CSC_MAIL_DELETESC gone;
        eachList([&](auto& mails) {
            const auto type = mails.empty() ? eMailSystem : eMailType(mails[0].base.mailtype);
            if (mails.size() <= (type == eMailSystem ? 50 : 40)) // the client has the same limits
                return;
            // In battle reports, attachstate stands for the chance to fight back and not for
            // goods, so it doesn't protect them from deletion.
            auto oldest = std::find_if(mails.begin(), mails.end(),
                [=](auto& mail) { return type == eMailBattleRec || !mail.base.attachstate; });
            if (oldest == mails.end())
                return;
            gone.mailids.push_back(oldest->base.mailid);
            // Moving the later mails down by one keeps them in order of age, and the spare last
            // place is cut off.
            std::shift_left(oldest, mails.end(), 1);
            mails.setsize(mails.size() - 1);
        });
        if (!gone.mailids.empty())
            client.push(gone);
    }
    void tell(Client& client) { client.push(list); }

    World& world;
    uint64_t lastId = 0;
    ZQCMD_CSC_MAIL_LISTSC list;
    std::map<uint64_t, List<stMailAttachment>> attachments; // by the mail's id
};

void openMail(Client& client, const ZQCMD_CSC_MAIL_DETAILCS& request)
{
    auto& box = client.player().state<Mailbox>();
    auto* head = box.head(request.mailid);
    if (!head)
        return client.refuse("This mail is gone.");
    head->isread = 1;
    head->isnew = 0;
    ZQCMD_CSC_MAIL_DETAILSC reply;
    reply.detail = { *head, box.attachments[request.mailid] };
    client.reply(reply);
}

// The other person is the first side and the player the second. The mail's id is the seed, so a
// replay starts from the same number as the fight that the mail reports. Duels and sign fights
// both use the arena type.
Battle attack(Client& client, const Person& who, Attack kind, uint64_t mail, Terms::Verdict verdict)
{
    return fight(client.world, sideOf(client.world, who), sideOf(client.player(), true),
        { .type = kind == Attack::Robbery ? eBattleType::robbery : eBattleType::arena,
            .seed = uint32_t(mail),
            .verdict = verdict,
            .viewerIsSecond = true });
}

void replay(Client& client, const stMailBattleRecDataProto& mail)
{
    // The sides are made afresh and may have changed since the attack, so the verdict holds the
    // fight to the recorded result.
    attack(
        client, *person(mail.guid), Attack(mail.base.subtype), mail.base.mailid, mail.result ? Terms::Win : Terms::Lose)
        .tell(client);
}

// Returns what the player gets for a mail's attachments. Attached affection and chests are only shown, but not given.
Goods goodsOf(const List<stMailAttachment>& attachments)
{
    static const std::map<int, Kind> kKinds = { { 0, Kind::Experience }, { kSilver, Kind::Silver },
        { 3, Kind::General }, { 5, Kind::Energy }, { 6, Kind::Spirit }, { 8, Kind::Skill }, { 9, Kind::General },
        { 10, Kind::Present }, { kGold, Kind::Gold } };
    Goods goods;
    for (auto& [type, id, count] : attachments) {
        // A thing's id tells its sort: 4431002 is an item, while an id below 4,000,000 is
        // equipment. Types missing from the map give nothing.
        if (type == kThing)
            goods.push_back({ id < 4'000'000 ? Kind::Equipment : Kind::Item, int(count), int(id) });
        else if (auto kind = kKinds.find(type); kind != kKinds.end())
            goods.push_back({ kind->second, int(count), int(id) });
    }
    return goods;
}

void takeAttachments(Client& client, const ZQCMD_CSC_MAIL_GET_ATTACHCS& request)
{
    auto& box = client.player().state<Mailbox>();
    auto* head = request.mailids.empty() ? nullptr : box.head(request.mailids[0]);
    if (!head || (head->mailtype != eMailBattleRec && !head->attachstate))
        return client.refuse("There's nothing to claim.");
    head->isread = 1;
    head->isnew = 0;
    // Clearing this stops a second claim. A battle report keeps its value and passes the check
    // above regardless, so its fight can be watched again.
    if (head->mailtype != eMailBattleRec)
        head->attachstate = 0;
    ZQCMD_CSC_MAIL_GET_ATTACHSC reply;
    reply.mails = { *head };
    client.reply(reply);

    client.award(goodsOf(box.attachments[head->mailid]));
    // The head is just the common part, but a replay needs the opponent and the result, so this
    // looks up the whole record. For other mails nothing matches, because ids are unique.
    for (auto& record : box.list.battle_mails)
        if (record.base.mailid == head->mailid)
            replay(client, record);
}

// Deletes either the read mails of one type or those listed by id. Each list is emptied and
// refilled with what stays, in the same order, and the reply names the mails that were found and
// removed.
void deleteMails(Client& client, const ZQCMD_CSC_MAIL_DELETECS& request)
{
    ZQCMD_CSC_MAIL_DELETESC reply;
    client.player().state<Mailbox>().eachList([&](auto& mails) {
        auto all = mails;
        mails.clear();
        for (auto& mail : all) {
            auto& head = mail.base;
            if (request.all_read ? head.mailtype == request.mailtype && head.isread
                                 : std::ranges::count(request.mailids, head.mailid) > 0)
                reply.mailids.push_back(head.mailid);
            else
                mails.push_back(mail);
        }
    });
    client.reply(reply);
}

// Simulated players reply at once.
void postLetter(Client& client, const ZQCMD_CSC_MAIL_SENDCS& request)
{
    auto* receiver = person(request.receiver);
    if (!receiver)
        return client.refuse();
    ZQCMD_CSC_MAIL_SENDSC reply;
    client.reply(reply);
    sendLetter(client, *receiver, "You wrote \"" + std::string(request.content) + "\". I've pinned it over the stove.");
}

// Removes the text before ": ", and returns it.
std::string takeHeading(std::string& text)
{
    // "Tea: At four" gives "Tea" and leaves "At four". Without ": ", the whole text becomes the
    // heading and nothing is left. The erased length comes from the raw heading, because
    // spelledOut() may change it.
    const auto heading = text.substr(0, text.find(": "));
    text.erase(0, heading.size() + 2);
    return spelledOut(heading);
}

void orderLetter(World& world, std::string text)
{
    constexpr std::string_view kFrom = "from ";
    auto& who = takePerson(text);
    // For "from Old Ned: Hello", the heading is "from Old Ned", and cutting the first five
    // characters leaves "Old Ned".
    const auto name = text.starts_with(kFrom) ? takeHeading(text).substr(kFrom.size()) : who.name;
    for (auto* client : world.playing()) {
        auto& box = client->player().state<Mailbox>();
        // The mail keeps the id of the real person, and just the shown name is replaced. This must
        // happen before deliver(), which sends a copy.
        box.fromFriend(0, who.guid, spelledOut(text));
        (box.list.friend_mails.end() - 1)->sendername = name;
        box.deliver(*client);
    }
}

void orderNotice(World& world, std::string text)
{
    const auto title = takeHeading(text);
    for (auto* client : world.playing()) {
        auto& box = client->player().state<Mailbox>();
        box.fromSystem(0, title, spelledOut(text), { { kSilver, 0, 1000 } });
        box.deliver(*client);
    }
}

void orderParcel(World& world, const std::string& order)
{
    List<stMailAttachment> attached;
    std::istringstream words(order);
    // Reading stops at the first incomplete group of three, which is dropped. "3 125 1 17 0 50"
    // gives two attachments, the second being 50 gold.
    for (stMailAttachment one; words >> one.type >> one.id >> one.count;)
        attached.push_back(one);
    for (auto* client : world.playing()) {
        auto& box = client->player().state<Mailbox>();
        box.fromSystem(0, "A parcel", "It was left at the gate, with your name on it.", attached);
        box.deliver(*client);
    }
}
}

void standin::sendLetter(Client& client, const Person& sender, const std::string& text)
{
    auto& box = client.player().state<Mailbox>();
    box.fromFriend(0, sender.guid, text);
    box.deliver(client);
}

// Returns whether the player has won. The fight runs before its report exists, so it takes lastId
// + 1, the id that the report is about to get: with lastId at 10, both use 11, and replay() later
// finds the same seed in the mail.
bool standin::repelsAttack(Client& client, const Person& who, Attack kind)
{
    auto& box = client.player().state<Mailbox>();
    const bool won = attack(client, who, kind, box.lastId + 1, Terms::Fair).won();
    box.fromBattle(0, who.guid, kind, won);
    box.deliver(client);
    return won;
}

void standin::addMail(Rules& rules)
{
    rules.answer(
        ZQCMD_CSC_MAIL_LISTCS::GetCommandID(), [](Client& client) { client.player().state<Mailbox>().tell(client); });
    rules.answer(openMail);
    rules.answer(takeAttachments);
    rules.answer(deleteMails);
    rules.answer(postLetter);
    rules.order("mail", orderLetter);
    rules.order("notice", orderNotice);
    rules.order("parcel", orderParcel);
}
