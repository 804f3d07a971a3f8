/*
 * Carries packets between the main thread and the socket thread through two lists, each with its
 * own mutex. `SendDP` queues a request; the socket thread takes it with `NextFrame`, which encodes
 * and encrypts it, and then reports with `FrameSent`. A request with a sequence number stays
 * queued until `matchReply` pairs it with its reply. Received frames go through
 * `CreateDpFromStream` into the other list, from which `HandleRecvDPs` passes them to the listener
 * on the main thread.
 */
#include "network/DataPacketCache.h"

#include "engine/base/log.h"
#include "network/protocol/LoginMessages.h"
#include "network/Qfdh.h"

#include <algorithm>

using namespace CProto;
using engine::log;

namespace {

constexpr uint16_t kLogin = ZQCMD_CSC_LOGINSC::GetCommandID();
constexpr uint16_t kGameServerLogin = ZQCMD_CSC_GSLOGINSC::GetCommandID();
constexpr uint16_t kLastSeqNo = 65530;
constexpr size_t kPublicKeyLength = 18;
constexpr size_t kEncodeRoom = 0x10000; // size of the buffer in which a packet is encoded
constexpr size_t kMostWaiting = 500; // with this many unhandled packets, reading stops; normally there are far fewer
constexpr size_t kMuchContent = 0x2000;

// Encodes the request, and leaves space for the frame's head in front. Returns nothing if the request is too large.
std::vector<unsigned char> encoded(packc& request)
{
    std::vector<unsigned char> frame(kFrameHeadLength + kEncodeRoom);
    // `Encode` takes the available room in `length` and leaves the used size there, so the buffer
    // starts at full size and is cut afterwards.
    auto length = unsigned(kEncodeRoom);
    try {
        request.Encode(frame.data() + kFrameHeadLength, length);
    } catch (const EncodeError&) {
        return {};
    }
    if (kFrameHeadLength + length > kLargestSentFrame)
        return {};
    frame.resize(kFrameHeadLength + length);
    return frame;
}

}

DataPacketCache* DataPacketCache::Instance()
{
    static auto* packets = new DataPacketCache; // never destroyed, since the socket thread may still use it at exit
    return packets;
}

DataPacketCache::DataPacketCache()
{
    // Before any key agreement, login alone goes out with the public key. Other commands need the
    // session key, so `NextFrame` holds them back while that is empty. `AgreeOnKey` replaces this
    // table.
    m_keepsPublicKey.set(kLogin);
}

std::unique_ptr<DataPacket> DataPacketCache::CreateDP(uint16_t command, bool needReply)
{
    auto packet = std::make_unique<DataPacket>();
    auto& request = packet->m_clientPacket;
    packet->m_body.reset(new unsigned char[PackcHelper::GetBodySize(command)]);
    request.Init(command, packet->m_body.get());
    packet->m_cmd = command;
    if (needReply) {
        packet->m_seqno = m_nextSeqNo;
        // Numbers run from 1 to 65530 and then start at 1 again. 0 is skipped, since it marks a
        // packet without a reply.
        m_nextSeqNo = m_nextSeqNo == kLastSeqNo ? 1 : m_nextSeqNo + 1;
    }
    request.head.session_id = DataPacket::GetSessionId();
    request.head.guid = DataPacket::GetGuid();
    request.head.sequence = packet->m_seqno;
    log("CREATE DP CMD[%d]  UIN[%d] SEQNO[%d]", command, int(DataPacket::GetSessionId() != 0), packet->m_seqno);
    return packet;
}

void DataPacketCache::SendDP(std::shared_ptr<DataPacket> packet, bool atFront)
{
    // The search for repetitions encodes queued requests again, so it's done only while
    // disconnected, when the queue can grow.
    if (!packet || (!isConnected() && repeatsQueued(*packet)))
        return;
    // Requests without a number are entered too, as 0 and their command, so that `isAwaited` also
    // knows about replies for which the player doesn't wait.
    m_awaited.emplace(packet->m_seqno, packet->m_cmd);
    if (packet->m_seqno)
        m_lastRequests[packet->m_cmd] = packet;
    if (packet->m_seqno && m_listener) // before queueing the request, since its reply may come at once
        m_listener->awaitReply();
    {
        std::lock_guard lock(m_sendMutex);
        m_sendList.insert(atFront ? m_sendList.begin() : m_sendList.end(), std::move(packet));
    }
    wakeUp();
}

// Whether the same request is already waiting to be sent, and the player doesn't wait for its reply. Screens keep
// polling while the connection is lost. If all these requests were kept, the server would get hours of them at once.
bool DataPacketCache::repeatsQueued(DataPacket& request)
{
    std::lock_guard lock(m_sendMutex);
    return !request.m_seqno && std::ranges::any_of(m_sendList, [&](auto& packet) {
        // The encoded form includes the head, so a request queued under another session id or guid
        // doesn't count as the same.
        return packet->m_cmd == request.m_cmd && encoded(packet->m_clientPacket) == encoded(request.m_clientPacket);
    });
}

bool DataPacketCache::NeedSendData()
{
    std::lock_guard lock(m_sendMutex);
    return std::ranges::any_of(m_sendList, [](auto& packet) { return packet->m_needSend; });
}

bool DataPacketCache::NextFrame(std::vector<unsigned char>& frame)
{
    std::lock_guard lock(m_sendMutex);
    frame.clear();
    m_sending.reset();
    for (auto place = m_sendList.begin(); place != m_sendList.end();) {
        auto packet = *place;
        // This one was sent already and stays in the list only for `matchReply`.
        if (!packet->m_needSend) {
            ++place;
            continue;
        }
        frame = encoded(packet->m_clientPacket);
        if (frame.empty()) {
            log("CMD[%d] SEQNO[%d] is too large to be sent", packet->m_cmd, packet->m_seqno);
            place = m_sendList.erase(place);
            // Ends the wait that `SendDP` began. The listener is called with m_sendMutex locked
            // here, so a call back into the cache could deadlock.
            if (packet->m_seqno)
                replyCame();
            continue;
        }
        auto type = m_keepsPublicKey[packet->m_cmd] ? FrameKey::configured : FrameKey::session;
        auto& key = keyOf(type);
        if (key.size() < kFrameKeyLength) {
            log("CMD[%d] can't be sent yet: its key is missing", packet->m_cmd);
            // The request stays first in line, and those behind it wait too, which keeps their
            // order. `frame` holds the unencrypted request at this point, so the caller mustn't
            // send it.
            return false;
        }
        closeFrame(frame, type, key);
        log("DP socket send : cmd[%d] size[%d] seq[%d] compress[%d] encrypt[%d]", packet->m_cmd, frame.size(),
            packet->m_seqno, 0, type);
        // Remembers the packet rather than its place, because the main thread may insert or clear
        // packets before `FrameSent` is called.
        m_sending = packet;
        return true;
    }
    return true;
}

void DataPacketCache::FrameSent()
{
    std::lock_guard lock(m_sendMutex);
    auto place = std::ranges::find(m_sendList, std::exchange(m_sending, nullptr));
    if (place == m_sendList.end())
        return; // the queue was cleared while the frame was being sent
    if ((*place)->m_seqno)
        (*place)->m_needSend = false;
    else
        m_sendList.erase(place);
}

void DataPacketCache::CreateDpFromStream(std::span<unsigned char> frame)
{
    auto head = FrameHead::of(frame);
    std::string key;
    {
        std::lock_guard lock(m_sendMutex);
        // Copied under the lock, since the main thread may replace the key while the frame is
        // being deciphered.
        key = keyOf(head.key());
    }
    auto bytes = m_opener.open(frame, key);
    if (bytes.empty())
        return;

    auto packet = std::make_shared<DataPacket>();
    auto& reply = packet->m_serverPacket;
    try {
        // The head is decoded first because its command determines how much memory the body needs.
        // The second pass reads the whole packet from the start, so `left` is set again.
        auto left = unsigned(bytes.size());
        reply.DecodeHead(bytes.data(), left);
        packet->m_body.reset(new unsigned char[PacksHelper::GetBodySize(reply.head.command)]);
        reply.Init(reply.head.command, packet->m_body.get());
        left = unsigned(bytes.size());
        reply.Decode(bytes.data(), left);
    } catch (const std::exception&) {
        log("Dropped CMD[%d]: its content can't be read", reply.head.command);
        return;
    }
    packet->m_cmd = reply.head.command;
    packet->m_seqno = reply.head.sequence;

    // This locks m_sendMutex, so it has to finish before m_recvMutex is locked.
    bool wanted = matchReply(*packet);
    std::lock_guard lock(m_recvMutex);
    // Unwanted replies are counted as well, or their absence would look like a gap. A frame that
    // was dropped further up isn't counted, so the next counted one shows a gap.
    checkSequence(head.sequence, packet->m_cmd);
    log("commad = %d, sequence = %d, seqNum_last = %d, seqNum = %d", packet->m_cmd, packet->m_seqno, m_seqNumLast,
        m_seqNum);
    if (!wanted)
        return;
    m_recvList.push_back(std::move(packet));
    // Large packets fill the quota faster: one of 20000 bytes counts as 1 + 20000 / 8192 = 3.
    m_waiting += 1 + bytes.size() / kMuchContent;
}

bool DataPacketCache::isFull()
{
    std::lock_guard lock(m_recvMutex);
    return m_waiting >= kMostWaiting;
}

// Whether the game wants the packet. It wants every push, but a reply only while the request still waits for it.
bool DataPacketCache::matchReply(DataPacket& packet)
{
    if (packet.m_seqno == 0)
        return true;
    std::lock_guard lock(m_sendMutex);
    auto request = std::ranges::find_if(
        m_sendList, [&](auto& sent) { return sent->m_seqno == packet.m_seqno && !sent->m_needSend; });
    if (request == m_sendList.end())
        return false;
    // The reply now keeps its request alive, so `lastRequest` can still return it while the reply
    // is handled.
    packet.m_request = std::move(*request);
    m_sendList.erase(request);
    return true;
}

// The caller must hold m_recvMutex. The reply to the game server login sets the starting number,
// and nothing is checked before it. If that number is 7, the next must be 8; a 9 sets m_seqWrong,
// which stays set until `resetSeq`. After kUncounted - 1 comes 0.
void DataPacketCache::checkSequence(uint16_t sequence, uint16_t command)
{
    if (sequence == kUncounted)
        return;
    if (command == kGameServerLogin) {
        m_seqNumLast = m_seqNum = sequence;
    } else if (m_seqNum != -1) {
        m_seqNumLast = std::exchange(m_seqNum, sequence);
        if (m_seqNum != (m_seqNumLast + 1) % kUncounted)
            m_seqWrong = true;
    }
}

bool DataPacketCache::isSeqWrong()
{
    std::lock_guard lock(m_recvMutex);
    return m_seqWrong;
}

void DataPacketCache::resetSeq()
{
    std::lock_guard lock(m_recvMutex);
    m_seqNum = m_seqNumLast = -1;
    m_seqWrong = false;
}

// These packets have no number, so they end no wait, and they don't add to m_waiting.
// `dropLocalDPs` recognizes them by their data, so one with empty data would survive it.
void DataPacketCache::CreateLocalDP(uint16_t command, std::string_view data)
{
    auto packet = std::make_shared<DataPacket>();
    packet->m_cmd = command;
    packet->m_localData = data;
    log("......Create Reconnect dp......");
    std::lock_guard lock(m_recvMutex);
    m_recvList.push_back(std::move(packet));
}

void DataPacketCache::dropLocalDPs()
{
    auto isLocal = [](auto& packet) { return !packet->m_localData.empty(); };
    m_batch.remove_if(isLocal);
    std::lock_guard lock(m_recvMutex);
    m_recvList.remove_if(isLocal);
}

void DataPacketCache::HandleRecvDPs()
{
    size_t waited;
    {
        std::lock_guard lock(m_recvMutex);
        // Taking the whole list at once keeps the lock short. The handlers then run without a lock
        // and may send requests or clear the cache.
        m_batch.splice(m_batch.end(), m_recvList);
        waited = std::exchange(m_waiting, 0);
    }
    // The socket thread stops reading at this amount, so it has to be told that there's room
    // again.
    if (waited >= kMostWaiting)
        wakeUp();
    while (!m_batch.empty()) {
        // The packet leaves the batch before it's handled, so the loop stays valid if the handler
        // calls `ClearCache`.
        auto packet = std::move(m_batch.front());
        m_batch.pop_front();
        // A numbered reply is identified by its number alone. With number 0 the command must match
        // too: a push with command C removes only the entry (0, C).
        std::erase_if(m_awaited, [&](auto& request) {
            return request.first == packet->m_seqno && (packet->m_seqno || request.second == packet->m_cmd);
        });
        if (packet->m_seqno)
            replyCame();
        m_answered = packet->m_request;
        if (m_listener)
            m_listener->HandleDPs(*packet);
        m_answered = nullptr;
    }
}

void DataPacketCache::ClearCache(Lists lists)
{
    if (lists != kToSend) {
        std::lock_guard lock(m_recvMutex);
        m_batch.splice(m_batch.end(), m_recvList);
        // The requests of these replies have already left m_sendList, so `dropUnansweredRequests`
        // can't end their waits.
        for (auto& packet : m_batch)
            if (packet->m_seqno)
                replyCame();
        m_batch.clear();
        m_waiting = 0;
        // Reading may have paused because the list was full. m_recvMutex is still locked, so
        // `wakeUp` mustn't call `isFull` directly.
        wakeUp();
    }
    if (lists != kReceived) {
        // It locks m_sendMutex itself, so it must run before the lock below.
        dropUnansweredRequests();
        m_lastRequests.clear();
        std::lock_guard lock(m_sendMutex);
        m_sendList.clear();
    }
    resetSeq();
}

bool DataPacketCache::isAwaited(int command) const
{
    return std::ranges::any_of(m_awaited, [=](auto& request) { return request.second == command; });
}

const packc* DataPacketCache::lastRequest(int command) const
{
    // If requests 5 and 6 have the same command, m_lastRequests holds 6, but while the reply to 5
    // is handled, this returns 5. The cache keeps ownership of the result.
    if (m_answered && m_answered->m_cmd == command)
        return &m_answered->m_clientPacket;
    auto request = m_lastRequests.find(command);
    return request == m_lastRequests.end() ? nullptr : &request->second->m_clientPacket;
}

void DataPacketCache::dropUnansweredRequests()
{
    m_awaited.clear();
    std::lock_guard lock(m_sendMutex);
    auto isLost = [](auto& packet) {
        if (packet->m_seqno)
            log("CMD[%d] SEQNO[%d] is dropped: its reply can't come any more", packet->m_cmd, packet->m_seqno);
        return packet->m_seqno != 0;
    };
    // One call for each dropped request, to balance its `awaitReply`.
    for (auto left = std::erase_if(m_sendList, isLost); left > 0; --left)
        replyCame();
}

void DataPacketCache::replyCame()
{
    if (m_listener)
        m_listener->replyCame();
}

// The caller must hold m_sendMutex, since both keys can change on the main thread.
const std::string& DataPacketCache::keyOf(FrameKey type) const
{
    return type == FrameKey::session ? m_sessionKey : m_publicKey;
}

void DataPacketCache::SetPublicKey(std::string_view text)
{
    // The text ends at its first zero byte, or after 18 characters if there's none before.
    text = text.substr(0, std::min(text.find('\0'), kPublicKeyLength));
    if (text.size() < kFrameKeyLength) {
        log("The new frame key is too short: keeping the old one");
        return;
    }
    std::lock_guard lock(m_sendMutex);
    m_publicKey = text;
}

void DataPacketCache::AgreeOnKey(const stEncryptInfo& offer)
{
    Qfdh agreement(offer.prime, offer.generator);
    auto sessionKey = agreement.shareKey(offer.server_public);
    // This request bypasses `SendDP`, so `isAwaited` and `lastRequest` don't know it, and
    // `awaitReply` has to be called here.
    auto packet = CreateDP(ZQCMD_CSC_PUBLICYCS::GetCommandID(), true);
    packet->m_clientPacket.GetZQCMD_CSC_PUBLICYCS()->client_public = agreement.publicValue();
    if (m_listener)
        m_listener->awaitReply();
    {
        // Key, command table and request change under one lock, so the socket thread can't combine
        // a new key with the old table. Requests still in the queue are affected too, since
        // `NextFrame` encrypts them only when their turn comes.
        std::lock_guard lock(m_sendMutex);
        if (sessionKey.size() >= kFrameKeyLength)
            m_sessionKey = sessionKey;
        m_keepsPublicKey.reset();
        for (auto command : offer.fixed_key_cmds)
            m_keepsPublicKey.set(command);
        m_sendList.push_front(std::move(packet));
    }
    wakeUp();
}
