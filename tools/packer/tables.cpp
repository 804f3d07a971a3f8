#include "tools/packer/rows.h"

#include <google/protobuf/compiler/importer.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>
#include <memory>
#include <zlib.h>

namespace pack {

namespace pb = google::protobuf;

namespace {

class FirstError : public pb::io::ErrorCollector, public pb::compiler::MultiFileErrorCollector {
public:
    void AddError(int line, int, const std::string& message) override { keep({ {}, line + 1 }, message); }
    void AddError(const std::string& file, int line, int, const std::string& message) override
    {
        keep({ file, line + 1 }, message);
    }
    bool any = false;
    Place place;
    std::string text;

private:
    void keep(const Place& where, const std::string& message)
    {
        if (any)
            return;
        any = true;
        place = where;
        text = message;
    }
};

// The value of a head line: "# proto-message: general.generallist".
std::string headLine(const std::string& source, const std::string& name)
{
    auto start = source.find("# " + name + ":");
    if (start == std::string::npos)
        return {};
    start = source.find_first_not_of(' ', source.find(':', start) + 1);
    return source.substr(start, source.find_first_of("\r\n", start) - start);
}

class Schemas {
public:
    explicit Schemas(const Sources& sources)
        : m_importer(&m_tree, &m_errors)
    {
        m_tree.MapPath("", sources.schemas.string());
    }

    std::unique_ptr<pb::Message> parse(const std::string& name, const std::string& source)
    {
        auto file = headLine(source, "proto-file"), type = headLine(source, "proto-message");
        if (file.empty() || type.empty())
            throw Mistake({ name, 1 }, "needs the head lines '# proto-file: ...' and '# proto-message: ...'");
        m_errors.any = false;
        auto* schema = m_importer.Import(file);
        if (!schema)
            throw Mistake(m_errors.place, m_errors.text);
        auto* descriptor = schema->pool()->FindMessageTypeByName(type);
        if (!descriptor)
            throw Mistake({ name, 1 }, file + " has no message '" + type + "'");
        std::unique_ptr<pb::Message> message(m_factory.GetPrototype(descriptor)->New());
        FirstError errors;
        pb::TextFormat::Parser parser;
        parser.RecordErrorsTo(&errors);
        if (!parser.ParseFromString(source, message.get()))
            throw Mistake({ name, errors.place.line }, errors.text);
        return message;
    }

private:
    pb::compiler::DiskSourceTree m_tree;
    FirstError m_errors;
    pb::compiler::Importer m_importer;
    pb::DynamicMessageFactory m_factory;

public:
    std::map<std::string, std::unique_ptr<pb::Message>> tables; // those that lists look into, by file
};

std::mutex mutex; // the importer and its factory serve one thread at a time

Schemas& schemas(const Sources& sources)
{
    static Schemas all(sources);
    return all;
}

std::string gzip(const std::string& data)
{
    z_stream stream {};
    constexpr int kGzip = 15 + 16;
    deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, kGzip, 9, Z_DEFAULT_STRATEGY);
    std::string packed(deflateBound(&stream, data.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
    stream.avail_in = uInt(data.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = uInt(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::string packTable(const Sources& sources, const std::string& name, const std::string& source)
{
    std::string data;
    {
        std::lock_guard lock(mutex);
        data = schemas(sources).parse(name, source)->SerializeAsString();
    }
    return headLine(source, "stored") == "plain" ? data : gzip(data);
}

std::string valueOf(const pb::Message& message, const pb::FieldDescriptor* field)
{
    if (field->cpp_type() == pb::FieldDescriptor::CPPTYPE_STRING)
        return message.GetReflection()->GetString(message, field);
    std::string text;
    pb::TextFormat::PrintFieldValueToString(message, field, -1, &text);
    return text;
}

Record recordOf(const pb::Message& message)
{
    Record record;
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i)
        if (auto* field = message.GetDescriptor()->field(i); !field->is_repeated() && !field->message_type())
            record[field->name()] = valueOf(message, field);
    return record;
}

}

std::vector<Record> tableRecords(const Sources& sources, const std::string& path)
{
    auto dot = path.find('.');
    std::filesystem::path file;
    for (auto& folder : sources.rooms("tables"))
        if (auto named = folder / (path.substr(0, dot) + ".textproto"); file.empty() && exists(named))
            file = named;
    if (file.empty() || dot == std::string::npos)
        throw std::runtime_error("no table '" + path + "'");
    std::lock_guard lock(mutex);
    auto& table = schemas(sources).tables[file.string()];
    if (!table)
        table = schemas(sources).parse(nameOf(sources, file), readFile(file));
    auto* field = table->GetDescriptor()->FindFieldByName(path.substr(dot + 1));
    if (!field || !field->is_repeated() || !field->message_type())
        throw std::runtime_error("the table has no list '" + path.substr(dot + 1) + "'");
    std::vector<Record> records;
    for (int i = 0; i < table->GetReflection()->FieldSize(*table, field); ++i)
        records.push_back(recordOf(table->GetReflection()->GetRepeatedMessage(*table, field, i)));
    return records;
}

void planTables(Plan& plan)
{
    std::string schemaStamps; // a schema may import another
    for (auto& entry : std::filesystem::directory_iterator(plan.sources.schemas / "Model"))
        if (entry.path().extension() == ".proto")
            schemaStamps += stampOf(entry.path()) + "\n";
    for (auto& folder : plan.sources.rooms("tables"))
        for (auto& entry : std::filesystem::directory_iterator(folder)) {
            auto path = entry.path();
            if (path.extension() != ".textproto")
                continue;
            plan.add({ { "proto_a_q/" + path.stem().string() + ".proto.dat" }, stampOf(path) + schemaStamps,
                [&sources = plan.sources, path, name = nameOf(plan.sources, path)] {
                    return std::vector { packTable(sources, name, readFile(path)) };
                } });
        }
}

}
