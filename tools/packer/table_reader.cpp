/*
 * Parses tables in Protocol Buffers' text format with schemas that are loaded at run time, and
 * selects values from them by path. The first request for a table reads its source, imports the
 * schema that its head lines name, and keeps the parsed message for later requests. To select
 * values, walk descends from the root by one step of the path per call and notes where each value
 * is written. Lines are counted from 0 inside, as the library does, and from 1 in places for error
 * messages.
 */
#include "tools/packer/table_reader.h"

#include <algorithm>
#include <google/protobuf/compiler/importer.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>
#include <regex.h>
#include <sstream>

namespace pack {

namespace pb = google::protobuf;
using Places = pb::TextFormat::ParseInfoTree;

namespace {

// Collects error messages of the Protocol Buffers library. Newer versions of it call RecordError, older ones AddError,
// so this class has both.
class FirstError : public pb::io::ErrorCollector, public pb::compiler::MultiFileErrorCollector {
public:
    // The library counts lines from 0, people from 1.
    void RecordError(int line, int, std::string_view message) { keep({ {}, line + 1 }, message); }
    void RecordError(std::string_view file, int line, int, std::string_view message)
    {
        keep({ std::string(file), line + 1 }, message);
    }
    void AddError(int line, int column, const std::string& message) { RecordError(line, column, message); }
    void AddError(const std::string& file, int line, int column, const std::string& message)
    {
        RecordError(file, line, column, message);
    }
    bool any = false;
    Place place;
    std::string text;

private:
    // Keeps only the first error, since later ones may just follow from it. Whoever uses a
    // collector again must reset `any` first, or new errors are dropped.
    void keep(const Place& where, std::string_view message)
    {
        if (any)
            return;
        any = true;
        place = where;
        text = message;
    }
};

// The index is -1 for a field that isn't repeated, as the library expects. Strings are fetched
// directly, because the text format would put them in quotes and escape them.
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
    std::string name, filter, wanted; // the parts of a text such as "award[type=3]"

    explicit Step(const std::string& text)
        : name(text.substr(0, text.find('[')))
    {
        // In "award[type=3]" the bracket is at 5, the equals sign at 10, and the size is 13. The
        // filter thus has 10 - 5 - 1 = 4 letters, "type", and the wanted text has 13 - 10 - 2 = 1,
        // "3". Without a bracket both stay empty, which walk takes as no filter.
        auto open = text.find('['), equals = text.find('=');
        if (open == std::string::npos)
            return;
        filter = text.substr(open + 1, equals - open - 1);
        wanted = text.substr(equals + 1, text.size() - equals - 2);
    }
};

// An empty text has no parts, and a mark at the very end adds no empty part.
std::vector<std::string> split(const std::string& text, char mark)
{
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, mark);)
        parts.push_back(part);
    return parts;
}

}

// Owns what the parsed messages depend on: their descriptors and the factory that made their
// types. It must therefore outlive all tables.
struct Tables::Schemas {
    explicit Schemas(const std::string& folder)
        : importer(&tree, &errors)
    {
        // Makes the names of schemas, and of those that they import, relative to this folder.
        tree.MapPath("", folder);
    }
    // The order matters: the importer keeps pointers to the tree and the error collector, so both
    // must be built before it and destroyed after it.
    pb::compiler::DiskSourceTree tree;
    FirstError errors;
    pb::compiler::Importer importer;
    pb::DynamicMessageFactory factory;
};

// A record on the path from the table's root to a value.
struct Spot {
    const pb::Message* record;
    // Null for the table's root, which no other record contains.
    const pb::Message* list;
    const Places* places; // for each value of the record, the line of the source file where it's written
    // The position is the record's index in its list, and the line is counted from 0.
    int position, line;
    std::string name; // such as "general.generals[3]"
};

struct Tables::Table {
    std::string file; // such as "bundle/tables/global.textproto"
    std::string source;
    std::vector<std::string> lines;
    std::unique_ptr<pb::Message> message;
    Places places;

    // headLine("proto-file") returns "Model/pet.proto" if the source has a line "# proto-file: Model/pet.proto".
    std::string headLine(const std::string& wanted) const;
    Place placeOf(int line) const;
    void walk(const Spot& spot, const std::vector<std::string>& path, size_t at, std::vector<Value>& found) const;
};

std::string Tables::Table::headLine(const std::string& wanted) const
{
    auto start = source.find("# " + wanted + ":");
    if (start == std::string::npos)
        return {};
    // Skips the spaces after the colon. The value ends before a carriage return too, so sources
    // with Windows line ends give the same names.
    start = source.find_first_not_of(' ', source.find(':', start) + 1);
    return source.substr(start, source.find_first_of("\r\n", start) - start);
}

Place Tables::Table::placeOf(int line) const
{
    // The library gives line -1 for a field that isn't written in the source. Clamping makes that
    // the first line.
    auto text = lines.at(size_t(std::clamp(line, 0, int(lines.size()) - 1)));
    return writtenAt(text, { file, line + 1 });
}

void Tables::Table::walk(
    const Spot& spot, const std::vector<std::string>& path, size_t at, std::vector<Value>& found) const
{
    auto keep = [&](const std::string& text, int line, const std::string& name) {
        const auto written = placeOf(line);
        found.push_back(
            { spot.record, spot.list, text, written.file + ":" + std::to_string(written.line) + ": " + name });
    };
    const Step step(path[at]);
    // "#" ends the path: it selects the position of the record itself, not one of its fields.
    if (step.name == "#")
        return keep(std::to_string(spot.position), spot.line, spot.name);
    auto* field = spot.record->GetDescriptor()->FindFieldByName(step.name);
    if (!field)
        throw std::runtime_error(spot.name + " has no field " + step.name);
    auto* reflection = spot.record->GetReflection();
    // A single field counts as one value even if the source doesn't set it, and then has its
    // default.
    const int count = field->is_repeated() ? reflection->FieldSize(*spot.record, field) : 1;
    for (int i = 0; i < count; ++i) {
        const int index = field->is_repeated() ? i : -1, line = spot.places->GetLocation(field, index).line;
        auto name = spot.name + "." + step.name + (field->is_repeated() ? "[" + std::to_string(i) + "]" : "");
        if (!field->message_type()) {
            keep(print(*spot.record, field, index), line, name);
            continue;
        }
        auto& record = reflection->GetRepeatedMessage(*spot.record, field, i);
        // The filter compares printed texts, so an enum is matched by its name and not by its
        // number. The namespace is needed because the local variable `field` hides the function.
        if (step.filter.empty() || pack::field(record, step.filter) == step.wanted)
            walk({ &record, spot.record, spot.places->GetTreeForNested(field, i), i, line, name }, path, at + 1, found);
    }
}

Tables::Tables(const Sources& sources)
    : m_sources(sources)
    , m_schemas(std::make_unique<Schemas>(sources.schemas.string()))
{
}

// Defined here, because the destructor must know the full types of Table and Schemas to delete
// them.
Tables::~Tables() = default;

std::unique_ptr<Tables::Table> Tables::read(const std::filesystem::path& path)
{
    auto table = std::make_unique<Table>();
    table->file = nameOf(m_sources, path);
    table->source = readFile(path);
    table->lines = split(table->source, '\n');
    auto file = table->headLine("proto-file"), type = table->headLine("proto-message");
    if (file.empty() || type.empty())
        throw Mistake(
            { table->file, 1 }, "a table begins with the lines '# proto-file: ...' and '# proto-message: ...'");
    // All imports share this collector, so an error from an earlier table must be cleared.
    m_schemas->errors.any = false;
    auto* schema = m_schemas->importer.Import(file);
    if (!schema)
        throw Mistake(m_schemas->errors.place, m_schemas->errors.text);
    auto* descriptor = schema->pool()->FindMessageTypeByName(type);
    if (!descriptor)
        throw Mistake({ table->file, 1 }, file + " has no message '" + type + "'");
    // The factory owns the prototype, while the new message belongs to the table.
    table->message.reset(m_schemas->factory.GetPrototype(descriptor)->New());
    FirstError errors;
    pb::TextFormat::Parser parser;
    parser.RecordErrorsTo(&errors);
    parser.WriteLocationsTo(&table->places);
    // The whole source can be parsed, head lines included, because "#" starts a comment in the
    // text format. The collector has added 1 to the line, but placeOf counts from 0.
    if (!parser.ParseFromString(table->source, table->message.get()))
        throw Mistake(table->placeOf(errors.place.line - 1), errors.text);
    return table;
}

const Tables::Table* Tables::table(const std::string& name)
{
    // The lock covers the map and the import of schemas. The returned pointer stays valid after
    // it, because tables are never removed and the map holds them by pointer.
    std::lock_guard lock(m_mutex);
    auto known = m_tables.find(name);
    if (known != m_tables.end())
        return known->second.get();
    for (auto& folder : m_sources.subfolders("tables"))
        if (auto path = folder / (name + ".textproto"); exists(path))
            return (m_tables[name] = read(path)).get();
    return nullptr;
}

const pb::Message* Tables::find(const std::string& name)
{
    auto* found = table(name);
    return found ? found->message.get() : nullptr;
}

std::vector<Value> Tables::values(const std::string& path)
{
    std::vector<Value> found;
    for (auto& one : split(path, '|')) {
        auto steps = split(one, '.');
        // An unknown table adds no values, whereas an unknown field makes walk throw. The first
        // step is the table's name, so walk starts at step 1.
        if (auto* root = table(steps.at(0)))
            root->walk({ root->message.get(), nullptr, &root->places, 0, 0, steps[0] }, steps, 1, found);
    }
    return found;
}

Tables& tablesOf(const Sources& sources)
{
    // Built at the first call, from the sources given then; later calls return the same tables.
    static Tables all(sources);
    return all;
}

// Works for fields that aren't repeated. An unset field returns its default.
std::string field(const pb::Message& record, const std::string& name)
{
    auto* field = record.GetDescriptor()->FindFieldByName(name);
    if (!field)
        throw std::runtime_error(std::string(record.GetTypeName()) + " has no field " + name);
    return print(record, field, -1);
}

std::vector<std::string> captures(const std::string& text, const std::string& pattern)
{
    regex_t compiled;
    if (regcomp(&compiled, pattern.c_str(), REG_EXTENDED))
        throw std::runtime_error("invalid pattern: " + pattern);
    std::vector<std::string> taken;
    // The first entry is for the whole match, the second for the group.
    regmatch_t match[2];
    // Offsets are relative to `at`. With "([0-9]+)" and "a1b22", the first match takes "1" and
    // moves to 2, and the second takes "22" from 2 + 1 and moves to 5, the end. REG_NOTBOL keeps
    // "^" from matching in the middle of the text.
    for (size_t at = 0; at < text.size() && !regexec(&compiled, text.c_str() + at, 2, match, at ? REG_NOTBOL : 0);) {
        taken.push_back(text.substr(at + size_t(match[1].rm_so), size_t(match[1].rm_eo - match[1].rm_so)));
        // An empty match must still move on by one letter, or the loop would never end.
        at += size_t(std::max(match[0].rm_eo, 1));
    }
    regfree(&compiled);
    return taken;
}

}
