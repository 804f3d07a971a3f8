/*
 * Reads and writes numbers byte by byte, highest byte first. Reads pass through the `ReadBytes`
 * that returns a view, which checks the bounds and moves the position. Once a read has failed, the
 * later ones fail too, and `Reset` doesn't change that.
 */
#include "Base/ZQStream.h"

#include <algorithm>
#include <bit>
#include <cstring>

ZQStream::ZQStream(std::string data)
    : m_owned(std::move(data))
{
}

ZQStream ZQStream::Over(std::string_view data)
{
    ZQStream stream;
    stream.m_view = data;
    stream.m_isView = true;
    return stream;
}

uint32_t ZQStream::read(size_t bytes)
{
    uint32_t value = 0;
    // The bytes 0x01 0x02 give 258. Without the cast, a byte from 0x80 on could be negative and
    // overwrite the higher bits.
    for (char byte : ReadBytes(bytes))
        value = value << 8 | uint8_t(byte);
    return value;
}

float ZQStream::ReadFloat()
{
    return std::bit_cast<float>(ReadInt());
}

std::string ZQStream::ReadString()
{
    int16_t length = ReadShort();
    m_failed |= length < 0;
    return std::string(ReadBytes(size_t(std::max<int16_t>(length, 0))));
}

std::string_view ZQStream::ReadBytes(size_t count)
{
    if (m_failed || count > Remaining()) {
        m_failed = true;
        return {};
    }
    auto bytes = Data().substr(m_position, count);
    m_position += count;
    return bytes;
}

size_t ZQStream::ReadBytes(void* to, size_t count)
{
    // Asks for no more than what remains, so a short read here doesn't mark the stream as failed.
    size_t there = std::min(count, Remaining());
    std::memset(to, 0, count);
    ReadBytes(there).copy(static_cast<char*>(to), there);
    return there;
}

void ZQStream::write(uint32_t value, size_t bytes)
{
    while (bytes-- > 0)
        m_owned += char(value >> (8 * bytes));
}

void ZQStream::WriteFloat(float value)
{
    WriteInt(std::bit_cast<int32_t>(value));
}

void ZQStream::WriteString(std::string_view text)
{
    if (text.size() > INT16_MAX) {
        m_failed = true;
        return;
    }
    WriteShort(int16_t(text.size()));
    WriteBytes(text);
}
