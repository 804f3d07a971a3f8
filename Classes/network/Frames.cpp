/*
 * Cuts the server's byte stream into frames, and turns frames into packets and back. `FrameCutter`
 * collects bytes until a frame is complete and passes it on; `FrameOpener` then deciphers it in
 * place and decompresses it if its head says so. `closeFrame` does the reverse for an encoded
 * packet, but only encrypts and doesn't compress.
 */
#include "network/Frames.h"

#include "engine/base/log.h"

#include <algorithm>
#include <array>
#include <functional>
#include <mbedtls/aes.h>

namespace {

// A packet has at least 24 bytes, so no frame is complete with fewer.
constexpr size_t kLeastToCut = 24;

using Block = std::array<unsigned char, kFrameKeyLength>;

// CFB: each block is XORed with the encrypted form of the ciphertext block before it.
void cipher(std::string_view key, std::span<unsigned char> data, bool encipher)
{
    // The key must have at least kFrameKeyLength bytes. That isn't checked here, so callers have
    // to do it.
    auto* bytes = reinterpret_cast<const unsigned char*>(key.data());
    mbedtls_aes_context aes;
    mbedtls_aes_init(&aes);
    mbedtls_aes_setkey_dec(&aes, bytes, kFrameKeyLength * 8);
    // The first block has no ciphertext before it, so both directions start from two zero bytes
    // and the beginning of the key. Thus a frame can be deciphered without the earlier ones.
    Block last { 0, 0 }, scrambled;
    std::copy_n(bytes, last.size() - 2, last.begin() + 2);
    while (!data.empty()) {
        mbedtls_aes_crypt_ecb(&aes, MBEDTLS_AES_ENCRYPT, last.data(), scrambled.data());
        auto block = data.first(std::min(data.size(), last.size()));
        // The data is changed in place, so when deciphering, the ciphertext must be saved before
        // the XOR overwrites it. When enciphering, it exists only afterwards.
        if (!encipher)
            std::ranges::copy(block, last.begin());
        std::ranges::transform(block, scrambled, block.begin(), std::bit_xor());
        if (encipher)
            std::ranges::copy(block, last.begin());
        data = data.subspan(block.size());
    }
    mbedtls_aes_free(&aes);
}

}

void encipher(std::string_view key, std::span<unsigned char> data)
{
    cipher(key, data, true);
}

void decipher(std::string_view key, std::span<unsigned char> data)
{
    cipher(key, data, false);
}

FrameHead FrameHead::of(std::span<const unsigned char> frame)
{
    FrameHead head;
    auto length = unsigned(frame.size());
    CProto::decode(head, frame.data(), length);
    return head;
}

void closeFrame(std::span<unsigned char> frame, FrameKey type, std::string_view key, uint16_t sequence, bool compressed)
{
    // The last byte holds the key type in its low bits, plus 16 if the content is compressed.
    FrameHead head { uint32_t(frame.size()), sequence, 0, uint8_t(compressed << 4 | int(type)) };
    auto room = unsigned(kFrameHeadLength);
    CProto::encode(head, frame.data(), room);
    // The head stays readable, since the receiver needs its length and key type before it can
    // decipher anything.
    if (type != FrameKey::none)
        encipher(key, frame.subspan(kFrameHeadLength));
}

std::span<const unsigned char> FrameOpener::open(std::span<unsigned char> frame, std::string_view key)
{
    auto head = FrameHead::of(frame);
    auto payload = frame.subspan(kFrameHeadLength);
    auto refuse = [&](const char* why) {
        engine::log("Dropped a frame of %d bytes: %s", head.length, why);
        return std::span<const unsigned char>();
    };
    if (head.key() > FrameKey::session || head.compression() > 1)
        return refuse("unknown cipher or compression");
    if (head.key() != FrameKey::none) {
        if (key.size() < kFrameKeyLength)
            return refuse("no key for it yet");
        if (payload.empty() || payload.size() > kLargestCiphered)
            return refuse("its encrypted part is empty or too long");
        decipher(key, payload);
    }
    // The result points into `frame` or, if decompressed, into m_inflated, which the next
    // compressed frame overwrites.
    if (head.compression() == 0)
        return payload.size() <= kLargestPacket ? payload : refuse("too large");

    auto packet = inflated(payload);
    return packet.empty() ? refuse("can't be decompressed") : packet;
}

FrameOpener::FrameOpener()
{
    inflateInit(&m_stream);
}

FrameOpener::~FrameOpener()
{
    inflateEnd(&m_stream);
}

std::span<const unsigned char> FrameOpener::inflated(std::span<unsigned char> data)
{
    m_inflated.resize(kLargestPacket);
    // Forgets the previous frame, so each compressed frame must be a complete zlib stream.
    inflateReset(&m_stream);
    m_stream.next_in = data.data();
    m_stream.avail_in = uInt(data.size());
    m_stream.next_out = m_inflated.data();
    m_stream.avail_out = uInt(m_inflated.size());
    // The stream must end within this one call. Truncated data, or content larger than
    // kLargestPacket, gives another result and is refused.
    if (inflate(&m_stream, Z_FINISH) != Z_STREAM_END)
        return {};
    return std::span(m_inflated).first(m_stream.total_out);
}

bool FrameCutter::append(std::span<const unsigned char> data, const std::function<void(std::span<unsigned char>)>& take)
{
    m_data.insert(m_data.end(), data.begin(), data.end());
    auto rest = std::span(m_data);
    while (rest.size() >= kLeastToCut) {
        auto length = FrameHead::of(rest).length;
        // The length includes the head. A length of 0 would keep this loop from ever advancing,
        // and after a wrong one the start of the next frame is unknown.
        if (length < kFrameHeadLength || length > kFrameHeadLength + kLargestPacket) {
            engine::log("Invalid frame length in the server's data: %u bytes", length);
            return false;
        }
        if (length > rest.size())
            break;
        // `take` gets a view into m_data. It may change the bytes, but mustn't keep the view,
        // because the erasure below moves them.
        take(rest.first(length));
        rest = rest.subspan(length);
    }
    // Keeps the incomplete rest: if a frame of 100 bytes arrives as 60 and 40, the first call
    // leaves 60 here and the second passes on all 100.
    m_data.erase(m_data.begin(), m_data.end() - long(rest.size()));
    return true;
}
