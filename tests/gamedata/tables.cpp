#include "tests/gamedata/tables.h"

#include "ModelManager/ModelParseUtil.h"
#include "tests/paths.h"

#include <fstream>
#include <google/protobuf/compiler/importer.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/text_format.h>
#include <map>
#include <memory>
#include <regex.h>
#include <sstream>
#include <zlib.h>

namespace pb = google::protobuf;

namespace gamedata {

using namespace ModelParseUtil;
const std::vector<TableFile> tables {
#define TABLE(package, message, file, how)                                                                             \
    { std::string(file).substr(0, std::string(file).find('.')), #package "." #message, ((how)&Packed) != 0 },
#include "ModelManager/tables.def"
#undef TABLE
};

std::string bundled(const std::string& file)
{
    return bundlePath() + "/" + file;
}

std::string content(const std::string& file)
{
    std::ifstream stream(bundled(file), std::ios::binary);
    std::ostringstream text;
    text << stream.rdbuf();
    return text.str();
}

namespace {

std::string inflated(const std::string& file)
{
    std::string all;
    char part[65536];
    gzFile stream = gzopen(file.c_str(), "rb");
    for (int read; stream && (read = gzread(stream, part, sizeof part)) > 0;)
        all.append(part, size_t(read));
    gzclose(stream);
    return all;
}

class Store {
public:
    Store()
        : m_importer(&m_tree, nullptr)
    {
        m_tree.MapPath("", sourcePath("Classes"));
        for (auto& file : tables) {
            std::string message = file.message, package = message.substr(0, message.find('.'));
            auto* schema = m_importer.Import("Model/" + (package == "user_zqcard" ? "user" : package) + ".proto");
            auto* type = schema ? schema->pool()->FindMessageTypeByName(message) : nullptr;
            if (!type)
                continue;
            std::unique_ptr<pb::Message> table(m_factory.GetPrototype(type)->New());
            auto path = "proto_a_q/" + file.name + ".proto.dat";
            if (table->ParseFromString(file.packed ? inflated(bundled(path)) : content(path)) && table->ByteSizeLong())
                m_tables[file.name] = std::move(table);
        }
    }
    const pb::Message* find(const std::string& name) const
    {
        auto found = m_tables.find(name);
        return found == m_tables.end() ? nullptr : found->second.get();
    }

private:
    pb::compiler::DiskSourceTree m_tree;
    pb::compiler::Importer m_importer;
    pb::DynamicMessageFactory m_factory;
    std::map<std::string, std::unique_ptr<pb::Message>> m_tables;
};

std::string print(const pb::Message& message, const pb::FieldDescriptor* field, int index)
{
    std::string scratch;
    auto* reflection = message.GetReflection();
    if (field->cpp_type() == pb::FieldDescriptor::CPPTYPE_STRING)
        return index < 0 ? reflection->GetString(message, field) : reflection->GetRepeatedString(message, field, index);
    pb::TextFormat::PrintFieldValueToString(message, field, index, &scratch);
    return scratch;
}

struct Step {
    std::string name, filter, wanted; // "award[type=3]"

    explicit Step(const std::string& text)
        : name(text.substr(0, text.find('[')))
    {
        auto open = text.find('['), equals = text.find('=');
        if (open == std::string::npos)
            return;
        filter = text.substr(open + 1, equals - open - 1);
        wanted = text.substr(equals + 1, text.size() - equals - 2);
    }
};

void walk(const pb::Message& message, const pb::Message* list, const std::vector<std::string>& path, size_t at,
    int position, const std::string& place, std::vector<Value>& found)
{
    Step step(path[at]);
    if (step.name == "#") {
        found.push_back({ &message, list, std::to_string(position), place });
        return;
    }
    auto* field = message.GetDescriptor()->FindFieldByName(step.name);
    if (!field)
        throw std::runtime_error(place + " has no field " + step.name);
    int count = field->is_repeated() ? message.GetReflection()->FieldSize(message, field) : 1;
    for (int i = 0; i < count; ++i) {
        auto here = place + "." + step.name + (field->is_repeated() ? "[" + std::to_string(i) + "]" : "");
        if (!field->message_type()) {
            found.push_back({ &message, list, print(message, field, field->is_repeated() ? i : -1), here });
            continue;
        }
        auto& record = message.GetReflection()->GetRepeatedMessage(message, field, i);
        if (step.filter.empty() || gamedata::field(record, step.filter) == step.wanted)
            walk(record, &message, path, at + 1, i, here, found);
    }
}

}

const pb::Message* table(const std::string& name)
{
    static Store store;
    return store.find(name);
}

std::string field(const pb::Message& record, const std::string& name)
{
    auto* field = record.GetDescriptor()->FindFieldByName(name);
    if (!field)
        throw std::runtime_error(record.GetTypeName() + " has no field " + name);
    return print(record, field, -1);
}

std::vector<Value> values(const std::string& path)
{
    std::vector<Value> found;
    std::istringstream alternatives(path);
    for (std::string one; std::getline(alternatives, one, '|');) {
        std::vector<std::string> steps;
        std::istringstream parts(one);
        for (std::string step; std::getline(parts, step, '.');)
            steps.push_back(step);
        auto* root = table(steps.at(0));
        if (!root)
            throw std::runtime_error("no table " + steps[0]);
        walk(*root, nullptr, steps, 1, 0, steps[0], found);
    }
    return found;
}

std::vector<std::string> captures(const std::string& text, const std::string& pattern)
{
    regex_t compiled;
    if (regcomp(&compiled, pattern.c_str(), REG_EXTENDED))
        throw std::runtime_error("not a pattern: " + pattern);
    std::vector<std::string> taken;
    regmatch_t match[2];
    for (size_t at = 0; at < text.size() && !regexec(&compiled, text.c_str() + at, 2, match, at ? REG_NOTBOL : 0);) {
        taken.push_back(text.substr(at + size_t(match[1].rm_so), size_t(match[1].rm_eo - match[1].rm_so)));
        at += size_t(std::max(match[0].rm_eo, 1));
    }
    regfree(&compiled);
    return taken;
}

}
