/*
 * Checks ZQStream against fixed bytes, against its own output and past its end. A failed read
 * throws nothing: it returns an empty value, and HasFailed() reports the failure.
 */
#include "Base/ZQStream.h"

#include <gtest/gtest.h>

using namespace std::literals;

TEST(Stream, ReadsBigEndianValuesWithTheirSigns)
{
    // The bytes 0 0 1 2 give 1 * 256 + 2 = 258. A string follows its two-byte length. The suffix
    // sv keeps the zeros, at which a C string would end.
    auto stream = ZQStream::Over("\0\0\1\2\xff\xff\xff\xfe\x3f\x80\0\0\xff\xfe\x80\2\0\0\0\3abc"sv);
    EXPECT_EQ(stream.ReadInt(), 258);
    EXPECT_EQ(stream.ReadInt(), -2);
    EXPECT_EQ(stream.ReadFloat(), 1.0f);
    EXPECT_EQ(stream.ReadShort(), -2);
    EXPECT_EQ(stream.ReadChar(), -128);
    EXPECT_TRUE(stream.ReadBool());
    EXPECT_EQ(stream.ReadString(), "");
    EXPECT_EQ(stream.ReadString(), "abc");
    EXPECT_EQ(stream.Remaining(), 0u);
    EXPECT_FALSE(stream.HasFailed());
}

TEST(Stream, ReadsBackWhatItWrote)
{
    auto stream = ZQStream::CreateWriteStream();
    stream.WriteInt(-1);
    stream.WriteShort(300);
    stream.WriteFloat(0.5f);
    stream.WriteString(std::string(3000, 'x'));
    EXPECT_EQ(stream.ReadInt(), -1);
    EXPECT_EQ(stream.ReadShort(), 300);
    EXPECT_EQ(stream.ReadFloat(), 0.5f);
    EXPECT_EQ(stream.ReadString(), std::string(3000, 'x'));
    stream.WriteString(std::string(40000, 'x'));
    EXPECT_TRUE(stream.HasFailed()) << "too long for its length";
}

TEST(Stream, FailsOnceItsBytesEnd)
{
    // One length promises 5 bytes where 3 follow, one has no text behind it, and one is cut in
    // half.
    for (auto bytes : { "\0\5abc"sv, "\xff\xff"sv, "\0"sv }) {
        auto stream = ZQStream::Over(bytes);
        EXPECT_EQ(stream.ReadString(), "");
        EXPECT_TRUE(stream.HasFailed());
        EXPECT_EQ(stream.ReadInt(), 0);
    }

    char part[8] = "zzzzzzz";
    auto rest = ZQStream::Over("abc");
    // A short ReadBytes() is no failure: it returns 3 and overwrites the other 5 bytes with zeros.
    EXPECT_EQ(rest.ReadBytes(part, 8), 3u);
    EXPECT_EQ(std::string_view(part, 8), "abc\0\0\0\0\0"sv);
    EXPECT_FALSE(rest.HasFailed()) << "it asked for what is there";
}
