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

// The game's side of the packets: it handles them, and makes the player wait for replies. Each `awaitReply` is followed
// by exactly one `replyCame`, whatever becomes of the request. A reply ends the wait just before it's handled, so
// everything that the server sent earlier has been handled by then.
class PacketListener {
public:
    virtual void HandleDPs(DataPacket& packet) = 0; // a received packet, valid until this returns
    virtual void awaitReply() = 0;
    virtual void replyCame() = 0; // called on any thread; mustn't call the cache

protected:
    ~PacketListener() = default;
};

// All packets between the game and the socket thread: those to be sent, those that wait for their reply, and received
// ones that the game hasn't handled yet.
class DataPacketCache {
public:
    static DataPacketCache* Instance();
    DataPacketCache();

    // The game's side, main thread
    void SetListener(PacketListener* listener) { m_listener = listener; } // to be set before the first connection
    std::unique_ptr<DataPacket> CreateDP(uint16_t command, bool needReply);
    void SendDP(std::unique_ptr<DataPacket> packet, bool atFront = false);
    void HandleRecvDPs(); // once a tick: passes everything that has arrived to the listener

    bool isAwaited(int command) const; // whether a reply is still to come, even if the player doesn't wait for it
    void loseAnswers(); // the missing replies will never come: drops their requests and ends all waiting
    enum Lists { kBothLists, kReceived, kToSend };
    void ClearCache(Lists lists = kBothLists); // called by a handler, it also drops the rest of the tick's packets
    bool isSeqWrong(); // a frame from the server was missing or out of order
    void resetSeq();

    // The text's first 18 characters become the key that encrypts frames until client and server have agreed on a
    // session key. A text that's too short for a key is ignored.
    void SetPublicKey(std::string_view text);
    // Call it with the server's half of the key agreement, which comes with the login reply. Sends ours ahead of all
    // waiting requests, and encrypts by the new rules from then on.
    void AgreeOnKey(const CProto::stEncryptInfo& offer);

    // The socket thread's side
    std::function<void()> wakeUp = [] {}; // called on the main thread when there's data to send, or room to receive
    // The next request as a frame; empty when there is none. False when there's no key for it.
    bool NextFrame(std::vector<unsigned char>& frame);
    void FrameSent(); // the frame from `NextFrame` has been sent completely
    void CreateDpFromStream(std::span<unsigned char> frame);
    void CreateLocalDP(uint16_t command, std::string_view data);
    void dropLocalDPs(); // drops the unhandled ones of a connection that has been ended
    bool NeedSendData();
    bool isFull(); // the game is so far behind that nothing more should be read; `wakeUp` tells when it has caught up

private:
    using Packets = std::list<std::shared_ptr<DataPacket>>;

    const std::string& keyOf(FrameKey type) const;
    bool matchReply(uint16_t sequence);
    void checkSequence(uint16_t sequence, uint16_t command);
    void replyCame();

    PacketListener* m_listener = nullptr;
    // Main thread
    Packets m_batch; // taken off m_recvList, still to be handled
    uint16_t m_nextSeqNo = 1;
    std::set<std::pair<uint16_t, uint16_t>> m_awaited; // sequence numbers and commands of unanswered requests

    FrameOpener m_opener; // socket thread

    // The two mutexes are never held together, and neither is held while a packet is handled.
    std::mutex m_recvMutex;
    Packets m_recvList;
    size_t m_waiting = 0; // packets in m_recvList; large ones count several times
    int m_seqNum = -1, m_seqNumLast = -1; // -1: the order of the server's frames isn't checked
    bool m_seqWrong = false;

    std::mutex m_sendMutex;
    Packets m_sendList;
    std::shared_ptr<DataPacket> m_sending;
    std::string m_publicKey, m_sessionKey;
    std::bitset<0x10000> m_keepsPublicKey; // indexed by command
};
