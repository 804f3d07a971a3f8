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

constexpr const char* kResourceVersionFile = "VERSION.cc"; // in the workspace: the resources' version
// Beside it: which client's resources these are; which client's full set is whole, and how many files there were when
// something was installed last.
constexpr const char *kOwner = "soversion", *kFullSet = "b.ver";

std::istringstream note(const char* name)
{
    return std::istringstream(Files::readFile(Files::getWritablePath() + name).value_or(""));
}

// A backup or a cleaner may have left only some, or none. Beside the tables come and go the game's own.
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

// The first screen shares sheets and fonts with those that follow, which would take them from the caches as they were.
void readAnew()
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

bool InstalledResources::AreWhole()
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
    Files::remove(kFullSet); // first: whatever interrupts this, the rest isn't whole any more
    fs::remove_all(files->GetWriteablePath(), error); // packages may have brought files of any name
    for (auto* name : { "slipzipdir", "v.ver", "tb.ver", "notice.zip" })
        fs::remove_all(Files::getWritablePath() + name, error);
    readAnew();
    return files->MakeDepthDir("proto_a_q", false) && files->MakeDepthDir("proto_a_w", false)
        && Files::writeFile(kOwner, kClientVersion);
}

bool InstalledResources::Finish()
{
    readAnew();
    return Files::writeFile(kFullSet, format("%s\n%d\n", kClientVersion, countFiles()));
}
