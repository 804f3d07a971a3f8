/*
 * Offers parsed tables in two forms: as records of texts for other code, and as binary files that
 * the plan writes. Both get their tables from tablesOf, so they share the parsed messages.
 * planTables only registers the work; a table is read and packed when its function is called.
 */
#include "tools/packer/rows.h"
#include "tools/packer/table_reader.h"

#include <google/protobuf/descriptor.h>
#include <zlib.h>

namespace pack {

namespace {

std::string gzip(const std::string& data)
{
    z_stream stream {};
    // 15 selects the largest window, and adding 16 makes zlib write a gzip header instead of its
    // own.
    constexpr int kGzip = 15 + 16;
    deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, kGzip, 9, Z_DEFAULT_STRATEGY);
    // The bound is large enough for the whole output, so a single call of deflate can finish it.
    // The text is cut to the real size afterwards.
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

std::string packTable(const Sources& sources, const std::filesystem::path& path)
{
    auto data = tablesOf(sources).find(path.stem())->SerializeAsString();
    // Tables are compressed unless their source contains this mark.
    return readFile(path).find("# stored: plain") == std::string::npos ? gzip(data) : data;
}

}

std::vector<Record> tableRecords(const Sources& sources, const std::string& path)
{
    // "reward.rewarditemlist" means the list rewarditemlist of the table reward.
    const auto dot = path.find('.');
    auto* table = tablesOf(sources).find(path.substr(0, dot));
    if (!table || dot == std::string::npos)
        throw std::runtime_error("no table '" + path + "'");
    auto* list = table->GetDescriptor()->FindFieldByName(path.substr(dot + 1));
    if (!list || !list->is_repeated() || !list->message_type())
        throw std::runtime_error("the table has no list '" + path.substr(dot + 1) + "'");
    std::vector<Record> records;
    for (int i = 0; i < table->GetReflection()->FieldSize(*table, list); ++i) {
        auto& message = table->GetReflection()->GetRepeatedMessage(*table, list, i);
        auto& record = records.emplace_back();
        for (int n = 0; n < message.GetDescriptor()->field_count(); ++n)
            if (auto* one = message.GetDescriptor()->field(n); !one->is_repeated() && !one->message_type())
                record.emplace(one->name(), field(message, std::string(one->name())));
    }
    return records;
}

void planTables(Plan& plan)
{
    std::string schemaStamps; // the stamps of all schemas, because a table's schema may import others
    for (auto& entry : std::filesystem::directory_iterator(plan.sources.schemas / "Model"))
        if (entry.path().extension() == ".proto")
            schemaStamps += stampOf(entry.path()) + "\n";
    for (auto& folder : plan.sources.subfolders("tables"))
        for (auto& entry : std::filesystem::directory_iterator(folder)) {
            auto path = entry.path();
            if (path.extension() != ".textproto")
                continue;
            // The function keeps a reference to the plan's sources, so the plan must still exist
            // when it runs. The path is copied, because the loop's variable is gone by then.
            plan.add({ { "proto_a_q/" + path.stem().string() + ".proto.dat" }, stampOf(path) + schemaStamps,
                [&sources = plan.sources, path] { return std::vector { packTable(sources, path) }; } });
        }
}

}
