// The mailbox. The client asks for it a little after it has entered the game.

#include "network/protocol/MailMessages.h"
#include "standin/cast.h"
#include "standin/client.h"

using namespace CProto;
using namespace standin;

namespace {

// The old hand has mails of every kind, read and unread; a new player's box is empty.
struct Mailbox {
    explicit Mailbox(Player& player)
        : now(player.world.now())
    {
        list.flags = { 1 };
        if (!player.isOldHand)
            return;
        constexpr uint16_t kSilver = 1, kItem = 2, kGold = 17;
        fromSystem(240, "Welcome to Lamp Lane", "The lamps are lit and the kettle is on. Make yourself at home.");
        fromSystem(30, "The Festival of Lights", "It begins at dusk. Bring a friend, and something to sit on.");
        fromSystem(3, "Sorry about the dark",
            "The lamps were out for an hour last night. This is for the stubbed toes.",
            { { kGold, 0, 50 }, { kSilver, 0, 20'000 }, { kItem, 4431002, 2 } });

        fromFriend(70, 513, "Thanks for the tip about the Fens. My feet are nearly dry.");
        fromFriend(6, 510, "I want a rematch. Tomorrow, after tea?");
        fromFriend(1, 511, "Baked too many again!", { { kItem, 4431001, 3 } });

        constexpr uint8_t kDuel = 0, kRobbery = 1;
        fromBattle(28, 514, kDuel, true, "Challenged in the ring", "has challenged you and lost. You keep your place.");
        fromBattle(9, 512, kRobbery, false, "Robbed!", "has made off with a fragment of yours.");
        fromBattle(2, 509, kDuel, false, "Challenged in the ring", "has beaten you and taken your place.");
    }

    // What is older than half a day has been read.
    Mail letter(eMailType type, int hoursAgo, const std::string& title, const std::string& content,
        const List<stMailAttachment>& attached = {})
    {
        bool read = hoursAgo > 12;
        stMailBaseInfo head { ++lastId, type, 0, read, !read, !attached.empty() };
        attachments[head.mailid] = attached;
        return { head, title, uint32_t(now - 3600 * hoursAgo), content };
    }
    void fromSystem(
        int hoursAgo, const char* title, const std::string& text, const List<stMailAttachment>& attached = {})
    {
        list.system_mails.push_back(
            { letter(eMailSystem, hoursAgo, title, "<S>" + text + "</S>", attached), !attached.empty() });
    }
    void fromFriend(int hoursAgo, uint64_t sender, const char* text, const List<stMailAttachment>& attached = {})
    {
        list.friend_mails.push_back(
            { letter(eMailFriend, hoursAgo, "", text, attached), !attached.empty(), sender, person(sender)->name });
    }
    void fromBattle(int hoursAgo, uint64_t opponent, uint8_t feature, bool won, const char* title, const char* deed)
    {
        std::string name = person(opponent)->name;
        auto mail = letter(eMailBattleRec, hoursAgo, title, "<S>" + name + ' ' + deed + "</S>");
        mail.base.subtype = feature;
        list.battle_mails.push_back({ mail, opponent, name, won });
    }

    stMailBaseInfo* head(uint64_t id)
    {
        stMailBaseInfo* found = nullptr;
        auto search = [&](auto& mails) {
            for (auto& mail : mails)
                if (mail.base.mailid == id)
                    found = &mail.base;
        };
        search(list.system_mails);
        search(list.friend_mails);
        search(list.battle_mails);
        return found;
    }

    void tell(Client& client) { client.push(list); }

    int64_t now;
    uint64_t lastId = 0;
    ZQCMD_CSC_MAIL_LISTSC list;
    std::map<uint64_t, List<stMailAttachment>> attachments; // by mail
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

}

void standin::addMail(Rules& rules)
{
    rules.answer(
        ZQCMD_CSC_MAIL_LISTCS::GetCommandID(), [](Client& client) { client.player().state<Mailbox>().tell(client); });
    rules.answer(openMail);
}
