#include "ModelManager/ModelParseUtil.h"

#include "engine/base/log.h"
#include "engine/file/files.h"

#include <algorithm>
#include <google/protobuf/message_lite.h>
#include <numeric>
#include <zlib.h>

using google::protobuf::MessageLite;
using namespace ModelParseUtil;

namespace {

constexpr std::string_view kTableFolder = "proto_a_q/";
// The limit for the unpacked size of all downloaded tables together, in bytes. The tables stay in memory, where they
// need about five times their unpacked size. The tables in the bundle use only a fiftieth of this limit.
constexpr size_t kMostTables = 16 << 20;

struct TableFile {
    std::string_view message;
    const char* name;
    int how;
};
constexpr TableFile kTables[] = {
#define TABLE(package, message, file, how) { #package "." #message, file, how },
#include "tables.def"
#undef TABLE
};
size_t downloaded[std::size(kTables)]; // the unpacked size of each downloaded table; 0 if the bundle's table is used

bool read(MessageLite& message, const std::string& path, int how, size_t most)
{
    auto file = engine::Files::readFile(path);
    if (!file) {
        engine::log("read message : %s is not exist", path);
        return false;
    }
    bool good = !file->empty();
    if (good && (how & Packed)) {
        if (auto unpacked = ModelParseUtil::decompressData(*file))
            file = std::move(unpacked);
        else
            good = how & Plain;
    }
    // ParseFromString would check the required fields, too, but it also writes to the log if one is missing. So they're
    // checked separately.
    const bool fits = file->size() <= most;
    good = good && fits && message.ParsePartialFromString(*file) && message.IsInitialized();
    engine::log("read message : %s is %s", path, good ? "ok" : fits ? "damaged" : "too large");
    return good;
}

// Returns the unpacked size that a gzip file states at its end, or a guess for other data. The file may be damaged, so
// the size is only a hint.
size_t expectedSize(std::string_view data)
{
    size_t size = data.size() * 4;
    if (data.size() >= 18 && data.starts_with("\x1f\x8b")) {
        size = 0;
        for (int i = 1; i <= 4; ++i)
            size = size << 8 | uint8_t(data[data.size() - size_t(i)]);
    }
    return std::min({ size, data.size() * 1032, kMostTables }) + 64;
}

}

int ModelParseUtil::loadTable(MessageLite& table)
{
    table.Clear();
    auto* row = std::ranges::find(kTables, table.GetTypeName(), &TableFile::message);
    ENGINE_ASSERT(row != std::end(kTables), "This message isn't a table");
    if (row == std::end(kTables))
        return -1;
    const auto path = get_app_filePath(row->name), bundled = engine::Files::bundledPath(path);
    const int howBundled = row->how & PlainInBundle ? row->how | Plain : row->how;
    auto& size = downloaded[row - kTables];
    size = 0;
    const size_t room = kMostTables - std::accumulate(std::begin(downloaded), std::end(downloaded), size_t(0));
    auto readFrom = [&](auto& file) {
        if (file == bundled)
            return read(table, file, howBundled, SIZE_MAX);
        const bool good = read(table, file, row->how, room);
        // ByteSizeLong can return more than the file's size, because the file may store lists more compactly.
        size = good ? std::min(table.ByteSizeLong(), room) : 0;
        return good;
    };
    if (engine::Files::load(path, readFrom))
        return 0;
    if (row->how & Whole)
        table.Clear();
    if (!engine::Files::exists(path))
        engine::log("read message : %s is not exist", path);
    return -1;
}

std::string ModelParseUtil::get_file_write_path_root(std::string_view name)
{
    return engine::Files::getWritablePath() + '/' + std::string(name);
}

std::string ModelParseUtil::get_cache_filePath(std::string_view name)
{
    return engine::Files::getWritablePath() + "zqcard_oz/" + std::string(kTableFolder) + std::string(name);
}

std::string ModelParseUtil::get_app_filePath(std::string_view name)
{
    return engine::Files::fullPath(std::string(kTableFolder) + std::string(name));
}

int ModelParseUtil::read_message_from_path(MessageLite& message, const std::string& path, bool compressed)
{
    return read(message, path, compressed ? Packed : Plain, kMostTables) ? 0 : -1;
}

int ModelParseUtil::save_message_to_path(const MessageLite& message, const std::string& path)
{
    std::string bytes;
    if (!message.IsInitialized() || !message.SerializeToString(&bytes))
        return -1;
    const bool isStored = engine::Files::readFile(path) == bytes;
    return isStored || engine::Files::writeCopy(path, bytes) ? 0 : -1;
}

std::optional<std::string> ModelParseUtil::decompressData(std::string_view data)
{
    std::string unpacked;
    if (data.empty())
        return unpacked;
    z_stream stream {};
    constexpr int kGzipOrZlib = 32 + MAX_WBITS;
    if (inflateInit2(&stream, kGzipOrZlib) != Z_OK)
        return std::nullopt;
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
    stream.avail_in = uInt(data.size());
    int status = Z_OK;
    while (status == Z_OK && unpacked.size() <= kMostTables) {
        size_t done = unpacked.size();
        unpacked.resize(done == 0 ? expectedSize(data) : std::min(done * 2, kMostTables + 1));
        stream.next_out = reinterpret_cast<Bytef*>(unpacked.data() + done);
        stream.avail_out = uInt(unpacked.size() - done);
        status = inflate(&stream, Z_SYNC_FLUSH);
        unpacked.resize(unpacked.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    if (status != Z_STREAM_END || unpacked.size() > kMostTables)
        return std::nullopt;
    return unpacked;
}
