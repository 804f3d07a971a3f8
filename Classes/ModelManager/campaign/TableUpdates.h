#pragma once

#include "ModelManager/ModelParseUtil.h"
#include "network/protocol/SharedRecords.h"

// Tables that the server sends while the game runs.

// The values of an update's `form`.
inline constexpr uint8_t kWholeTable = 0, kChangedRows = 1;

enum class Unpacked {
    Table,
    Nothing, // there's no data, or it isn't a table of the expected type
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
