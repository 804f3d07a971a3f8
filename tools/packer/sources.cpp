/*
 * Reads source files and traces their contents back to places in the project: names are relative
 * to its folder, and a generated line can carry the place that it was made from.
 */
#include "tools/packer/plan.h"

#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

namespace pack {

std::string readFile(const fs::path& path)
{
    std::ifstream file(path, std::ios::binary);
    std::ostringstream text;
    text << file.rdbuf();
    // Checks the file's stream, not `text`. An empty file sets the fail bit of `text` only, and is
    // returned as an empty string.
    if (!file)
        throw std::runtime_error(path.string() + ": can't be read");
    auto read = text.str();
    // Skips a byte order mark, which some editors write.
    return read.starts_with("\xEF\xBB\xBF") ? read.substr(3) : read;
}

std::string nameOf(const Sources& sources, const fs::path& path)
{
    // The name is relative to the project's folder: "bundle/...", or "build/..." for generated files.
    return (sources.folder.filename() / path.lexically_relative(sources.folder)).lexically_normal().generic_string();
}

std::vector<fs::path> Sources::subfolders(const std::string& name) const
{
    std::vector<fs::path> found;
    for (auto& root : { folder, made })
        if (!root.empty() && exists(root / name))
            found.push_back(root / name);
    return found;
}

Place writtenAt(std::string& line, const Place& place)
{
    constexpr std::string_view kBy = " # by ";
    // "a # by b.txt:7" becomes "a" and gives { "b.txt", 7 }. A line without the mark stays as it
    // is and gives `place`.
    const auto mark = line.rfind(kBy), colon = line.rfind(':');
    if (mark == std::string::npos || colon < mark)
        return place;
    Place written { line.substr(mark + kBy.size(), colon - mark - kBy.size()), std::atoi(line.c_str() + colon + 1) };
    line.resize(mark);
    return written;
}

std::string stampOf(const fs::path& path)
{
    return std::to_string(fs::file_size(path)) + "@"
        + std::to_string(fs::last_write_time(path).time_since_epoch().count());
}

}
