#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace google::protobuf {
class MessageLite;
}

// The files behind the managers: tables, which come with the game and with its updates, and the player's own files.
//
// The cache folder holds downloaded tables and the player's files. A look-up by name finds a downloaded table before
// the one of the bundle. All results: 0, or -1 for a failure, which has left a line in the log.
namespace ModelParseUtil {

// How a table is stored and read, for tables.def.
enum How {
    Packed = 1, // a gzip or zlib stream
    Plain = 2, // the message itself; with Packed: either
    Whole = 4, // one that couldn't be read to its end counts as empty; else the rows before the damage are used
    PlainInBundle = 8, // the bundle's may be the message itself, a download may not
};

// Fills a table from its file, which tables.def names. The bundle's stands in for a damaged download. A failure leaves
// the table empty, or with the rows that could be read.
int loadTable(google::protobuf::MessageLite& table);

std::string get_file_write_path_root(std::string_view name); // in the writable folder itself
std::string get_cache_filePath(std::string_view name);
std::string get_app_filePath(std::string_view name); // a table by look-up

int read_message_from_path(google::protobuf::MessageLite& message, const std::string& path, bool compressed);
// Not compressed, and only if it has changed: most replies save something. Nobody waits for the disk, since a power
// failure can take no more than the next login tells again, and marks of what's new.
int save_message_to_path(const google::protobuf::MessageLite& message, const std::string& path);

// Unpacks a gzip or zlib stream. Nothing for a damaged or cut one, and for one that would never end.
std::optional<std::string> decompressData(std::string_view data);

}
