#include "Base/InstalledResources.h"

#include "Base/FileManager.h"
#include "Base/StringManager.h"
#include "engine/app/director.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/file/files.h"

#include <cstdlib>
#include <filesystem>
#include <sstream>

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr const char* kResourceVersionFile = "VERSION.cc"; // a file in the workspace, with the version of the resources
// Files next to the workspace. kOwner contains the version of the client that the resources belong to. kFullSet is
// written when all resources are installed, and contains the client's version and the number of installed files.
constexpr const char *kOwner = "soversion", *kFullSet = "b.ver";

std::istringstream note(const char* name)
{
    return std::istringstream(Files::readFile(Files::getWritablePath() + name).value_or(""));
}

// Counts the installed files, to notice when a restored backup or a cleaner app has left only some of them. Skips the
// folder of the tables, where the game itself adds and removes files.
int countFiles()
{
    int files = 0;
    std::error_code error, unknown;
    fs::recursive_directory_iterator file(FileManager::Instance()->GetWriteablePath(), error), end;
    for (; !error && file != end; file.increment(error)) {
        files += file->is_regular_file(unknown);
        if (file->path().filename() == "proto_a_q")
            file.disable_recursion_pending();
    }
    return files;
}

// Drops the cached sprite sheets, fonts and texts. Otherwise, screens would still use the old ones after an update.
void dropCaches()
{
    Director::get().forgetFiles();
    StringManager::Instance()->ReloadString();
}

}

int InstalledResources::Version()
{
    auto* files = FileManager::Instance();
    auto version = Files::readFile(files->GetWriteablePath() + '/' + kResourceVersionFile);
    return version ? std::atoi(version->c_str()) : kBuiltInVersion;
}

bool InstalledResources::AreComplete()
{
    bool isOld = FileManager::Instance()->IsFileExist(kResourceVersionFile) && Version() <= kBuiltInVersion;
    std::string owner, fullSet;
    int files = 0;
    note(kOwner) >> owner;
    note(kFullSet) >> fullSet >> files;
    return !isOld && owner == kClientVersion && fullSet.starts_with(kClientVersion) && countFiles() >= files;
}

bool InstalledResources::DeleteAll()
{
    log("RES VERSION CHECK DELETE OLD DATA");
    auto* files = FileManager::Instance();
    std::error_code error;
    // kFullSet is removed first, so that the remaining files don't count as complete if the deletion is interrupted.
    Files::remove(kFullSet);
    fs::remove_all(files->GetWriteablePath(), error); // packages may have added files of any name
    for (auto* name : { "slipzipdir", "v.ver", "tb.ver", "notice.zip" })
        fs::remove_all(Files::getWritablePath() + name, error);
    dropCaches();
    return files->MakeDepthDir("proto_a_q", false) && files->MakeDepthDir("proto_a_w", false)
        && Files::writeFile(kOwner, kClientVersion);
}

bool InstalledResources::Finish()
{
    dropCaches();
    return Files::writeFile(kFullSet, format("%s\n%d\n", kClientVersion, countFiles()));
}
