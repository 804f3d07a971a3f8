#pragma once
#include "Array.h"
#include "byteorder.h"
#include "proto_string.h"
#include "proto_vector.h"
#include <array>
#include <cstring>
#include <exception>
#include <type_traits>

// Everything that client and server send each other is a record: its members, and one `fields` function that names them
// in wire order. Encoder and decoder both call that function, so they can't disagree.
//
//     struct PetGrid {
//         int32_t gridId = 0;
//         uint8_t level = 0;
//         Array<int32_t, 5> attributes;
//
//         void fields(auto& c) { c(gridId, level, attributes); }
//     };
//
//     struct ZQCMD_CSC_PET_CALLSC : Body<622, ZQCMD_CSC_PET_CALLSC> {
//         uint16_t result = 0;
//         PetGrid pet;
//
//         void fields(auto& c)
//         {
//             c(result);
//             if (result == 0)
//                 c(pet);
//         }
//     };
//
// A member's type determines its encoding. Numbers are big-endian. A count takes one byte unless another type is given.
//
//     int8_t ... uint64_t = 0     a number of that width; an enum needs its width too: enum eType : uint16_t
//     proto_string<>              a text of any length; the length comes first, in 1, 2 or 4 bytes
//     Text<32>                    a text of at most 32 bytes; Text<32, uint16_t> with a two-byte count
//     Array<T, 5>                 at most 5 items (numbers or records), stored inside the body
//     List<T>                     any number of items; List<T, uint16_t>, List<T, uint32_t> with wider counts. A list
//                                 takes only the memory that it fills, so use it for large contents
//     List<T, uint8_t, 128>       at most 128 items
//     List<uint8_t>, List<char>   bytes and texts are lists too
//     std::array<T, 4>            exactly 4 items, without a count
//     another record              the fields of that record, one after the other
//
//     if (kind == 1) c(count);         an optional field: test only members that were passed to c before
//     given(c, present, 10, a, b);     fields that are only sent if bit 10 of `present` is 1. The type of `present` is
//                                      Array<uint8_t, N> or List<uint8_t>
//     using Length = uint16_t;         the record begins with its total length. This lets older clients skip new fields
//                                      at its end, and keep the readable fields of a damaged record
//     static constexpr bool resetFirst = true;   decoding resets the record; otherwise, fields that aren't
//                                      sent keep their old values
//     struct B : Body<607, B>, Practice { };     a body that consists of a shared record
//     void fields(auto&) { }                     a body without fields
//
// Message bodies about the same subject share a header, XyzMessages.h. XyzMessages.cpp registers them for the packets.
namespace CProto {

// Thrown if the buffer has no room for a field, or if a count is too large for its width.
class EncodeError : public std::exception { };

// Thrown if too few bytes are left for a field, or if a count is beyond its bounds.
class DecodeError : public std::exception { };

template <class T>
concept Number = (std::is_integral_v<T> && !std::is_same_v<T, bool>) || std::is_enum_v<T>;

template <class T>
concept LeadsWithLength = requires
{
    typename T::Length;
};

void given(auto& c, const auto& mask, int index, auto&... fields)
{
    if (bit(mask, index))
        c(fields...);
}

class Encoder {
public:
    Encoder(unsigned char* buffer, size_t room)
        : m_at(buffer)
        , m_end(buffer + room)
    {
    }

    void operator()(auto&... fields) { (write(fields), ...); }
    unsigned char* position() const { return m_at; }

private:
    unsigned char* m_at;
    unsigned char* m_end;

    void need(size_t room) const
    {
        if (static_cast<size_t>(m_end - m_at) < room)
            throw EncodeError();
    }

    template <Number T>
    void write(T& number)
    {
        need(sizeof(T));
        put(m_at, number);
        m_at += sizeof(T);
    }

    template <class T>
    static void put(unsigned char* to, T number)
    {
        if constexpr (sizeof(T) == 1)
            *to = static_cast<unsigned char>(number);
        else if constexpr (sizeof(T) == 2)
            PutUInt16BE(to, static_cast<uint16_t>(number));
        else if constexpr (sizeof(T) == 4)
            PutUInt32BE(to, static_cast<uint32_t>(number));
        else
            PutUInt64BE(to, static_cast<uint64_t>(number));
    }

    template <class Count>
    void writeCount(size_t size)
    {
        auto count = static_cast<Count>(size);
        if (count != size)
            throw EncodeError();
        write(count);
    }

    // Writes an array. For numbers, the room in the buffer is checked once, which is faster than a check for each item.
    template <class T>
    void writeItems(T* items, size_t count)
    {
        if constexpr (Number<T>) {
            need(count * sizeof(T));
            if constexpr (sizeof(T) == 1) {
                if (count)
                    memcpy(m_at, items, count);
            } else {
                for (size_t i = 0; i < count; ++i)
                    put(m_at + i * sizeof(T), items[i]);
            }
            m_at += count * sizeof(T);
        } else {
            for (size_t i = 0; i < count; ++i)
                write(items[i]);
        }
    }

    void write(proto_string<>& text)
    {
        const size_t size = text.size();
        if (size < 0x80)
            writeCount<uint8_t>(size);
        else if (size < 0x4000)
            writeCount<uint16_t>(size | 0x8000);
        else if (size < 0x20000000)
            writeCount<uint32_t>(size | 0xC0000000);
        else
            throw EncodeError();
        writeItems(text.data(), size);
    }

    template <class T, size_t N, class Count>
    void write(Array<T, N, Count>& array)
    {
        writeCount<Count>(array.size());
        if constexpr (Number<T>)
            need(N * sizeof(T)); // the protocol demands room for a full array, even if this one has fewer items
        writeItems(array.data(), array.size());
    }

    template <class T, class Count, size_t N>
    void write(List<T, Count, N>& list)
    {
        writeCount<Count>(list.size());
        writeItems(list.data(), list.size());
    }

    template <class T, size_t N>
    void write(std::array<T, N>& items)
    {
        writeItems(items.data(), N);
    }

    template <class Record>
    void write(Record& record)
    {
        record.fields(*this);
    }

    template <LeadsWithLength Record>
    void write(Record& record)
    {
        typename Record::Length length = 0;
        unsigned char* start = m_at;
        write(length);
        record.fields(*this);
        length = static_cast<typename Record::Length>(m_at - start);
        if (length != static_cast<size_t>(m_at - start))
            throw EncodeError();
        put(start, length);
    }
};

class Decoder {
public:
    Decoder(const unsigned char* buffer, size_t available)
        : m_at(buffer)
        , m_end(buffer + available)
    {
    }

    void operator()(auto&... fields) { (read(fields), ...); }
    size_t left() const { return m_end - m_at; }

private:
    const unsigned char* m_at;
    const unsigned char* m_end;

    void need(size_t bytes) const
    {
        if (left() < bytes)
            throw DecodeError();
    }

    template <Number T>
    void read(T& number)
    {
        need(sizeof(T));
        number = get<T>(m_at);
        m_at += sizeof(T);
    }

    template <class T>
    static T get(const unsigned char* from)
    {
        if constexpr (sizeof(T) == 1)
            return static_cast<T>(*from);
        else if constexpr (sizeof(T) == 2)
            return static_cast<T>(GetUInt16BE(from));
        else if constexpr (sizeof(T) == 4)
            return static_cast<T>(GetUInt32BE(from));
        else
            return static_cast<T>(GetUInt64BE(from));
    }

    template <class T>
    void readNumbers(T* items, size_t count)
    {
        if constexpr (sizeof(T) == 1) {
            if (count)
                memcpy(items, m_at, count);
        } else {
            for (size_t i = 0; i < count; ++i)
                items[i] = get<T>(m_at + i * sizeof(T));
        }
        m_at += count * sizeof(T);
    }

    void read(proto_string<>& text)
    {
        need(1);
        const unsigned char first = *m_at;
        size_t prefix = 1, size = first;
        if (first >= 0xE0) {
            throw DecodeError();
        } else if (first >= 0xC0) {
            need(prefix = 4);
            size = GetUInt32BE(m_at) & 0x1FFFFFFF;
        } else if (first >= 0x80) {
            need(prefix = 2);
            size = GetUInt16BE(m_at) & 0x3FFF;
        }
        need(prefix + size);
        text.set(reinterpret_cast<const char*>(m_at + prefix), static_cast<int>(size));
        m_at += prefix + size;
    }

    template <class T, size_t N, class Count>
    void read(Array<T, N, Count>& array)
    {
        Count count;
        read(count);
        array.clear();
        if (count > N)
            throw DecodeError();
        array.setsize(readItems(array.data(), bounded<T>(count)));
    }

    template <class T, class Count, size_t N>
    void read(List<T, Count, N>& list)
    {
        Count count;
        read(count);
        list.clear();
        if (count > N)
            throw DecodeError();
        const size_t size = bounded<T>(count);
        list.setsize(static_cast<int>(size));
        if (static_cast<size_t>(list.size()) != size)
            throw DecodeError();
        list.setsize(static_cast<int>(readItems(list.data(), size)));
    }

    template <class T, size_t N>
    void read(std::array<T, N>& items)
    {
        readItems(items.data(), bounded<T>(N));
    }

    // Protects against damaged counts, which could cause huge allocations: a count is reduced or rejected if the
    // remaining bytes can't contain that many items.
    template <class T>
    size_t bounded(size_t count) const
    {
        if constexpr (LeadsWithLength<T>) {
            return std::min(count, left() / sizeof(typename T::Length));
        } else {
            const size_t smallest = Number<T> ? sizeof(T) : 1;
            if (count > left() / smallest)
                throw DecodeError();
            return count;
        }
    }

    // Returns how many items were read. For records that begin with their own length, it isn't an error if the data
    // ends before `count` items.
    template <class T>
    size_t readItems(T* items, size_t count)
    {
        if constexpr (Number<T>) {
            readNumbers(items, count);
        } else {
            for (size_t i = 0; i < count; ++i) {
                if constexpr (LeadsWithLength<T>)
                    if (left() < sizeof(typename T::Length))
                        return i;
                read(items[i]);
            }
        }
        return count;
    }

    template <class Record>
    void read(Record& record)
    {
        if constexpr (requires { Record::resetFirst; })
            record = Record();
        // Decodes with a copy of the decoder, so that a record which fails to decode consumes no bytes. readWithLength
        // relies on this for records inside other records.
        Decoder inside = *this;
        if constexpr (LeadsWithLength<Record>)
            inside.readWithLength(record);
        else
            record.fields(inside);
        m_at = inside.m_at;
    }

    template <class Record>
    void readWithLength(Record& record)
    {
        const unsigned char* start = m_at;
        typename Record::Length length = 0;
        if (left() < sizeof(length))
            return;
        try {
            read(length);
            record.fields(*this);
        } catch (const DecodeError&) {
            // Keeps the fields that were read. The length tells where the next record begins.
        }
        const size_t used = m_at - start;
        if (length < used || length - used > left())
            throw DecodeError();
        m_at = start + length;
    }
};

// `length` is the room in the buffer and, on return, the number of bytes written.
inline void encode(auto& record, unsigned char* buffer, unsigned int& length)
{
    Encoder encoder(buffer, length);
    length = 0;
    encoder(record);
    length = static_cast<unsigned int>(encoder.position() - buffer);
}

// `length` is the number of bytes in the buffer and, on return, the number of bytes left unread.
inline void decode(auto& record, const unsigned char* buffer, unsigned int& length)
{
    Decoder decoder(buffer, length);
    decoder(record);
    length = static_cast<unsigned int>(decoder.left());
}

// Base of all message bodies. A packet constructs and destroys its body in memory that the packet's owner provides.
class PackBody {
public:
    virtual ~PackBody() = default;
    virtual void Encode(unsigned char* buffer, unsigned int& length) = 0;
    virtual void Decode(const unsigned char* buffer, unsigned int& length) = 0;
    virtual int CommandID() const = 0;
};

template <int id, class Self>
class Body : public PackBody {
public:
    static constexpr int GetCommandID() { return id; }
    int CommandID() const override { return id; }
    void SetDefault() { self() = Self(); }
    void Encode(unsigned char* buffer, unsigned int& length) override { encode(self(), buffer, length); }
    void Decode(const unsigned char* buffer, unsigned int& length) override { decode(self(), buffer, length); }

private:
    Self& self() { return static_cast<Self&>(*this); }
};

}
