#pragma once

#include "tools/packer/table_reader.h"

// The game's tables, as they are in tools/gamedata/ and the bundle's source files.
namespace gamedata {

using pack::captures, pack::field, pack::Value;

// How the client loads a table: from which file, and as which protobuf message.
struct TableFile {
    std::string name;
    std::string message;
    bool packed;
};
extern const std::vector<TableFile> tables;

const google::protobuf::Message* table(const std::string& name); // null: there is no such table
std::vector<Value> values(const std::string& path); // pack::Tables explains the paths

std::string bundled(const std::string& file); // returns the path of a packed file
std::string content(const std::string& file);
std::string inflated(const std::string& file);

}
