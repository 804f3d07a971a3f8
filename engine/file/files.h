#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Files by name. Since names can come from the server, ".." is refused, and so are absolute paths outside the writable
// folder and the search paths. Double slashes are fine. Thread-safe.
namespace Files {
void setWritablePath(const std::string& folder); // called by the host before the launch
std::string getWritablePath(); // ends in "/"
void setSearchPaths(const std::vector<std::string>& folders); // searched in this order; the bundle comes last
std::vector<std::string> getSearchPaths();
// Replaces one of the bundle's files by the file at `path`, which may be anywhere. An empty path undoes this. Called by
// the host before the launch.
void replace(const std::string& name, const std::string& path);
void clearPathCache(); // call this after installing files

// Returns the path of the first file found: in the search paths, then under "publish/" in them, then in the writable
// folder. If there is none, returns the name itself. A refused name gives an empty string, which opens nothing.
std::string fullPath(const std::string& name);
bool exists(const std::string& name);
std::optional<std::string> readFile(const std::string& name); // no value if it's missing
// Calls `read` with the file's path. If that fails, calls it with the path of the bundle's own file, since a damaged
// download may hide a good file. Returns false if neither can be read.
bool load(const std::string& name, const std::function<bool(const std::string& path)>& read);
// The path of the bundle's own file, even if a download hides it. Empty if there is none.
std::string bundledPath(const std::string& name);
// Only files in the writable folder can be changed, and relative paths start there. `writeFile` and `writeCopy` write a
// temporary file and rename it, so nothing is lost if the process is killed. They return false if the file couldn't be
// written completely, and create no folders.
bool writeFile(const std::string& path, std::string_view data); // synced to disk, so it survives a power failure
bool writeCopy(const std::string& path, std::string_view data); // not synced: for files that can be downloaded again
bool remove(const std::string& path);
bool createFolder(const std::string& path); // also creates missing parent folders
std::vector<std::string> listFolder(const std::string& path); // names, sorted
}

// Installs many files in a folder, and in the folders below it, atomically: all or none, even if the process dies
// meanwhile. The files are synced to disk together, since each sync takes a phone some milliseconds.
namespace NewFiles {
bool write(const std::string& path, std::string_view data); // under a temporary name, until `install`
bool install(const std::string& folder);
// Cleans up after an interrupted installation: completes it if all its files were written, and otherwise deletes the
// new files. Must be called before the folder is read.
bool settle(const std::string& folder);
}

// Stored settings, in one file in the writable folder. It's written by `flush`, and when the game enters the
// background. A damaged file counts as empty. Thread-safe.
namespace Settings {
bool getBool(const std::string& key, bool byDefault = false);
void setBool(const std::string& key, bool value);
float getFloat(const std::string& key, float byDefault = 0);
void setFloat(const std::string& key, float value);
void flush();
void reload(); // reads the file again, after the writable folder has changed
}

}
