/*
 * Serves one game connection, from received bytes to the answer. Data is cut into frames, each
 * frame is decrypted and decoded, and a rule from world.rules answers the request. In the other
 * direction, a message body is encoded into a packet, perhaps held back for a while, and then
 * compressed, encrypted and numbered as a frame. The head of the current request, m_request, links
 * both directions, because outgoing heads are copied from it. Sessions belong to the world, so a
 * player can continue on a new connection. World::due lets test commands disturb many of these
 * steps.
 */
#include "standin/client.h"

#include "engine/base/log.h"
#include "network/protocol/DialogMessages.h"
#include "network/protocol/LoginMessages.h"
#include "network/protocol/packet.h"
#include "network/protocol/SessionMessages.h"
#include "network/protocol/TipMessages.h"
#include "standin/guide.h"
#include "standin/requests.h"

#include <zlib.h>

using namespace CProto;

namespace standin {

namespace {

constexpr size_t kWorthCompressing = 1000; // bytes; smaller packets aren't compressed
constexpr size_t kPacketHead = 24; // bytes, including the length at the start
constexpr size_t kRoom = 1 << 20; // bytes; enough for the largest message

// The protocol's type for each kind of reward in the message that announces rewards. Kinds that aren't listed here are
// given without an announcement.
const std::map<Kind, eAwardType> kAwardTypes {
    { Kind::Experience, eAwardType::experience },
    { Kind::Silver, eAwardType::money },
    { Kind::Gold, eAwardType::money },
    { Kind::Energy, eAwardType::jing },
    { Kind::Spirit, eAwardType::shen },
    { Kind::Item, eAwardType::item },
    { Kind::Equipment, eAwardType::item },
    { Kind::General, eAwardType::general },
    { Kind::Soul, eAwardType::generalSoul },
    { Kind::Skill, eAwardType::skill },
    { Kind::SkillFragment, eAwardType::skillFragment },
    { Kind::Pet, eAwardType::pet },
    { Kind::PetSoul, eAwardType::otherPet },
    { Kind::Present, eAwardType::affectionGift },
};

}

Client::Client(int socket, World& w)
    : Connection(socket, w)
{
    // The world keeps a plain pointer to this client, so the destructor has to take it out again.
    world.clients.push_front(this);
}

Client::~Client()
{
    world.clients.remove(this);
}

void Client::received(std::span<const unsigned char> data)
{
    if (!m_cutter.append(data, [this](auto frame) { read(frame); }))
        cut();
}

// Decrypts a frame. After a reconnect or a change of servers, the connection has no session yet. The frame is then
// tried with the keys of all sessions; the packet's length and head show which key is right.
std::span<const unsigned char> Client::open(std::span<unsigned char> frame)
{
    if (FrameHead::of(frame).key() != FrameKey::session)
        return m_opener.open(frame, world.frameKey);
    if (session)
        return m_opener.open(frame, session->key);
    // The opener gets writable access to the frame, so a try with a wrong key may change it. Each
    // try therefore starts from this copy.
    const std::vector<unsigned char> ciphered(frame.begin(), frame.end());
    for (auto& known : world.sessions) {
        std::ranges::copy(ciphered, frame.begin());
        if (known.key.empty())
            continue;
        auto packet = m_opener.open(frame, known.key);
        if (packet.size() < kPacketHead || GetUInt32BE(packet.data()) != packet.size())
            continue;
        stCSHead head;
        auto length = unsigned(packet.size() - sizeof(uint32_t));
        decode(head, packet.data() + sizeof(uint32_t), length);
        // With session id 0, the player's guid alone decides; any other id must be the session's
        // own. A match binds the connection to the session, so later frames skip the search.
        if (head.guid == known.player->guid && (head.session_id == 0 || head.session_id == known.id)) {
            session = &known;
            // Only a player who was already in the game is sent the whole state again; one who was
            // still logging in isn't.
            m_isBack = known.entered;
            return packet;
        }
    }
    engine::log("Somebody whom nobody knows");
    return {};
}

void Client::read(std::span<unsigned char> frame)
{
    auto bytes = open(frame);
    // One piece of data can hold several frames. If an earlier one has led to a cut, the rest are
    // dropped here.
    if (bytes.empty() || descriptor() < 0)
        return;
    try {
        packc head;
        auto left = unsigned(bytes.size());
        head.DecodeHead(bytes.data(), left);
        int command = head.head.command;
        // The head is decoded on its own first, because the command determines how much memory the
        // body needs. The request works in this memory, so the vector must outlive it.
        std::vector<unsigned char> memory(PackcHelper::GetBodySize(command));
        packc request;
        request.Init(command, memory.data());
        if (auto* login = request.GetZQCMD_CSC_LOGINCS())
            login->login_info.timestamp = "?"; // the decoder skips this field unless it already has a value
        left = unsigned(bytes.size());
        request.Decode(bytes.data(), left);
        answer(request);
    } catch (const std::exception& error) {
        engine::log("Can't decode a request: %s", error.what());
    }
}

void Client::answer(packc& request)
{
    m_request = request.head;
    int command = request.head.command;
    if (!session && command != ZQCMD_CSC_LOGINCS::GetCommandID())
        return cut();
    if (world.due("cut", command))
        return cut();
    world.tellOfTime(*this); // first, because a new day may allow what would have been refused yesterday
    // The missed state goes out before the request is obeyed, and only once per reconnect.
    if (std::exchange(m_isBack, false))
        comeBack();
    // A swallowed request is obeyed in full, but the connection is cut before the queued frames
    // are written. The server's state has then changed without the client hearing of it, unlike
    // with "ignore", which changes nothing.
    const bool isUnheard = world.due("swallow", command).has_value();
    if (world.due("ignore", command))
        return;
    auto problem = world.attempt([&] {
        obey(request);
        // Stops the holding as soon as the rule is done. Packets sent after this go out directly,
        // while the reply still waits in m_held. If the rule throws, this is skipped and
        // sendHeld() resets the flag.
        m_holds = false;
    });
    if (!problem.empty()) {
        engine::flaw("The stand-in's rule for the request %d failed: %s", command, problem);
        acknowledge();
    }
    sendHeld();
    followGuide(*this);
    if (isUnheard)
        cut();
}

void Client::reply(PackBody& body)
{
    // From here on, whatever the rule sends is held back too, so it stays behind the reply. What
    // the rule pushed before replying is already on its way.
    m_holds = isPlaying() && world.pushTiming != PushTiming::Afterwards && world.pushTiming != PushTiming::Later;
    send(body, m_request.sequence);
}

void Client::obey(packc& request)
{
    const int command = request.head.command;
    if (auto why = world.due("refuse", command))
        return refuse(*why);
    auto rule = world.rules.answers.find(command);
    if (rule == world.rules.answers.end() || world.due("forget", command)) {
        engine::flaw("The stand-in has no rule for the request %d", command);
        return acknowledge();
    }
    m_refused = false;
    rule->second(*this, request.body);
    // The session is checked after the rule has run, because a login rule may just have set it.
    if (session && !m_refused)
        for (auto& granted : world.rules.grantings)
            granted(*this, command);
}

void Client::acknowledge()
{
    ZQCMD_SC_SYSTEM_NULLOPSC nothing;
    if (m_request.sequence)
        reply(nothing);
}

void Client::enterGame()
{
    queued = false;
    // This must come before greet(), because tellChanges() does nothing until the player counts as
    // playing.
    session->entered = true;
    greet(true);
    ZQCMD_SC_ENTERGAME_FINISHSC entered;
    entered.result = world.due("refuse", entered.GetCommandID()) ? 1 : 0;
    push(entered);
}

void Client::push(PackBody& body)
{
    if (!isWithheld(body.CommandID()))
        send(body, 0);
}

// Returns whether a push is left out because the client can request the message (PushTiming::WhenAsked). The messages
// in kNews are always pushed, because the client wouldn't know when to request them.
bool Client::isWithheld(int command) const
{
    constexpr int kNews[] { ZQCMD_CSC_USERINFO_SYN, ZQCMD_CSC_MAIL_LIST, ZQCMD_CSC_MAIL_DELETE, ZQCMD_CSC_CHAT,
        ZQCMD_CSC_CHAT_LIST, ZQCMD_CSC_LEAGUE_ATTR_SYNC, ZQCMD_CSC_LEAGUE_PRAY_LIST, ZQCMD_JTJB_NEW_INFO_QUERY,
        ZQCMD_VMK_EXCHANGE_QUERY };
    // A message with the same command as the current request still goes out, since the client has
    // just asked for it.
    return world.pushTiming == PushTiming::WhenAsked && world.rules.answers.contains(command)
        && m_request.command != command && !std::ranges::count(kNews, command);
}

void Client::tellAgain()
{
    if (isPlaying())
        greet(false);
}

// After a reconnect, sends the player's whole state, and then the progress of the guide.
void Client::comeBack()
{
    greet(false);
    correctGuide(*this);
}

void Client::greet(bool isLogin)
{
    for (auto& [greeting, isOfLogin] : world.rules.greetings)
        if (isLogin || !isOfLogin)
            greeting(*this);
    tellChanges();
}

void Client::tellChanges()
{
    if (isPlaying())
        player().tellChanges(*this);
}

void Client::award(const Goods& reward)
{
    ZQCMD_SC_AWARD_TIPSC tip;
    for (auto& promised : reward) {
        // The tip shows what giveOne() returns, which may differ from what was promised.
        const auto [kind, count, id] = player().giveOne(promised);
        // Silver and gold share the type "money", so the last field tells them apart: 2 for gold,
        // 1 for everything else.
        if (auto type = kAwardTypes.find(kind); type != kAwardTypes.end())
            tip.awards.push_back({ type->second, count, id, uint8_t(kind == Kind::Gold ? 2 : 1) });
    }
    if (!tip.awards.empty())
        push(tip);
}

// Returns the next frame's sequence number, or a wrong one if a test command has asked for it.
uint16_t Client::number(int command)
{
    // Takes the next regular number. The numbers run from 0 to kUncounted - 1 and then start over.
    auto count = [this] {
        auto next = m_next;
        m_next = uint16_t((m_next + 1) % kUncounted);
        return next;
    };
    if (m_late)
        return *std::exchange(m_late, std::nullopt);
    if (world.due("repeat", command))
        return uint16_t(m_next - 1);
    if (world.due("skip", command))
        count();
    // Swaps two numbers. If 5 is next, 5 is put aside and this frame gets 6; the following frame
    // gets 5 and the one after it 7.
    if (world.due("reorder", command))
        m_late = count();
    return count();
}

void Client::send(PackBody& body, uint16_t sequence)
{
    int command = body.CommandID();
    auto head = m_request;
    head.command = uint16_t(command);
    head.sequence = sequence;
    // The buffer is reused by every send on this thread, so a packet that has to wait must be
    // copied out of it.
    thread_local std::vector<unsigned char> room(kRoom);
    auto length = unsigned(kPacketHead);
    encode(head, room.data() + sizeof(uint32_t), length);
    length = unsigned(kRoom - kPacketHead);
    body.Encode(room.data() + kPacketHead, length);
    length += kPacketHead;
    PutUInt32BE(room.data(), length);
    // Drops just over half of the body, while the length at the start keeps the full value. A
    // packet of 124 bytes, 100 of them body, shrinks by 51 to 73. An empty body costs the head its
    // last byte, so the packet is always too short.
    if (world.due("damage", command))
        length -= (length - kPacketHead) / 2 + 1;
    auto packet = std::span(room).first(length);
    if (m_holds)
        m_held.emplace_back(command, std::vector(packet.begin(), packet.end()));
    else
        sendPacket(command, packet);
}

void Client::sendHeld()
{
    // Must be cleared first, or the state that tellAgain() pushes would join the held packets
    // instead of going out ahead of them.
    m_holds = false;
    if (!m_held.empty() && world.pushTiming == PushTiming::AllFirst)
        tellAgain();
    for (auto& [command, packet] : std::exchange(m_held, {}))
        sendPacket(command, packet);
}

void Client::sendPacket(int command, std::span<const unsigned char> packet)
{
    std::vector<unsigned char> frame(kFrameHeadLength);
    bool compressed = packet.size() > kWorthCompressing;
    if (compressed) {
        // compressBound() gives the upper limit for the result. compress() then sets the size to
        // the bytes really used, and the frame is trimmed to that.
        auto size = compressBound(packet.size());
        frame.resize(kFrameHeadLength + size);
        compress(frame.data() + kFrameHeadLength, &size, packet.data(), packet.size());
        frame.resize(kFrameHeadLength + size);
    } else {
        frame.insert(frame.end(), packet.begin(), packet.end());
    }
    bool agreed = session && !session->key.empty();
    auto& key = agreed ? session->key : world.frameKey;
    // The head still names the proper key, so the client tries that one and fails. The sequence
    // number is taken here and not in send(), so that held packets are numbered in the order in
    // which they leave.
    bool wrong = world.due("miskey", command).has_value();
    closeFrame(frame, agreed ? FrameKey::session : FrameKey::configured, wrong ? "nobody has this key" : key,
        number(command), compressed);
    if (auto claimed = world.due("misframe", command))
        PutUInt32BE(frame.data(), uint32_t(std::stoul(*claimed)));
    Connection::send(frame);
}

}
