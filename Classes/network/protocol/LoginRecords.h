#pragma once
#include "codec.h"

// Records of the login messages.
namespace CProto {

// Versions of the client's data files. The position of a version says which file it's for.
struct stDataVersion {
    Array<uint32_t, 16, uint16_t> versions;
    Array<uint32_t, 64, uint16_t> extra_versions;

    void fields(auto& c) { c(versions, extra_versions); }
};

// Identifies the account that logs in.
struct stLoginInfo {
    using Length = uint32_t;
    Text<1024, uint16_t> account;
    Text<1024, uint16_t> token; // proves that the player owns the account
    Text<1024, uint16_t> timestamp;
    Text<64, uint16_t> platform;
    Text<64, uint16_t> channel;
    Text<64, uint16_t> publisher;
    proto_string<> client_version;

    void fields(auto& c)
    {
        c(account, token);
        // An empty timestamp isn't sent, and nothing in the data shows whether a timestamp was sent. To decode a record
        // with a timestamp, put any text into `timestamp` first.
        if (!timestamp.empty())
            c(timestamp);
        c(platform, channel, publisher, client_version);
    }
};

// Further data that the game server needs for a login.
struct stGSLoginInfo {
    using Length = uint32_t;
    Text<1024, uint16_t> pf;
    Text<1024, uint16_t> pay_token;
    Text<1024, uint16_t> sid;
    stDataVersion data_version;
    uint8_t reconnect = 0; // 1: the client logs in again after a lost connection
    proto_string<> carrier;
    proto_string<> network_status;
    proto_string<> client_version;
    proto_string<> device_type;
    Text<64> push_token;
    Text<64> push_account;

    void fields(auto& c)
    {
        c(pf, pay_token, sid, data_version, reconnect);
        c(carrier, network_status, client_version, device_type, push_token, push_account);
    }
};

// The server's side of the Diffie-Hellman key agreement. Numbers are big-endian bytes.
struct stEncryptInfo {
    using Length = uint32_t;
    Text<1024, uint16_t> server_public;
    Text<1024, uint16_t> prime;
    Text<1024, uint16_t> generator;
    Array<uint16_t, 1024, uint16_t> fixed_key_cmds; // commands that are always encrypted with the configured key

    void fields(auto& c) { c(server_public, prime, generator, fixed_key_cmds); }
};

// A partition: one of the game's worlds.
struct stPartInfo {
    using Length = uint16_t;
    uint16_t part_id = 0;
    Text<64, uint16_t> name;
    uint8_t state = 0;
    uint8_t new_flag = 0;
    uint8_t pick_flag = 0; // 1: the partition is recommended
    uint8_t skip_flag = 0; // 1: the partition isn't preselected
    uint8_t tag_flag = 0;

    void fields(auto& c) { c(part_id, name, state, new_flag, pick_flag, skip_flag, tag_flag); }
};

struct stLoginRetInfo {
    using Length = uint32_t;
    Text<64, uint16_t> sid;
    Array<stPartInfo, 64, uint16_t> parts;
    Array<uint32_t, 64, uint16_t> last_part_ids; // partitions where the account has played before

    void fields(auto& c) { c(sid, parts, last_part_ids); }
};

// One game server of a partition.
struct stConnectInfo {
    Text<64, uint16_t> host;
    uint16_t port = 0;

    void fields(auto& c) { c(host, port); }
};

struct stDispatchRetInfo {
    using Length = uint32_t;
    uint16_t dispatch_value = 0;
    Array<stConnectInfo, 64, uint16_t> servers;
    uint64_t guid = 0; // the player's id in this partition

    void fields(auto& c) { c(dispatch_value, servers, guid); }
};

struct stGSLoginRetInfo {
    using Length = uint32_t;
    uint8_t account_state = 0; // 0: the account has no character yet

    void fields(auto& c) { c(account_state); }
};

}
