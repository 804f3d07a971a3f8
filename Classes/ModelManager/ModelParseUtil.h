#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace google::protobuf {
class MessageLite;
}

// The files behind the managers: tables, which come with the game and with its updates, and the player's own files.
//
// The cache folder holds downloaded tables and the player's files. A downloaded table is used in place of the bundle's
// table. Functions return 0, or -1 for a failure, which they log.
namespace ModelParseUtil {

// Flags with which tables.def says how a table is stored and read.
enum How {
    Packed = 1, // a gzip or zlib stream
    Plain = 2, // an uncompressed message; together with Packed, both forms are accepted
    Whole = 4, // a damaged table counts as empty; without this, the rows before the damage are used
    PlainInBundle = 8, // the bundle's file may be an uncompressed message, but a downloaded file may not
};

// Fills a table from its file, which tables.def names. If a download is damaged, the bundle's file is read instead.
// After a failure, the table is empty or has the rows that could be read.
int loadTable(google::protobuf::MessageLite& table);

std::string get_file_write_path_root(std::string_view name); // the path of a file directly in the writable folder
std::string get_cache_filePath(std::string_view name);
// The path of the downloaded table, or of the bundle's if there's no download.
std::string get_app_filePath(std::string_view name);

int read_message_from_path(google::protobuf::MessageLite& message, const std::string& path, bool compressed);
// Writes the file uncompressed. Most of the server's replies lead to a save, so a file that wouldn't change isn't
// written. The file isn't synced to disk, because a power failure could do little harm: the player would only lose
// marks for new things, and the server sends everything else again at the next login.
int save_message_to_path(const google::protobuf::MessageLite& message, const std::string& path);

// Unpacks a gzip or zlib stream. Returns nothing if it's damaged, cut off, or too large when unpacked.
std::optional<std::string> decompressData(std::string_view data);

}
