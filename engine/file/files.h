#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Files by name. Names can come from the server: "..", and absolute paths outside the writable folder and the search
// paths, are refused. Double slashes are fine. Any thread.
namespace Files {
void setWritablePath(const std::string& folder); // by the host, before the launch
std::string getWritablePath(); // ends in "/"
void setSearchPaths(const std::vector<std::string>& folders); // in order, the bundle last
std::vector<std::string> getSearchPaths();
// Replaces one of the bundle's files with another one, from anywhere; by the host, before the launch. An empty path
// undoes that.
void replace(const std::string& name, const std::string& path);
void clearPathCache(); // after installing files

// The path of the first file found: in the search paths, then under "publish/" in them, then in the writable folder.
// The name itself when there is none. A refused name gives an empty string, which opens nothing.
std::string fullPath(const std::string& name);
bool exists(const std::string& name);
std::optional<std::string> readFile(const std::string& name); // nothing when missing
// Calls `read` with the file's path, and if that fails, with the path of the bundle's own file: a damaged download may
// hide a good one. False when neither can be read.
bool load(const std::string& name, const std::function<bool(const std::string& path)>& read);
std::string bundledPath(const std::string& name); // of the bundle's own file, not a download; empty: none
// Files can be changed in the writable folder only, where relative paths start. `writeFile` and `writeCopy` write a
// temporary file and rename it, so nothing is lost if the process is killed. They return false on an incomplete write,
// and create no folders.
bool writeFile(const std::string& path, std::string_view data); // synced to disk, so it survives a power failure
bool writeCopy(const std::string& path, std::string_view data); // not synced: for what can be fetched again
bool remove(const std::string& path);
bool createFolder(const std::string& path); // with its parents
std::vector<std::string> listFolder(const std::string& path); // names, sorted
}

// Installs many files in a folder and those below it atomically: all or none, even if the process dies meanwhile. They
// are synced to disk together, too, since a phone needs milliseconds for each sync.
namespace NewFiles {
bool write(const std::string& path, std::string_view data); // under a temporary name, until `install`
bool install(const std::string& folder);
// Completes an interrupted installation, or else removes the waiting files. Must be called before the folder is read.
bool settle(const std::string& folder);
}

// Stored switches: one file in the writable folder, written on flush and on entering the background. A damaged file
// counts as empty. Any thread.
namespace Settings {
bool getBool(const std::string& key, bool byDefault = false);
void setBool(const std::string& key, bool value);
float getFloat(const std::string& key, float byDefault = 0);
void setFloat(const std::string& key, float value);
void flush();
void reload(); // reads the file again: after the writable folder changed
}

}
