#pragma once
#include "network/protocol/codec.h"
#include <gtest/gtest.h>
#include <source_location>
#include <string>
#include <vector>

// Functions that compare encoded messages with bytes that were worked out by hand.
namespace wire {

using Bytes = std::vector<unsigned char>;

// The buffer for encoding, which is large enough for any message.
inline Bytes buffer(1 << 20);

inline std::string hex(const Bytes& bytes)
{
    std::string text;
    for (unsigned char byte : bytes)
        text += { "0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15] };
    return text;
}

// Converts hexadecimal digits such as "0007 0003 627965" to bytes. Blanks are ignored.
inline Bytes unhex(std::string_view text)
{
    std::string digits;
    for (char c : text)
        if (c != ' ')
            digits += c;
    Bytes bytes;
    for (size_t i = 0; i < digits.size(); i += 2)
        bytes.push_back(static_cast<unsigned char>(std::stoi(digits.substr(i, 2), nullptr, 16)));
    return bytes;
}

Bytes encoded(auto& record)
{
    unsigned int length = static_cast<unsigned int>(buffer.size());
    CProto::encode(record, buffer.data(), length);
    return { buffer.begin(), buffer.begin() + length };
}

// Decodes the record, and returns the number of bytes left over. The input is copied into a block of its own, so that
// the sanitizer detects any access beyond its end.
unsigned int decodeFrom(const Bytes& bytes, auto& record)
{
    const Bytes input(bytes);
    unsigned int left = static_cast<unsigned int>(input.size());
    CProto::decode(record, input.data(), left);
    return left;
}

// Sets the members to 1, 2, 3..., or to the texts "1", "2", "3"..., so that the bytes show the order in which the
// members are encoded.
void inOrder(auto&... members)
{
    const auto give = []<class T>(T& member, int number) {
        if constexpr (CProto::Number<T>)
            member = static_cast<T>(number);
        else
            member = std::to_string(number).c_str();
    };
    int number = 0;
    (give(members, ++number), ...);
}

// Checks how a record is encoded: after `fill` has set the fields, the encoded bytes must be `expected`. Decoding these
// bytes must result in the same record.
template <class Record>
void row(std::string_view expected, void (*fill)(Record&), std::source_location at = std::source_location::current())
{
    testing::ScopedTrace trace(at.file_name(), static_cast<int>(at.line()), "row");
    Record sent, received;
    fill(sent);
    const std::string wanted = hex(unhex(expected));
    EXPECT_EQ(hex(encoded(sent)), wanted);
    EXPECT_EQ(decodeFrom(unhex(expected), received), 0u);
    EXPECT_EQ(hex(encoded(received)), wanted) << "after decoding";
}

}
