/*
 * Lets tests save game tables to a folder of their own, which is listed ahead of the bundle in the
 * engine's search paths. Rows given as a protobuf message are serialized and packed as gzip, while
 * content given as a string is written unchanged. A manager that has already read a table has to
 * read it again after a download.
 */
#pragma once

#include "tests/paths.h"
#include "tests/support/test_folder.h"

#include <google/protobuf/message_lite.h>
#include <zlib.h>

enum Wrapping { kZlib = 15, kGzip = 31 };

inline std::string pack(const std::string& data, Wrapping wrapping = kGzip)
{
    z_stream stream {};
    deflateInit2(&stream, 1, Z_DEFLATED, wrapping, 8, Z_DEFAULT_STRATEGY);
    // The bound covers the whole input, so one call with Z_FINISH can complete the stream. The
    // unused tail is cut off below.
    std::string packed(deflateBound(&stream, data.size()) + 64, '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
    stream.avail_in = uInt(data.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = uInt(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

// A phone with the game's own bundle, and without any saved files.
class Device {
public:
    Device()
        : downloads(folder.path() / "zqcard_oz/proto_a_q")
    {
        std::filesystem::create_directories(downloads);
        useBundle(bundlePath());
    }

    void useBundle(const std::string& path)
    {
        engine::Files::setSearchPaths({ downloads.parent_path().string(), path });
    }

    // Saves a table where the game's update would save it.
    void download(const std::string& table, const std::string& content)
    {
        std::ofstream(downloads / table, std::ios::binary) << content;
        engine::Files::clearPathCache();
    }
    void download(const std::string& table, const google::protobuf::MessageLite& rows)
    {
        // The partial form skips the check for required fields, so a test may fill only the fields
        // it needs.
        download(table, pack(rows.SerializePartialAsString()));
    }

    // Must stay declared before downloads, whose initializer uses this folder's path.
    TestFolder folder;
    std::filesystem::path downloads;
};
