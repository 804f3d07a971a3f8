#pragma once

#include "network/protocol/codec.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>
#include <zlib.h>

// The wire format, the same in both directions: a series of frames, each with a head and one packet. Servers may
// compress a packet before they encrypt it. The client never compresses packets.

enum class FrameKey : uint8_t { none, configured, session };
constexpr size_t kFrameKeyLength = 16; // further characters of a key are ignored

struct FrameHead {
    uint32_t length = 0; // bytes in the frame, including this head
    uint16_t sequence = 0; // the server numbers its frames from 0 to 65534; the client always sends 0
    uint8_t reserved = 0;
    uint8_t flags = 0; // upper 4 bits: 1 if the packet is compressed; lower 4 bits: its FrameKey

    void fields(auto& c) { c(length, sequence, reserved, flags); }

    int compression() const { return flags >> 4; }
    FrameKey key() const { return FrameKey(flags & 15); }
    static FrameHead of(std::span<const unsigned char> frame); // the frame must have at least 8 bytes
};

constexpr size_t kFrameHeadLength = 8;
constexpr uint16_t kUncounted = 0xFFFF; // sequence number of a frame that the server doesn't count
constexpr size_t kLargestSentFrame = 0x10000;
constexpr size_t kLargestCiphered = 0x10000; // size of the encrypted packet in a received frame
constexpr size_t kLargestPacket = 0x30000; // size of a received packet after decryption and decompression

// AES-128 in CFB-128 mode, with one deviation that the servers share: the rounds of encryption use the round keys of
// decryption. Each frame is encrypted independently. The key must have 16 bytes; more are ignored.
void encipher(std::string_view key, std::span<unsigned char> data);
void decipher(std::string_view key, std::span<unsigned char> data);

// Completes a frame: encrypts the packet, which the caller has written behind the space for the head, and writes the
// head.
void closeFrame(std::span<unsigned char> frame, FrameKey type, std::string_view key, uint16_t sequence = 0,
    bool compressed = false);

// Decrypts and decompresses the packet in a frame.
class FrameOpener {
public:
    FrameOpener();
    ~FrameOpener();
    FrameOpener(const FrameOpener&) = delete;
    FrameOpener& operator=(const FrameOpener&) = delete;

    // Decrypts the frame in place and returns its packet, or an empty span if the frame can't be read. The packet is
    // valid until the next call.
    std::span<const unsigned char> open(std::span<unsigned char> frame, std::string_view key);

private:
    std::span<const unsigned char> inflated(std::span<unsigned char> data);

    z_stream m_stream {}; // kept, so that its memory is allocated only once
    std::vector<unsigned char> m_inflated;
};

// Cuts a stream into frames.
class FrameCutter {
public:
    // Calls `take` for each frame that is now complete. Returns false if a frame claims an impossible length, after
    // which the stream can't be read any more.
    bool append(std::span<const unsigned char> data, const std::function<void(std::span<unsigned char>)>& take);
    void clear() { m_data.clear(); }

private:
    std::vector<unsigned char> m_data; // the beginning of a frame that isn't complete yet
};
