#pragma once

#include "network/protocol/packet.h"

#include <memory>
#include <string>

// One command on its way: a request from the game to the server, a reply or push from the server to the game, or a
// local packet, with which the connection itself notifies the game.
class DataPacket {
public:
    CProto::packc& GetClientPacket() { return m_clientPacket; } // used if this is a request
    CProto::packs& GetServerPacket() { return m_serverPacket; } // used if this is a received packet
    uint16_t GetCmd() const { return m_cmd; }
    uint16_t GetSeqNo() const { return m_seqno; } // 0: no reply is expected

    // The session id and the player's guid are written into the head of every new request. Call these functions only on
    // the main thread.
    static void SetSessionId(uint32_t id) { s_sessionId = id; }
    static uint32_t GetSessionId() { return s_sessionId; }
    static void SetGuid(uint64_t guid) { s_guid = guid; }
    static uint64_t GetGuid() { return s_guid; }

private:
    friend class DataPacketCache;

    // Memory for the bodies of the two packets below. It's declared before them, so that it's destroyed after them.
    std::unique_ptr<unsigned char[]> m_body;
    CProto::packc m_clientPacket;
    CProto::packs m_serverPacket;
    std::string m_localData;
    std::shared_ptr<DataPacket> m_request; // if this is a reply, the request that it answers
    uint16_t m_cmd = 0;
    uint16_t m_seqno = 0;
    bool m_needSend = true;

    static inline uint32_t s_sessionId = 0;
    static inline uint64_t s_guid = 0;
};
