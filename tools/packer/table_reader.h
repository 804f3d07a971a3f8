#pragma once

#include "tools/packer/plan.h"

#include <google/protobuf/message.h>
#include <memory>

namespace pack {

struct Value {
    const google::protobuf::Message* record; // the record that has the value
    const google::protobuf::Message* list; // the record that contains `record`
    std::string text;
    std::string place; // for error messages, such as "tools/gamedata/heroes.py:31: general.generals[3].id"

    long long number() const { return std::atoll(text.c_str()); }
};

// Reads values from the tables' sources. A path selects them by the names of tables and fields:
//  "general.generals.id"                        the ids of all generals
//  "reward.rewarditemlist.award[type=3].id"     the ids of all awards whose type is 3
//  "scenarioInfo.scenarioinfos.#"               the positions of all entries
class Tables {
public:
    explicit Tables(const Sources& sources);
    ~Tables();

    // Returns a table, which is read at the first call. Returns null if there's no such table.
    const google::protobuf::Message* find(const std::string& name);
    std::vector<Value> values(const std::string& path); // "a.b.c|d.e.f" selects the values of a.b.c and those of d.e.f

private:
    struct Table;
    struct Schemas;
    std::unique_ptr<Table> read(const std::filesystem::path& path);
    const Table* table(const std::string& name);

    const Sources m_sources;
    std::unique_ptr<Schemas> m_schemas;
    std::map<std::string, std::unique_ptr<Table>> m_tables;
    std::mutex m_mutex; // protects the schemas
};

Tables& tablesOf(const Sources& sources); // the tables that all steps of the packer share
std::string field(const google::protobuf::Message& record, const std::string& name);
// Returns what the first group of a regular expression matches, for each match in the text. The syntax is POSIX
// extended.
std::vector<std::string> captures(const std::string& text, const std::string& pattern);

}
