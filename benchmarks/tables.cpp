/*
 * Compares the game's loading of its data tables with the bare cost of reading, inflating and
 * parsing the same files. One list, built from tables.def, drives both sides: `loadAll` hands each
 * message to the game's `loadTable`, while `parseAll` opens the files itself. A second case first
 * writes enlarged copies to a temporary folder and lists that folder before the bundle in the
 * search paths. It cleans up both afterwards.
 */
#include "benchmarks/bench.h"
#include "engine/file/files.h"
#include "Model/activity.pb.h"
#include "Model/battlemap.pb.h"
#include "Model/button.pb.h"
#include "Model/card_gallery.pb.h"
#include "Model/charge_item_list.pb.h"
#include "Model/chat.pb.h"
#include "Model/date.pb.h"
#include "Model/drop.pb.h"
#include "Model/equip.pb.h"
#include "Model/explore.pb.h"
#include "Model/general.pb.h"
#include "Model/generalAdmire.pb.h"
#include "Model/generalFunction.pb.h"
#include "Model/generalTravel.pb.h"
#include "Model/global.pb.h"
#include "Model/guide.pb.h"
#include "Model/item.pb.h"
#include "Model/jtjb.pb.h"
#include "Model/league.pb.h"
#include "Model/league_trial.pb.h"
#include "Model/notice.pb.h"
#include "Model/pet.pb.h"
#include "Model/reward.pb.h"
#include "Model/scenario.pb.h"
#include "Model/skill.pb.h"
#include "Model/sscg.pb.h"
#include "Model/stage.pb.h"
#include "Model/store.pb.h"
#include "Model/title.pb.h"
#include "Model/treasuerBox.pb.h"
#include "Model/user.pb.h"
#include "Model/version.pb.h"
#include "Model/vip.pb.h"
#include "Model/vmk.pb.h"
#include "Model/yunyou.pb.h"
#include "ModelManager/ModelParseUtil.h"

#include <array>
#include <filesystem>
#include <fstream>
#include <google/protobuf/message_lite.h>
#include <memory>
#include <zlib.h>

namespace {

using google::protobuf::MessageLite;

using namespace ModelParseUtil;

// One entry of tables.def: `make` creates an empty message of the table's type, and `how` holds
// flags, of which only `Packed` matters here.
struct Table {
    std::unique_ptr<MessageLite> (*make)();
    const char* file;
    int how;
};
// Each TABLE line in tables.def becomes one initializer. The lambda captures nothing, so it
// converts to the plain function pointer `make`.
const Table kTables[] = {
#define TABLE(package, message, file, how)                                                                             \
    { [] { return std::unique_ptr<MessageLite>(new package::message); }, file, how },
#include "ModelManager/tables.def"
#undef TABLE
};

void loadAll()
{
    for (auto& table : kTables)
        loadTable(*table.make());
}

std::string content(const std::string& path)
{
    // Opening at the end lets tellg() return the file's size, so the string is allocated once. The
    // file must be readable, since a failed tellg() returns -1.
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    std::string bytes(size_t(file.tellg()), '\0');
    file.seekg(0);
    file.read(bytes.data(), std::streamsize(bytes.size()));
    return bytes;
}

// The first guess is four times the packed size, doubled whenever it is full. If 1,000 bytes
// inflate to 10,000, the buffer grows from 4,000 to 8,000 and 16,000 bytes and is cut to 10,000 at
// the end.
std::string inflated(const std::string& packed)
{
    std::string data(packed.size() * 4, '\0');
    z_stream stream {};
    // Adding 32 makes zlib detect by itself whether the header is gzip or zlib.
    inflateInit2(&stream, 32 + MAX_WBITS);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = uInt(packed.size());
    for (int status = Z_OK; status == Z_OK;) {
        if (stream.total_out == data.size())
            data.resize(data.size() * 2);
        // Set again in each round, since resize() may have moved the buffer.
        stream.next_out = reinterpret_cast<Bytef*>(data.data() + stream.total_out);
        stream.avail_out = uInt(data.size() - stream.total_out);
        status = inflate(&stream, Z_NO_FLUSH);
    }
    data.resize(stream.total_out);
    inflateEnd(&stream);
    return data;
}

std::string unpacked(const std::string& folder, const Table& table)
{
    auto file = content(folder + table.file);
    return table.how & Packed ? inflated(file) : file;
}

void parseAll(const std::string& folder)
{
    for (auto& table : kTables)
        table.make()->ParseFromString(unpacked(folder, table));
}

// Writes copies of the game's tables, with their rows repeated until all tables together exceed 10 MB.
void writeLargeTables(const std::string& from, const std::string& to)
{
    constexpr size_t kLarge = 10'000'000;
    size_t all = 0;
    for (auto& table : kTables)
        all += unpacked(from, table).size();
    for (auto& table : kTables) {
        std::string rows = unpacked(from, table), data;
        // Concatenated protobuf messages parse as one, with their repeated fields appended, so
        // this multiplies the rows. With 3 MB of tables the division gives 3 and the loop makes 4
        // copies, 12 MB in all.
        for (size_t i = 0; i <= kLarge / all; ++i)
            data += rows;
        // The copy must be packed like the original, because `how` still describes it to
        // `unpacked`.
        if (table.how & Packed) {
            auto* file = gzopen((to + table.file).c_str(), "wb");
            gzwrite(file, data.data(), unsigned(data.size()));
            gzclose(file);
        } else {
            std::ofstream(to + table.file, std::ios::binary) << data;
        }
    }
}

}

// Compares how long the game takes to load its tables with how long it takes just to read, inflate and parse the files.
void addTableCases(Bench& bench)
{
    const std::string bundle = BUNDLE "/proto_a_q/";
    engine::Files::setSearchPaths({ BUNDLE });
    bench.add("tables", [&] {
        return compare(
            loadAll, [&] { parseAll(bundle); }, 60);
    });
    bench.add("tables.10MB", [&] {
        auto folder = std::filesystem::temp_directory_path() / "bench-tables";
        auto downloads = (folder / "zqcard_oz/proto_a_q/").string();
        std::filesystem::create_directories(downloads);
        engine::Files::setSearchPaths({ folder / "zqcard_oz", BUNDLE });
        writeLargeTables(bundle, downloads);
        auto times = compare(loadAll, [&] { parseAll(downloads); });
        std::filesystem::remove_all(folder);
        // Nothing after this case may look for tables in the deleted folder.
        engine::Files::setSearchPaths({ BUNDLE });
        return times;
    });
}
