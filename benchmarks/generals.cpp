/*
 * Prepares matching halves of a test with many generals: a gzipped table that defines them, and
 * the message that says the player owns them.
 */
#include "benchmarks/generals.h"

#include "engine/file/files.h"
#include "Model/general.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"

#include <filesystem>
#include <random>
#include <zlib.h>

using namespace CProto;

std::string downloadGenerals(int count)
{
    general::generallist table;
    ModelParseUtil::loadTable(table);
    // This is a copy, so the rows to copy from and their number stay the same while the table
    // grows. With 100 rows, id 250 gets a copy of row 50.
    const auto models = table.generals();
    for (int id = 0; id < count; ++id)
        if (!firstWith(models, &general::generalinfo::id, id))
            appendTo(*table.mutable_generals(), models[id % models.size()]).set_id(uint32_t(id));
    const auto bytes = table.SerializeAsString();
    const auto path = ModelParseUtil::get_cache_filePath("general.proto.dat");
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    auto* file = gzopen(path.c_str(), "wb");
    gzwrite(file, bytes.data(), unsigned(bytes.size()));
    gzclose(file);
    engine::Files::clearPathCache();
    return path;
}

ZQCMD_SC_USERGENERAL_FULLDATASC generalList(int count)
{
    // The default seed is fixed, so equal counts give equal lists in each run.
    std::minstd_rand random;
    ZQCMD_SC_USERGENERAL_FULLDATASC list;
    for (int id = 0; id < count; ++id) {
        stGeneralData general;
        // Ids are stored in 16 bits, so `count` can't go beyond 32,768.
        general.container_index = general.general_id = int16_t(id);
        general.level = int16_t(1 + random() % 60);
        general.attributes = general.base_attributes = { 900, 100, 100, 100, 100 };
        general.fixed_fates = { 5 };
        list.generals.push_back(general);
        list.souls.push_back(int(1 + random() % 200));
    }
    return list;
}
