#pragma once

#include "tools/packer/table_reader.h"

// The game's tables, as people and tools/gamedata/ have written them.
namespace gamedata {

using pack::captures, pack::field, pack::Value;

// A table's file name and root message, as the client loads them.
struct TableFile {
    std::string name;
    std::string message;
    bool packed;
};
extern const std::vector<TableFile> tables;

const google::protobuf::Message* table(const std::string& name); // null when there's none
std::vector<Value> values(const std::string& path); // see pack::Tables

std::string bundled(const std::string& file); // where a packed file lies
std::string content(const std::string& file);
std::string inflated(const std::string& file);

}
