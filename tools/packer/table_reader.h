#pragma once

#include "tools/packer/plan.h"

#include <google/protobuf/message.h>
#include <memory>

namespace pack {

struct Value {
    const google::protobuf::Message* record; // the record that has the value
    const google::protobuf::Message* list; // the record that contains `record`
    std::string text;
    std::string place; // for people: "tools/gamedata/heroes.py:31: general.generals[3].id"

    long long number() const { return std::atoll(text.c_str()); }
};

// The tables as they're written, read by the names of their fields: "general.generals.id" are the ids of all generals,
// "reward.rewarditemlist.award[type=3].id" those of awards of one type, "scenarioInfo.scenarioinfos.#" positions.
class Tables {
public:
    explicit Tables(const Sources& sources);
    ~Tables();

    // Each table is read once. Null if there is no such table.
    const google::protobuf::Message* find(const std::string& name);
    std::vector<Value> values(const std::string& path); // "a.b.c|d.e.f": both

private:
    struct Table;
    struct Schemas;
    std::unique_ptr<Table> read(const std::filesystem::path& path);
    const Table* table(const std::string& name);

    const Sources m_sources;
    std::unique_ptr<Schemas> m_schemas;
    std::map<std::string, std::unique_ptr<Table>> m_tables;
    std::mutex m_mutex; // guards the schemas
};

Tables& tablesOf(const Sources& sources); // the packer's own
std::string field(const google::protobuf::Message& record, const std::string& name);
// What the first group of an extended regular expression matches, for each match in the text.
std::vector<std::string> captures(const std::string& text, const std::string& pattern);

}
