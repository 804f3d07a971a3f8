/*
 * Tests how frames are ciphered, cut out of a byte stream and opened again, and how two sides
 * agree on a session key. The helpers build frame heads by hand, so a test can combine flags,
 * lengths and payloads freely, valid or not. An empty result from opened() stands for a dropped
 * frame, and an empty string from Qfdh for a refused value.
 */
#include "network/Frames.h"

#include "network/Qfdh.h"
#include "tests/wire/bytes.h"

#include <random>
#include <zlib.h>

using wire::Bytes;
using wire::hex;
using wire::unhex;

namespace {

const std::string configuredKey = "3c5f0a9e71d24b86f0";
const std::string sessionKey = "\xa0\xa1\xa2\xa3\xa4\xa5\xa6\xa7\xa8\xa9\xaa\xab\xac\xad\xae\xaf";

// The length field counts the head too, so a payload of 3 bytes gives 8 + 3 = 11. The flags go
// into the last byte of the head, and the bytes between stay 0.
Bytes frameOf(const Bytes& payload, int flags)
{
    Bytes frame(kFrameHeadLength);
    frame.insert(frame.end(), payload.begin(), payload.end());
    CProto::PutUInt32BE(frame.data(), uint32_t(frame.size()));
    frame[7] = uint8_t(flags);
    return frame;
}

Bytes deflated(const Bytes& data)
{
    // compress() needs room for the worst case and then overwrites `size` with the length it
    // really used, to which the buffer is cut.
    uLongf size = compressBound(data.size());
    Bytes packed(size);
    compress(packed.data(), &size, data.data(), data.size());
    packed.resize(size);
    return packed;
}

Bytes opened(Bytes frame, std::string_view key)
{
    FrameOpener opener;
    // The packet is copied out before the opener and the frame, both local to this function, are
    // destroyed.
    auto packet = opener.open(frame, key);
    return { packet.begin(), packet.end() };
}

}

// The expected frames were computed by a separate implementation in another language.
TEST(Frames, AreCipheredAsTheServersDoIt)
{
    // This packet has 26 bytes, 0x1a, as its own first field says. With the head of 8 bytes that
    // makes 34, the 0x22 at the start of both expected frames.
    auto dispatch = unhex("0000001a 00000007 0070 0003 00000000 1122334455667788 0002");
    struct Case {
        FrameKey type;
        std::string key, frame;
    } cases[] = {
        { FrameKey::session, sessionKey, "0000002200000002b17995c85f7169f889e54c2ecf3236c2cd022371ec7412527632" },
        { FrameKey::configured, configuredKey, "0000002200000001c3eee878e837adc577e3b0a9422061e8c4ca546a1a6d58554f82" },
    };
    for (auto& [type, key, expected] : cases) {
        Bytes frame(kFrameHeadLength);
        frame.insert(frame.end(), dispatch.begin(), dispatch.end());
        closeFrame(frame, type, key);
        EXPECT_EQ(hex(frame), expected);
        EXPECT_EQ(opened(frame, key), dispatch);
    }

    // Frame 513, with a compressed message that ends the session.
    auto kick = unhex("0000002c02010012c9e5f6b23f1909ff08f77ce4ef9a522e2c5ab71821c40eabd9068d2ff6522dfeb69b3a80");
    // Bytes 4 and 5 are 02 01, so 2 * 256 + 1 = 513. The flag byte 0x12 combines 0x10 for
    // compression with 2 for the session key.
    EXPECT_EQ(FrameHead::of(kick).sequence, 513);
    auto packet = opened(kick, sessionKey);
    ASSERT_EQ(packet.size(), 128u);
    // The text's length field, 0x64, says 100. With the 28 bytes up to the end of that field, this
    // makes the 128 bytes of the packet.
    EXPECT_EQ(hex({ packet.begin(), packet.begin() + 32 }),
        "0000008000000000007300000000000011223344556677880007006462796520");
}

TEST(Frames, WhatCannotBeReadIsDropped)
{
    // Each limit is tried with exactly that length and with one byte more, so a check that is off
    // by one fails in one of the two cases.
    Bytes large(kLargestPacket), tooLarge(kLargestPacket + 1), ciphered(kLargestCiphered),
        tooMuch(kLargestCiphered + 1);
    struct Case {
        const char* what;
        Bytes frame;
        std::string key;
        size_t length; // the packet's length; 0: the frame is dropped
    } cases[] = {
        { "plain", frameOf(large, 0), "", kLargestPacket },
        { "plain, too large", frameOf(tooLarge, 0), "", 0 },
        { "ciphered", frameOf(ciphered, 1), configuredKey, kLargestCiphered },
        { "ciphered, too large", frameOf(tooMuch, 1), configuredKey, 0 },
        { "compressed", frameOf(deflated(large), 0x10), "", kLargestPacket },
        { "compressed, too large", frameOf(deflated(tooLarge), 0x10), "", 0 },
        { "not compressed at all", frameOf({ 1, 2, 3 }, 0x10), "", 0 },
        { "unknown cipher", frameOf({ 1, 2, 3 }, 3), sessionKey, 0 },
        { "unknown compression", frameOf({ 1, 2, 3 }, 0x20), "", 0 },
        { "empty", frameOf({}, 2), sessionKey, 0 },
        { "no key yet", frameOf({ 1, 2, 3 }, 2), "", 0 },
        { "short key", frameOf({ 1, 2, 3 }, 2), sessionKey.substr(1), 0 },
    };
    // Just the sizes are compared. The payloads marked as ciphered are plain zeros, so opening
    // them yields meaningless bytes of the right length.
    for (auto& c : cases)
        EXPECT_EQ(opened(c.frame, c.key).size(), c.length) << c.what;
}

TEST(Frames, AreCutWhereverTheStreamBreaks)
{
    Bytes stream;
    // A frame of 8 bytes is a head without a payload. The one of 70,000 bytes is longer than the
    // largest piece in most rounds, so the cutter must gather it over several calls.
    std::vector<size_t> lengths { 32, 8, 24, 70'000, 9, 40, 40 };
    for (auto length : lengths) {
        // The payload is filled with the low byte of the frame's length, 112 for 70,000, so the
        // callback can tell whether a frame contains bytes of a neighbour.
        auto frame = frameOf(Bytes(length - kFrameHeadLength, uint8_t(length)), 0);
        stream.insert(stream.end(), frame.begin(), frame.end());
    }
    std::mt19937 random(5);
    for (size_t largest : { 1, 7, 100, 65'536, 200'000 }) {
        FrameCutter cutter;
        std::vector<size_t> cut;
        for (size_t at = 0; at < stream.size();) {
            // Pieces have 1 to `largest` bytes, so the first round delivers the stream byte by
            // byte.
            auto count = std::min(stream.size() - at, 1 + random() % largest);
            ASSERT_TRUE(cutter.append(std::span(stream).subspan(at, count), [&](auto frame) {
                cut.push_back(frame.size());
                EXPECT_TRUE(std::ranges::all_of(
                    frame.subspan(kFrameHeadLength), [&](auto byte) { return byte == uint8_t(frame.size()); }));
            }));
            at += count;
        }
        EXPECT_EQ(cut, lengths) << largest;
    }
}

TEST(Frames, NoFrameHasAnImpossibleLength)
{
    // 0 and 7 are shorter than the head itself, and the other two are too large.
    for (uint32_t length : { 0u, 7u, 196'617u, 0xFFFFFFFFu }) {
        FrameCutter cutter;
        int frames = 0;
        auto good = frameOf(Bytes(30), 0), bad = good;
        CProto::PutUInt32BE(bad.data(), length);
        good.insert(good.end(), bad.begin(), bad.end());
        // The good frame comes first in the same call and must still be delivered before the bad
        // length makes append() fail.
        EXPECT_FALSE(cutter.append(good, [&](auto) { ++frames; })) << length;
        EXPECT_EQ(frames, 1);
    }
}

TEST(KeyAgreement, BothSidesGetTheSameKeyOrNone)
{
    // A standard prime of 1024 bits.
    auto prime =
        unhex("ffffffffffffffffc90fdaa22168c234c4c6628b80dc1cd129024e088a67cc74020bbea63b139b22514a08798e3404dd"
              "ef9519b3cd3a431b302b0a6df25f14374fe1356d6d51c245e485b576625e7ec6f44c42e9a637ed6b0bff5cb6f406b7ed"
              "ee386bfb5a899fa5ae9f24117c4b1fe649286651ece65381ffffffffffffffff");
    const std::string p(prime.begin(), prime.end());
    for (int i = 0; i < 20; ++i) {
        Qfdh client(p, "\2"), server(p, "\2");
        EXPECT_NE(client.publicValue(), server.publicValue());
        auto key = client.shareKey(server.publicValue());
        EXPECT_GE(key.size(), kFrameKeyLength);
        EXPECT_EQ(key, server.shareKey(client.publicValue()));
        EXPECT_EQ(key, client.shareKey('\0' + server.publicValue())) << "some servers write a sign";
    }

    // These values must be rejected, because an attacker could guess a key that is computed from them.
    auto last = p;
    // The prime ends in the byte ff, so lowering that byte gives p - 1 without a borrow. Powers of
    // 1 and p - 1 can result in nothing but these two numbers.
    --last.back();
    for (auto& value :
        { std::string(), std::string(1, '\0'), std::string("\1"), last, p, p + '\0', std::string(1024, 'x') })
        EXPECT_EQ(Qfdh(p, "\2").shareKey(value), "") << value.size();
    // Both results are joined, so a single comparison demands that neither a public value nor a
    // key comes from a bad group.
    for (auto& group : { p.substr(64), std::string(), std::string(128, '\0'), std::string(1024, '\7') })
        EXPECT_EQ(Qfdh(group, "\2").publicValue() + Qfdh(group, "\2").shareKey("\5"), "") << group.size();
    EXPECT_EQ(Qfdh(p, std::string(1024, 'g')).publicValue(), "");
}
