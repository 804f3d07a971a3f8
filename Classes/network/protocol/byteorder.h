#pragma once
#include <cstdint>

// Functions that write and read big-endian numbers at any address, aligned or not. Compilers turn each function into a
// single load or store.
namespace CProto {

inline void PutUInt16BE(unsigned char* to, uint16_t value)
{
    to[0] = static_cast<unsigned char>(value >> 8);
    to[1] = static_cast<unsigned char>(value);
}

inline void PutUInt32BE(unsigned char* to, uint32_t value)
{
    to[0] = static_cast<unsigned char>(value >> 24);
    to[1] = static_cast<unsigned char>(value >> 16);
    to[2] = static_cast<unsigned char>(value >> 8);
    to[3] = static_cast<unsigned char>(value);
}

inline void PutUInt64BE(unsigned char* to, uint64_t value)
{
    PutUInt32BE(to, static_cast<uint32_t>(value >> 32));
    PutUInt32BE(to + 4, static_cast<uint32_t>(value));
}

inline uint16_t GetUInt16BE(const unsigned char* from)
{
    return static_cast<uint16_t>(from[0] << 8 | from[1]);
}

inline uint32_t GetUInt32BE(const unsigned char* from)
{
    return uint32_t { from[0] } << 24 | uint32_t { from[1] } << 16 | uint32_t { from[2] } << 8 | from[3];
}

inline uint64_t GetUInt64BE(const unsigned char* from)
{
    return uint64_t { GetUInt32BE(from) } << 32 | GetUInt32BE(from + 4);
}

}
