#pragma once

#include "network/DataPacket.h"
#include "network/Frames.h"

#include <bitset>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace CProto {
struct stEncryptInfo;
}

// What the packets ask of the rest of the program. The player waits while replies are awaited: each `awaitReply` is
// followed by exactly one `replyCame`, whatever becomes of the request. An answer ends the wait when its turn to be
// handled has come, and so has what the server said before it.
class PacketListener {
public:
    virtual void HandleDPs(DataPacket& packet) = 0; // a received packet, which lives until this returns
    virtual void awaitReply() = 0;
    virtual void replyCame() = 0; // on any thread; mustn't call the cache

protected:
    ~PacketListener() = default;
};

// All packets between the game and the socket thread: those to be sent, those that wait for their reply, and those
// that the game hasn't handled yet.
//
//     auto packet = cache->CreateDP(622, true);
//     packet->GetClientPacket().GetZQCMD_CSC_PET_CALLCS()->petId = 7;
//     cache->SendDP(std::move(packet));
class DataPacketCache {
public:
    static DataPacketCache* Instance();
    DataPacketCache();

    // The game's side, main thread
    void SetListener(PacketListener* listener) { m_listener = listener; } // before the first connection
    std::unique_ptr<DataPacket> CreateDP(uint16_t command, bool needReply);
    void SendDP(std::unique_ptr<DataPacket> packet, bool atFront = false);
    void HandleRecvDPs(); // once a tick: all that has arrived goes to the listener

    bool isAwaited(int command) const; // an answer to it, whether the player waits for it or not
    void loseAnswers(); // those that haven't come yet never will: forgets the requests, and awaits nothing
    enum Lists { kBothLists, kReceived, kToSend };
    void ClearCache(Lists lists = kBothLists); // a handler that calls it is the tick's last
    bool isSeqWrong(); // the server's frames don't follow one another
    void resetSeq();

    // The first 18 characters are the key that ciphers frames until client and server have agreed on another one. A
    // text that is too short for a key changes nothing.
    void SetPublicKey(std::string_view text);
    // The server's part of the key agreement has come with the login reply: sends ours, ahead of all that waits, and
    // keeps to the new rules from then on.
    void AgreeOnKey(const CProto::stEncryptInfo& offer);

    // The socket thread's side
    std::function<void()> wakeUp = [] {}; // called on the main thread when there's something to send, or room again
    // The next request as a frame; empty when there is none. False when there's no key for it.
    bool NextFrame(std::vector<unsigned char>& frame);
    void FrameSent(); // the last one is out
    void CreateDpFromStream(std::span<unsigned char> frame);
    void CreateLocalDP(uint16_t command, std::string_view data);
    void dropLocalDPs(); // what they tell is no longer so
    bool NeedSendData();
    bool isFull(); // so much waits for the game that nothing more should be read; `wakeUp` follows

private:
    using Packets = std::list<std::shared_ptr<DataPacket>>;

    const std::string& keyOf(FrameKey type) const;
    bool matchReply(uint16_t sequence);
    void checkSequence(uint16_t sequence, uint16_t command);
    void replyCame();

    PacketListener* m_listener = nullptr;
    // Main thread
    Packets m_batch; // taken off m_recvList
    uint16_t m_nextSeqNo = 1;
    std::set<std::pair<uint16_t, uint16_t>> m_awaited; // numbers and commands of what isn't answered yet

    FrameOpener m_opener; // socket thread

    // Never held both, and never while a packet is handled.
    std::mutex m_recvMutex;
    Packets m_recvList;
    size_t m_waiting = 0; // packets in it; those with much content count several times
    int m_seqNum = -1, m_seqNumLast = -1; // -1: the server's frames aren't compared
    bool m_seqWrong = false;

    std::mutex m_sendMutex;
    Packets m_sendList;
    std::shared_ptr<DataPacket> m_sending;
    std::string m_publicKey, m_sessionKey;
    std::bitset<0x10000> m_keepsPublicKey; // by command
};
