#pragma once

#include <google/protobuf/message.h>
#include <string>
#include <vector>

// The packed tables, read by the names of their fields: "general.generals.id" are the ids of all generals,
// "reward.rewarditemlist.award[type=3].id" those of awards of one type, "scenarioInfo.scenarioinfos.#" positions.
namespace gamedata {

struct Value {
    const google::protobuf::Message* record; // the one that the value stands in
    const google::protobuf::Message* list; // the one that holds the record
    std::string text;
    std::string place; // for people: "general.generals[3].id"

    long long number() const { return std::atoll(text.c_str()); }
};

// A file by the name and the root message that the client loads it with.
struct TableFile {
    std::string name;
    std::string message;
    bool packed;
};
extern const std::vector<TableFile> tables;

const google::protobuf::Message* table(const std::string& name); // null when it can't be read
std::vector<Value> values(const std::string& path); // "a.b.c|d.e.f": both
std::string field(const google::protobuf::Message& record, const std::string& name);

// What the first brackets of an extended regular expression take, at each place that it fits.
std::vector<std::string> captures(const std::string& text, const std::string& pattern);

std::string bundled(const std::string& file); // where a packed file lies
std::string content(const std::string& file);

}
