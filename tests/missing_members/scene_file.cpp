/*
 * Parses a JSON scene file and walks its tree of nodes from "root", handing the "name" value of
 * each named node to a callback. membersOf() collects those values in a set, while writeMarked()
 * edits the parsed document in memory and writes the result to another path.
 */
#include "tests/missing_members/scene_file.h"

#include <fstream>
#include <iterator>
#include <rapidjson/document.h>
#include <rapidjson/istreamwrapper.h>
#include <rapidjson/ostreamwrapper.h>
#include <rapidjson/writer.h>

namespace {

rapidjson::Document read(const std::filesystem::path& path)
{
    std::ifstream file(path);
    rapidjson::IStreamWrapper text(file);
    rapidjson::Document json;
    json.ParseStream<rapidjson::kParseCommentsFlag>(text);
    return json;
}

// Visits a node before its children. The callback gets a reference into the document, so it can
// change a name in place.
void eachMember(rapidjson::Value& node, auto what)
{
    if (node.HasMember("name"))
        what(node["name"]);
    if (node.HasMember("children"))
        for (auto& child : node["children"].GetArray())
            eachMember(child, what);
}

}

std::set<std::string> membersOf(const std::filesystem::path& file)
{
    std::set<std::string> names;
    auto json = read(file);
    eachMember(json["root"], [&](auto& name) { names.insert(name.GetString()); });
    return names;
}

void writeMarked(const std::filesystem::path& file, const std::filesystem::path& copy, const std::string& missing)
{
    auto json = read(file);
    json["root"].AddMember("tried", 1, json.GetAllocator());
    if (!missing.empty())
        eachMember(json["root"], [&](auto& name) {
            // The node stays in the tree with its children and other properties, and just its name
            // differs in the copy.
            if (name == missing.c_str())
                name.SetString("renamed");
        });
    std::ofstream out(copy);
    rapidjson::OStreamWrapper text(out);
    rapidjson::Writer<rapidjson::OStreamWrapper> writer(text);
    json.Accept(writer);
}
