#include "engine/file/files.h"

#include "engine/base/log.h"

#include <algorithm>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <map>
#include <mutex>
#include <span>
#include <unistd.h>

namespace engine {

namespace fs = std::filesystem;

namespace {

// kWaiting is the suffix of new files that wait to be installed. kInstalling is a marker file in a folder whose
// installation has begun. Both contain a backslash, which no other file name does.
constexpr std::string_view kWaiting = "\\next";
constexpr const char* kInstalling = "/\\installing";
constexpr uintmax_t kLargestFile = 256 << 20; // larger files count as damaged, and are read as empty

// Returns the absolute path of a folder, ending in a slash.
std::string folder(const std::string& path);

struct State {
    std::mutex mutex;
    std::string writable = folder(".");
    std::vector<std::string> search;
    std::map<std::string, std::string> replaced;
    // Paths by name. Missing files aren't cached, since they may be installed later.
    std::map<std::string, std::string, std::less<>> found;
    std::mutex writing;
};

State& state()
{
    static auto* files = new State; // never destroyed, since threads may still read files at process exit
    return *files;
}

std::string folder(const std::string& path)
{
    std::error_code error;
    std::string absolute = fs::absolute(path.empty() ? "." : path, error).lexically_normal().string();
    if (!absolute.ends_with('/'))
        absolute += '/';
    return absolute;
}

// Removes double slashes and "." from a name. Returns no value if it contains ".." or a zero byte, where the system
// would cut the name off.
std::optional<std::string> clean(const std::string& name)
{
    if (name.find('\0') != name.npos)
        return {};
    std::string path;
    for (size_t begin = 0; begin <= name.size();) {
        size_t end = std::min(name.find('/', begin), name.size());
        auto part = std::string_view(name).substr(begin, end - begin);
        if (part == "..")
            return {};
        if (!part.empty() && part != ".") {
            if (!path.empty() || name.front() == '/')
                path += '/';
            path += part;
        }
        begin = end + 1;
    }
    return path;
}

bool isBelow(const std::string& path, const std::string& folder)
{
    return path.starts_with(folder) || path + '/' == folder;
}

bool isFile(const std::string& path)
{
    std::error_code error;
    return fs::exists(path, error);
}

void refuse(const std::string& name)
{
    logOnce("Refused file name: %s", name);
}

// Looks for `path` in each folder. If none has it, looks for it in the folders' subfolders "publish/".
std::optional<std::string> findIn(std::span<const std::string> folders, const std::string& path)
{
    auto& replaced = state().replaced;
    if (auto other = replaced.find(path); other != replaced.end())
        return other->second;
    for (auto* below : { "", "publish/" })
        for (auto& folder : folders)
            if (auto full = folder + below + path; isFile(full))
                return full;
    return {};
}

// Returns the path of a file to read, no value if it's missing, or an empty string if the name is refused.
std::optional<std::string> locate(const std::string& name)
{
    auto& files = state();
    std::lock_guard lock(files.mutex);
    if (auto known = files.found.find(name); known != files.found.end())
        return known->second;
    auto path = clean(name);
    if (path && path->starts_with('/') && !isBelow(*path, files.writable)
        && std::ranges::none_of(files.search, [&](auto& folder) { return isBelow(*path, folder); })
        && std::ranges::none_of(files.replaced, [&](auto& other) { return other.second == *path; }))
        path.reset();
    if (!path) {
        refuse(name);
        return "";
    }
    auto keep = [&](const std::string& full) { return files.found[name] = full; };
    if (path->starts_with('/'))
        return isFile(*path) ? std::optional(keep(*path)) : std::nullopt;
    if (path->empty())
        return {};
    if (auto full = findIn(files.search, *path))
        return keep(*full);
    if (auto full = files.writable + *path; isFile(full))
        return keep(full);
    return {};
}

// Makes a new file name survive a power failure, on file systems that support it.
void syncFolder(const std::string& path)
{
    int folder = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0)
        return;
    fsync(folder);
    close(folder);
}

bool writeAll(const std::string& path, std::string_view data, bool store)
{
    FILE* file = std::fopen(path.c_str(), "wb");
    if (!file)
        return false;
    bool whole = data.empty() || std::fwrite(data.data(), 1, data.size(), file) == data.size();
    whole = std::fflush(file) == 0 && (!store || fsync(fileno(file)) == 0) && whole;
    return std::fclose(file) == 0 && whole;
}

// Returns the path of a file that is to be written or removed, or no value if it isn't below the writable folder.
std::optional<std::string> writablePath(const std::string& name)
{
    auto path = clean(name);
    auto folder = Files::getWritablePath();
    if (path && !path->starts_with('/'))
        path = folder + *path;
    if (path && path->starts_with(folder) && path->size() > folder.size())
        return path;
    refuse(name);
    return {};
}

}

void Files::setWritablePath(const std::string& path)
{
    std::lock_guard lock(state().mutex);
    state().writable = folder(path);
    state().found.clear();
}

std::string Files::getWritablePath()
{
    std::lock_guard lock(state().mutex);
    return state().writable;
}

void Files::setSearchPaths(const std::vector<std::string>& folders)
{
    std::lock_guard lock(state().mutex);
    state().search.clear();
    std::ranges::transform(folders, std::back_inserter(state().search), folder);
    state().found.clear();
}

std::vector<std::string> Files::getSearchPaths()
{
    std::lock_guard lock(state().mutex);
    return state().search;
}

void Files::replace(const std::string& name, const std::string& path)
{
    std::lock_guard lock(state().mutex);
    std::error_code error;
    if (path.empty())
        state().replaced.erase(name);
    else
        state().replaced[name] = fs::absolute(path, error).lexically_normal().string();
    state().found.clear();
}

void Files::clearPathCache()
{
    std::lock_guard lock(state().mutex);
    state().found.clear();
}

std::string Files::fullPath(const std::string& name)
{
    return locate(name).value_or(name);
}

bool Files::exists(const std::string& name)
{
    auto path = locate(name);
    return path && isFile(*path);
}

std::optional<std::string> Files::readFile(const std::string& name)
{
    auto path = locate(name);
    std::error_code error;
    if (!path || !fs::is_regular_file(*path, error))
        return {};
    FILE* file = std::fopen(path->c_str(), "rb");
    if (!file)
        return {};
    std::string data;
    auto size = fs::file_size(*path, error);
    data.resize(error || size > kLargestFile ? 0 : size);
    data.resize(std::fread(data.data(), 1, data.size(), file));
    std::fclose(file);
    return data;
}

bool Files::load(const std::string& name, const std::function<bool(const std::string&)>& read)
{
    auto path = locate(name).value_or("");
    if (path.empty() || read(path))
        return !path.empty();
    auto bundled = bundledPath(name);
    if (bundled.empty() || bundled == path || !read(bundled))
        return false;
    logError("%s is damaged: using the bundle's copy instead", path);
    return true;
}

std::string Files::bundledPath(const std::string& name)
{
    auto& files = state();
    std::lock_guard lock(files.mutex);
    auto path = clean(name).value_or("");
    for (auto& folder : files.search)
        if (path.starts_with(folder))
            path.erase(0, folder.size());
    if (path.empty() || path.starts_with('/') || files.search.empty())
        return {};
    return findIn(std::span(files.search).last(1), path).value_or("");
}

static bool replaceFile(const std::string& name, std::string_view data, bool store)
{
    auto path = writablePath(name);
    if (!path)
        return false;
    auto beside = *path + ".new";
    std::lock_guard lock(state().writing);
    // The data must be on the disk before the file is renamed. Otherwise a power failure may leave an incomplete file.
    if (writeAll(beside, data, store) && std::rename(beside.c_str(), path->c_str()) == 0) {
        if (store)
            syncFolder(path->substr(0, path->rfind('/')));
        Files::clearPathCache();
        return true;
    }
    std::remove(beside.c_str());
    logError("Can't write %s", *path);
    return false;
}

bool Files::writeFile(const std::string& path, std::string_view data)
{
    return replaceFile(path, data, true);
}

bool Files::writeCopy(const std::string& path, std::string_view data)
{
    return replaceFile(path, data, false);
}

static std::string waitingName(const std::string& path)
{
    return path + std::string(kWaiting);
}

// The final paths of the files that wait to be installed.
static std::vector<std::string> awaitedIn(const std::string& folder)
{
    std::vector<std::string> places;
    std::error_code error;
    for (fs::recursive_directory_iterator file(folder, error), end; !error && file != end; file.increment(error))
        if (auto path = file->path().string(); path.ends_with(kWaiting))
            places.push_back(path.substr(0, path.size() - kWaiting.size()));
    return places;
}

bool NewFiles::write(const std::string& name, std::string_view data)
{
    auto path = writablePath(name);
    return path && writeAll(waitingName(*path), data, false);
}

bool NewFiles::install(const std::string& folder)
{
    std::error_code error;
    for (auto& place : awaitedIn(folder))
        // An empty folder in the file's place is removed.
        if (fs::is_directory(place, error) && !fs::remove(place, error)) {
            logError("Can't install %s: a folder with files is in its place", place);
            return false;
        }
    sync();
    return Files::writeFile(folder + kInstalling, {}) && settle(folder);
}

bool NewFiles::settle(const std::string& folder)
{
    const bool installs = isFile(folder + kInstalling);
    bool done = true;
    for (auto& place : awaitedIn(folder)) {
        auto waiting = waitingName(place);
        done &= (installs ? std::rename(waiting.c_str(), place.c_str()) : std::remove(waiting.c_str())) == 0;
    }
    if (installs && done) {
        sync(); // the new names must reach the disk before the marker file is removed
        Files::remove(folder + kInstalling);
    }
    Files::clearPathCache();
    return done;
}

bool Files::remove(const std::string& name)
{
    auto path = writablePath(name);
    if (!path || std::remove(path->c_str()) != 0)
        return false;
    clearPathCache();
    return true;
}

bool Files::createFolder(const std::string& name)
{
    std::error_code error;
    auto path = folder(name) == getWritablePath() ? name : writablePath(name).value_or("");
    if (!path.empty())
        fs::create_directories(path, error);
    return !path.empty() && fs::is_directory(path, error);
}

std::vector<std::string> Files::listFolder(const std::string& name)
{
    std::vector<std::string> names;
    std::error_code error;
    if (auto path = locate(name))
        for (fs::directory_iterator entry(*path, error), end; !error && entry != end; entry.increment(error))
            names.push_back(entry->path().filename().string());
    std::ranges::sort(names);
    return names;
}

}
