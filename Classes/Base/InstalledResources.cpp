#include "Base/InstalledResources.h"

#include "Base/FileManager.h"
#include "Base/StringManager.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/file/files.h"

#include <cstdlib>
#include <filesystem>

using namespace engine;

namespace {

constexpr const char* kResourceVersionFile = "VERSION.cc"; // in the workspace: the resources' version
constexpr const char* kOwner = "soversion"; // beside it: which client's resources these are

std::string firstLine(const std::string& file)
{
    auto text = Files::readFile(Files::getWritablePath() + file).value_or("");
    return text.substr(0, text.find('\n'));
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
    return !isOld && firstLine(kOwner) == kClientVersion && firstLine(kFullSet).starts_with(kClientVersion);
}

bool InstalledResources::DeleteAll()
{
    log("RES VERSION CHECK DELETE OLD DATA");
    auto* files = FileManager::Instance();
    std::error_code error;
    Files::remove(kFullSet); // first: whatever interrupts this, the rest isn't whole any more
    std::filesystem::remove_all(files->GetWriteablePath(), error); // packages may have brought files of any name
    for (auto* name : { "slipzipdir", "v.ver", "tb.ver", "notice.zip" })
        std::filesystem::remove_all(Files::getWritablePath() + name, error);
    readAnew();
    return files->MakeDepthDir("proto_a_q", false) && files->MakeDepthDir("proto_a_w", false)
        && Files::writeFile(kOwner, kClientVersion);
}

bool InstalledResources::FinishFullSet(const std::string& version)
{
    return FinishUpdate(version) && Files::writeFile(kFullSet, kClientVersion);
}

bool InstalledResources::FinishUpdate(const std::string& version)
{
    readAnew();
    // One that's no newer than what came with the client would pass for old at the next start.
    bool isNewer = std::atoi(version.c_str()) > kBuiltInVersion;
    return !isNewer || FileManager::Instance()->SaveFile(kResourceVersionFile, version);
}
