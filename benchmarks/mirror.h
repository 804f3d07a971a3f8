/*
 * Encodes a record by visiting it: `of` passes a Mirror to the record's `fields`, which hands over
 * the fields, and the type of each field picks a `write`. Nested records and packed lists are
 * first encoded in a Mirror of their own, because their length comes before their content.
 */
#pragma once
#include "network/protocol/codec.h"

// Writes one of our records as a Protocol Buffer with the same fields in the same order. Signed numbers become sint32,
// 8-byte numbers fixed64, and bytes stay bytes.
class Mirror {
public:
    static std::string of(auto& record)
    {
        Mirror mirror;
        record.fields(mirror);
        return std::move(mirror.m_out);
    }

    // Fields are numbered from 1, from left to right. A number that is left out because it's zero
    // still uses up its place.
    void operator()(auto&... fields) { (write(++m_field, fields), ...); }

private:
    std::string m_out;
    int m_field = 0;

    // Writes 7 bits at a time, the lowest first; the top bit says that more follow. 300 becomes
    // the bytes AC 02.
    void varint(uint64_t value)
    {
        for (; value > 127; value >>= 7)
            m_out += static_cast<char>(value | 128);
        m_out += static_cast<char>(value);
    }

    template <CProto::Number T>
    void number(T value)
    {
        // Signed numbers are zigzag-coded, which keeps small negative ones short: -1 becomes 1, 1
        // becomes 2, and -3 becomes 5.
        if constexpr (sizeof(T) == 8)
            m_out.append(reinterpret_cast<const char*>(&value), 8);
        else if constexpr (std::is_signed_v<T>)
            varint(static_cast<uint32_t>(value * 2) ^ static_cast<uint32_t>(value < 0 ? -1 : 0));
        else
            varint(static_cast<uint64_t>(value));
    }

    void bytes(int field, std::string_view content)
    {
        varint(field << 3 | 2);
        varint(content.size());
        m_out += content;
    }

    template <CProto::Number T>
    void write(int field, T value)
    {
        if (value == T())
            return;
        varint(field << 3 | (sizeof(T) == 8 ? 1 : 0));
        number(value);
    }

    template <class Items>
    requires requires(Items& items) { items.data(); }
    void write(int field, Items& items)
    {
        using Item = std::remove_reference_t<decltype(items[0])>;
        // Each record gets a tag of its own, while numbers share one. Zeros in a list are kept,
        // since they hold a position.
        if constexpr (!CProto::Number<Item>) {
            for (Item& item : items)
                bytes(field, of(item));
        } else if (items.size()) {
            Mirror packed;
            for (Item item : items)
                if constexpr (sizeof(Item) == 1)
                    packed.m_out += static_cast<char>(item);
                else
                    packed.number(item);
            bytes(field, packed.m_out);
        }
    }

    template <class Record>
    requires requires(Record& record, Mirror& mirror) { record.fields(mirror); }
    void write(int field, Record& record) { bytes(field, of(record)); }
};
