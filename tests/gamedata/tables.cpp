/*
 * Gives the tests the game's tables and the contents of its files. A path goes through bundled()
 * before content() reads the file as it is or inflated() unpacks it. Lookups of tables and values
 * share one set, which is built at the first call.
 */
#include "tests/gamedata/tables.h"

#include "ModelManager/ModelParseUtil.h"
#include "tests/paths.h"

#include <filesystem>
#include <fstream>
#include <sstream>
#include <zlib.h>

namespace gamedata {

using namespace ModelParseUtil;
// The name ends at the file's first dot, so "battle.proto.dat" becomes "battle".
const std::vector<TableFile> tables {
#define TABLE(package, message, file, how)                                                                             \
    { std::string(file).substr(0, std::string(file).find('.')), #package "." #message, ((how)&Packed) != 0 },
#include "ModelManager/tables.def"
#undef TABLE
};

std::string bundled(const std::string& file)
{
    return std::filesystem::path(bundlePath()) / file; // `file` can also be the absolute path of a source file
}

std::string content(const std::string& file)
{
    std::ifstream stream(bundled(file), std::ios::binary);
    std::ostringstream text;
    text << stream.rdbuf();
    return text.str();
}

std::string inflated(const std::string& file)
{
    std::string all;
    char part[65536];
    gzFile stream = gzopen(bundled(file).c_str(), "rb");
    // gzread() gives 0 at the end and -1 on an error, and both stop the loop. A file that can't be
    // opened gives an empty string.
    for (int read; stream && (read = gzread(stream, part, sizeof part)) > 0;)
        all.append(part, size_t(read));
    gzclose(stream);
    return all;
}

static pack::Tables& all()
{
    static const pack::Sources sources { sourcePath("bundle"), builtPath("gamedata"), sourcePath("Classes"), {}, {} };
    static pack::Tables written(sources);
    return written;
}

const google::protobuf::Message* table(const std::string& name)
{
    return all().find(name);
}

std::vector<Value> values(const std::string& path)
{
    return all().values(path);
}

}
