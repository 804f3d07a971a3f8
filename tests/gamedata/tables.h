#pragma once

#include "tools/packer/table_reader.h"

// The game's tables, as they are in tools/gamedata/ and the bundle's source files.
namespace gamedata {

using pack::captures, pack::field, pack::Value;

// A table's file name and root message, as the client loads them.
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
