#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Reads and writes the binary resources: string table, rich text, particle effects, stories. Numbers are big-endian. A
// string consists of its length in 16 bits and its bytes.
//
//     ZQStream stream(*engine::Files::readFile("str.bin"));
//     int count = stream.ReadShort();
//
// A read past the end gives 0, false or an empty text, and marks the stream as failed. So it's enough to call
// `HasFailed` after a whole record. Compare counts from a file with `Remaining` before allocating anything for them.
class ZQStream {
public:
    explicit ZQStream(std::string data); // the stream owns the data
    static ZQStream Over(std::string_view data); // reads in place, so the caller must keep the bytes
    static ZQStream CreateWriteStream() { return ZQStream(std::string()); }

    void Reset() { m_position = 0; }
    size_t Position() const { return m_position; }
    size_t Remaining() const { return Data().size() - m_position; }
    bool HasFailed() const { return m_failed; }
    std::string_view Data() const { return m_isView ? m_view : std::string_view(m_owned); }

    int32_t ReadInt() { return int32_t(read(4)); }
    float ReadFloat();
    int16_t ReadShort() { return int16_t(read(2)); }
    int8_t ReadChar() { return int8_t(read(1)); }
    bool ReadBool() { return read(1) != 0; }
    std::string ReadString();
    std::string_view ReadBytes(size_t count); // doesn't copy; the result points into the stream's data
    size_t ReadBytes(void* to, size_t count); // returns how many bytes it could read; the rest of `to` is set to 0

    // These functions append to a stream that owns its bytes.
    void WriteChar(int8_t value) { write(uint8_t(value), 1); }
    void WriteShort(int16_t value) { write(uint16_t(value), 2); }
    void WriteInt(int32_t value) { write(uint32_t(value), 4); }
    void WriteFloat(float value);
    void WriteBytes(std::string_view bytes) { m_owned += bytes; }
    void WriteString(std::string_view text); // up to 32,767 bytes; a longer text marks the stream as failed

private:
    ZQStream() = default;
    uint32_t read(size_t bytes);
    void write(uint32_t value, size_t bytes);

    std::string m_owned;
    std::string_view m_view;
    size_t m_position = 0;
    bool m_isView = false;
    bool m_failed = false;
};
