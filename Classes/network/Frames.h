#pragma once

#include "network/protocol/codec.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>
#include <zlib.h>

// What crosses the connection in both directions: frames, each a head and one packet. The packet may be compressed,
// which only servers do, and is then ciphered.

enum class FrameKey : uint8_t { none, configured, session };
constexpr size_t kFrameKeyLength = 16; // what's behind it in a key's text doesn't count

struct FrameHead {
    uint32_t length = 0; // of the frame, head included
    uint16_t sequence = 0; // the server counts its frames from 0 to 65534; the client doesn't
    uint8_t reserved = 0;
    uint8_t flags = 0; // upper half: 1 = compressed; lower half: the key

    void fields(auto& c) { c(length, sequence, reserved, flags); }

    int compression() const { return flags >> 4; }
    FrameKey key() const { return FrameKey(flags & 15); }
    static FrameHead of(std::span<const unsigned char> frame); // of at least 8 bytes
};

constexpr size_t kFrameHeadLength = 8;
constexpr uint16_t kUncounted = 0xFFFF; // a frame outside the sequence
constexpr size_t kLargestSentFrame = 0x10000;
constexpr size_t kLargestCiphered = 0x10000; // payload of a received frame
constexpr size_t kLargestPacket = 0x30000; // received, in the clear

// AES-128 in CFB-128 mode, but for one thing that peers rely on: blocks run through the rounds of encryption with the
// round keys of decryption. Every frame starts anew. The key has at least 16 bytes.
void encipher(std::string_view key, std::span<unsigned char> data);
void decipher(std::string_view key, std::span<unsigned char> data);

// Makes a frame of a packet that stands behind room for the head.
void closeFrame(std::span<unsigned char> frame, FrameKey type, std::string_view key, uint16_t sequence = 0,
    bool compressed = false);

// Takes the packet out of a frame.
class FrameOpener {
public:
    FrameOpener();
    ~FrameOpener();
    FrameOpener(const FrameOpener&) = delete;
    FrameOpener& operator=(const FrameOpener&) = delete;

    // Empty when the frame can't be read. Works in the frame's own bytes; the packet is good until the next call.
    std::span<const unsigned char> open(std::span<unsigned char> frame, std::string_view key);

private:
    std::span<const unsigned char> inflated(std::span<unsigned char> data);

    z_stream m_stream {}; // its memory serves all frames
    std::vector<unsigned char> m_inflated;
};

// Cuts a stream into frames.
class FrameCutter {
public:
    // Gives each frame that is complete now. False when no frame can have the length that one claims: from there on
    // the stream has no meaning.
    bool append(std::span<const unsigned char> data, const std::function<void(std::span<unsigned char>)>& take);
    void clear() { m_data.clear(); }

private:
    std::vector<unsigned char> m_data; // the start of a frame
};
