#pragma once

#include "ModelManager/ModelParseUtil.h"
#include "network/protocol/SharedRecords.h"

// Tables that the server sends while the game runs.

// An update's `form`.
inline constexpr uint8_t kWholeTable = 0, kChangedRows = 1;

enum class Unpacked {
    Table,
    Nothing, // no bytes, or they aren't such a table
    Damaged, // the compressed data is damaged, or too large when unpacked
};

template <class Table>
Unpacked unpack(const CProto::TableUpdate& update, Table& table)
{
    if (update.data.empty())
        return Unpacked::Nothing;
    auto bytes = ModelParseUtil::decompressData(
        { reinterpret_cast<const char*>(update.data.data()), size_t(update.data.size()) });
    if (!bytes)
        return Unpacked::Damaged;
    if (!table.ParsePartialFromString(*bytes) || !table.IsInitialized())
        return Unpacked::Nothing;
    table.set_version(update.version);
    return Unpacked::Table;
}
