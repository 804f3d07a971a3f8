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
// Another file stands in for one of the bundle's, wherever it lies; by the host, before the launch. An
// empty path ends that.
void replace(const std::string& name, const std::string& path);
void clearPathCache(); // after installing files

// The first existing file, tried again under "publish/", then in the writable folder; the name itself when nothing
// is found. A refused name gives an empty text, which opens nothing.
std::string fullPath(const std::string& name);
bool exists(const std::string& name);
std::optional<std::string> readFile(const std::string& name); // nothing when missing
// Gives `read` the path of the file, and if it can't use that one, the path of the bundle's own: a download may be
// damaged, and then hides a good file. False when neither will do or is there.
bool load(const std::string& name, const std::function<bool(const std::string& path)>& read);
std::string bundledPath(const std::string& name); // of the bundle's own file, whatever was downloaded; empty: none
// What changes files works in the writable folder only, where relative paths start.
// Both write beside and rename, so a kill loses nothing. False on a short write. They make no folders.
bool writeFile(const std::string& path, std::string_view data); // waits until no power failure can take it
bool writeCopy(const std::string& path, std::string_view data); // of what can be had again: waits for no disk
bool remove(const std::string& path);
bool createFolder(const std::string& path); // with its parents
std::vector<std::string> listFolder(const std::string& path); // names, sorted
}

// Many files of a folder and those below it, which take their places all together or not at all, whatever ends the
// process meanwhile. They are stored together, too: a phone needs milliseconds for each time.
namespace NewFiles {
bool write(const std::string& path, std::string_view data); // it waits beside its place
bool install(const std::string& folder);
// Ends an installation that broke off, else removes what waits. Nobody reads the folder before.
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
