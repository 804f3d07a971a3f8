#pragma once

#include "network/DataPacket.h"
#include "network/Frames.h"

#include <bitset>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace CProto {
struct stEncryptInfo;
}

// Handles received packets, and makes the player wait for replies. Each call of `awaitReply` is followed by exactly one
// call of `replyCame`, even if the request fails. `replyCame` is called just before the reply is handled. By then,
// everything that the server sent earlier has been handled.
class PacketListener {
public:
    virtual void HandleDPs(DataPacket& packet) = 0; // handles a received packet, which is valid until this returns
    virtual void awaitReply() = 0;
    virtual void replyCame() = 0; // called on any thread; mustn't call DataPacketCache

protected:
    ~PacketListener() = default;
};

// All packets between the game and the socket thread: requests that are still to be sent or that wait for their reply,
// and received packets that the game hasn't handled yet.
class DataPacketCache {
public:
    static DataPacketCache* Instance();
    DataPacketCache();

    // Called by the game, on the main thread.
    void SetListener(PacketListener* listener) { m_listener = listener; } // call it before the first connection
    std::unique_ptr<DataPacket> CreateDP(uint16_t command, bool needReply);
    // While the connection is lost, requests are kept for the next connection. If the same request is sent again, the
    // repetition is dropped, unless the player waits for the reply.
    void SendDP(std::shared_ptr<DataPacket> packet, bool atFront = false);
    void HandleRecvDPs(); // called once a tick; passes all received packets to the listener

    // Whether a reply to this command is still to come, even if the player doesn't wait for it.
    bool isAwaited(int command) const;
    // The last request with this command that made the player wait. While a reply is handled, this is the request that
    // it answers. Null if there was none since the last logout.
    const CProto::packc* lastRequest(int command) const;
    // To be called when no reply can come any more. Drops all requests that expect a reply, and ends the player's wait.
    void dropUnansweredRequests();
    enum Lists { kBothLists, kReceived, kToSend };
    // Drops the packets in these lists, including those that `HandleRecvDPs` has yet to pass on.
    void ClearCache(Lists lists = kBothLists);
    bool isSeqWrong(); // whether a frame from the server was missing or out of order
    void resetSeq();

    // The text's first 18 characters become the key that encrypts frames until client and server have agreed on a
    // session key. A text that's too short for a key is ignored.
    void SetPublicKey(std::string_view text);
    // Takes the server's half of the key agreement, which comes with the login reply, and sends the client's half ahead
    // of all waiting requests. From then on, frames are encrypted with the session key, except for the commands that
    // the server lists.
    void AgreeOnKey(const CProto::stEncryptInfo& offer);

    // Used by SocketThread.
    std::function<void()> wakeUp = [] {}; // called on the main thread when there's data to send, or room to receive
    std::function<bool()> isConnected = [] { return false; }; // whether requests can be sent; called on the main thread
    // Writes the next request into `frame`. If there is no request, `frame` becomes empty. Returns false if the key for
    // the request is missing.
    bool NextFrame(std::vector<unsigned char>& frame);
    void FrameSent(); // to be called when the frame from `NextFrame` has been sent completely
    void CreateDpFromStream(std::span<unsigned char> frame);
    void CreateLocalDP(uint16_t command, std::string_view data);
    void dropLocalDPs(); // drops unhandled local packets; called when a connection is ended
    bool NeedSendData();
    // Whether too many packets wait for the game, so that no more should be read for now. `wakeUp` is called when the
    // game has taken them.
    bool isFull();

private:
    using Packets = std::list<std::shared_ptr<DataPacket>>;

    const std::string& keyOf(FrameKey type) const;
    bool repeatsQueued(DataPacket& request);
    bool matchReply(DataPacket& packet);
    void checkSequence(uint16_t sequence, uint16_t command);
    void replyCame();

    PacketListener* m_listener = nullptr;
    // Used only by the main thread.
    Packets m_batch; // packets taken off m_recvList that are still to be handled
    uint16_t m_nextSeqNo = 1;
    std::set<std::pair<uint16_t, uint16_t>> m_awaited; // sequence numbers and commands of unanswered requests
    std::map<int, std::shared_ptr<DataPacket>> m_lastRequests; // by command
    std::shared_ptr<DataPacket> m_answered; // the request whose reply is being handled

    FrameOpener m_opener; // used only by the socket thread

    // The two mutexes are never held together, and neither is held while a packet is handled.
    std::mutex m_recvMutex;
    Packets m_recvList;
    size_t m_waiting = 0; // number of packets in m_recvList; large ones count several times
    int m_seqNum = -1, m_seqNumLast = -1; // -1: the order of the server's frames isn't checked
    bool m_seqWrong = false;

    std::mutex m_sendMutex;
    Packets m_sendList;
    std::shared_ptr<DataPacket> m_sending;
    std::string m_publicKey, m_sessionKey;
    std::bitset<0x10000> m_keepsPublicKey; // for each command, whether it's always encrypted with the public key
};
