#include "Base/FileManager.h"

#include "Base/GameSize.h"
#include "Base/InstalledResources.h"
#include "Base/ZQSpriteBlur.h"
#include "engine/app/director.h"
#include "engine/app/main_queue.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/draw/render_texture.h"
#include "engine/file/files.h"
#include "engine/node/layer.h"

#include <filesystem>
#include <fstream>
#include <functional>
#include <memory>
#include <minizip/unzip.h>
#include <optional>
#include <thread>

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr const char* kFirstUnzip = "first_unzip"; // a setting, which is true until the first package is unpacked
constexpr std::string_view kVersionFile = "VERSION.cc";
// Limits for one unpacked file and for all files of an update together, in bytes. They are needed because even a small
// zip archive can unpack to an enormous size.
constexpr size_t kLargestEntry = 16 << 20, kLargestSet = 1 << 30;

std::string picturesToShare()
{
    return Files::getWritablePath() + "shareshot";
}

bool isFile(const std::string& path)
{
    std::error_code error;
    return Files::exists(path) && fs::is_regular_file(path, error);
}

struct Entry {
    std::string name;
    size_t size = 0;
};

Entry currentEntry(unzFile archive)
{
    unz_file_info64 info {};
    unzGetCurrentFileInfo64(archive, &info, nullptr, 0, nullptr, 0, nullptr, 0);
    std::string name(info.size_filename, '\0');
    unzGetCurrentFileInfo64(archive, &info, name.data(), name.size(), nullptr, 0, nullptr, 0);
    return { std::move(name), size_t(info.uncompressed_size) };
}

// Returns the content of the archive's current entry, or no value if it's damaged.
std::optional<std::string> readEntry(unzFile archive, size_t size)
{
    std::string data(size, '\0');
    if (unzOpenCurrentFile(archive) != UNZ_OK)
        return {};
    bool isWhole = unzReadCurrentFile(archive, data.data(), unsigned(size)) == int(size);
    return unzCloseCurrentFile(archive) == UNZ_OK && isWhole ? std::optional(std::move(data)) : std::nullopt;
}

// Calls `take` for each file. Skips folders, which zip programs may add. Returns false if `take` does, or if the
// archive is truncated.
bool forEachFile(unzFile archive, const std::function<bool(const Entry&)>& take)
{
    int step = unzGoToFirstFile(archive);
    for (; step == UNZ_OK; step = unzGoToNextFile(archive))
        if (auto entry = currentEntry(archive); !entry.name.ends_with('/') && !take(entry))
            return false;
    return step == UNZ_END_OF_LIST_OF_FILE;
}

// Returns false if a downloaded file with this name would clash with the bundle, because one of them has a file where
// the other has a folder. Such a download would prevent the installation of all later packages.
bool fitsTheBundle(const fs::path& name)
{
    const auto folders = Files::getSearchPaths();
    const fs::path bundle = folders.empty() ? "" : folders.back();
    std::error_code error;
    if (fs::is_directory(bundle / name, error))
        return false;
    for (auto above = name.parent_path(); !above.empty(); above = above.parent_path())
        if (above == kVersionFile || fs::is_regular_file(bundle / above, error))
            return false;
    return true;
}

// Returns whether the file is a zip archive without entries. Such an archive contains nothing but an end record, and
// minizip reports it as an error.
bool isEmptyArchive(const std::string& path)
{
    const auto record = std::string("PK\5\6") + std::string(18, '\0');
    std::string bytes(record.size() + 1, '\0');
    std::ifstream file(path, std::ios::binary);
    file.read(bytes.data(), std::ssize(bytes));
    return file.gcount() == std::ssize(record) && bytes.starts_with(record);
}

}

FileManager* FileManager::Instance()
{
    // Never destroyed, since its textures can't be freed once the engine has ended.
    static auto* manager = new FileManager;
    return manager;
}

FileManager::FileManager()
    : m_workspace(Files::getWritablePath() + "zqcard_oz")
{
    HasWorkspace(true);
    NewFiles::settle(m_workspace);
    MakeDepthDir("proto_a_q", false);
    MakeDepthDir("proto_a_w", false);
    auto paths = Files::getSearchPaths();
    paths.insert(paths.begin(), m_workspace);
    Files::setSearchPaths(paths);
    for (auto& path : paths)
        log("%s", path);
    addBackgroundWork([this] { return m_unzipping > 0; });
}

bool FileManager::HasWorkspace(bool create)
{
    if (!NeedToUnzip())
        return true;
    if (create && !Files::createFolder(m_workspace))
        logError("Can't create the folder %s", m_workspace);
    return false;
}

bool FileManager::NeedToUnzip() const
{
    return !Files::exists(m_workspace) || Settings::getBool(kFirstUnzip, true);
}

bool FileManager::checkFileExistInWritePathReplace(std::string& path) const
{
    auto inWorkspace = m_workspace + '/' + path;
    if (path.empty() || !isFile(inWorkspace))
        return false;
    path = inWorkspace;
    return true;
}

bool FileManager::checkFileExist(std::string& path) const
{
    return checkFileExistInWritePathReplace(path) || (!path.empty() && Files::exists(path));
}

bool FileManager::IsFileExist(std::string_view name) const
{
    return isFile(m_workspace + '/' + std::string(name));
}

bool FileManager::MakeDepthDir(std::string_view path, bool isFile)
{
    if (path.empty())
        return false;
    if (isFile)
        path = path.substr(0, path.rfind('/') == path.npos ? 0 : path.rfind('/'));
    return path.empty() || Files::createFolder(m_workspace + '/' + std::string(path));
}

bool FileManager::SaveFile(std::string_view name, std::string_view data)
{
    auto path = m_workspace + '/' + std::string(name);
    if (!name.empty() && MakeDepthDir(name, true) && Files::writeFile(path, data))
        return true;
    logError("Can't write %s, %d bytes", path, data.size());
    return false;
}

void FileManager::DeleteFilesInFolder(const std::string& folder)
{
    for (auto& name : Files::listFolder(folder)) {
        if (name.starts_with('.'))
            continue;
        auto path = folder + '/' + name;
        std::error_code error;
        auto kind = fs::symlink_status(path, error).type();
        if (kind == fs::file_type::directory)
            DeleteFilesInFolder(path);
        else if (kind == fs::file_type::regular)
            Files::remove(path);
    }
}

std::string FileManager::TrimFileName(std::string_view entry)
{
    constexpr std::string_view kFolder = "zqcard_oz/";
    if (entry.starts_with("./")) // some zip programs leave out the "./"
        entry.remove_prefix(2);
    if (!entry.starts_with(kFolder) || entry.find('\\') != entry.npos)
        return {};
    auto name = fs::path(entry.substr(kFolder.size())).lexically_normal();
    bool isFile = name.has_filename() && name != ".";
    return !isFile || name.is_absolute() || *name.begin() == ".." ? "" : name.string();
}

bool FileManager::Unzip(const Package& package, bool deleteAfter)
{
    if (package.number == 0)
        m_unpacked = 0;
    const bool isLast = package.number + 1 == package.total;
    const bool done = unpack(package.file) && (!isLast || NewFiles::install(m_workspace));
    if (!done)
        NewFiles::settle(m_workspace); // completes an interrupted installation, or else deletes the unpacked files
    Settings::setBool(kFirstUnzip, false);
    if (deleteAfter)
        Files::remove(package.file);
    return done;
}

bool FileManager::unpack(const std::string& package)
{
    const auto path = Files::fullPath(package);
    if (isEmptyArchive(path))
        return true;
    std::unique_ptr<void, int (*)(void*)> archive(unzOpen(path.c_str()), unzClose);
    if (!archive) {
        logError("Can not find the zip file  :[%s]", package);
        return false;
    }
    size_t unpacked = m_unpacked;
    auto check = [&](const Entry& entry) {
        const auto name = TrimFileName(entry.name);
        bool isNamed = !name.empty() && fitsTheBundle(name);
        bool fits = entry.size <= kLargestEntry && (unpacked += entry.size) <= kLargestSet;
        if (!isNamed || !fits)
            logError(isNamed ? "%s: %s exceeds the size limits" : "%s: %s isn't the name of a file in zqcard_oz/",
                package, entry.name);
        return isNamed && fits;
    };
    auto write = [&](const Entry& entry) {
        auto name = TrimFileName(entry.name);
        auto data = readEntry(archive.get(), entry.size);
        // Skips a version file that isn't newer than the resources shipped with the client. Because of such a file, the
        // next start would treat all downloaded resources as outdated.
        if (data && name == kVersionFile && std::atoi(data->c_str()) <= InstalledResources::kBuiltInVersion)
            return true;
        bool isWritten = data && MakeDepthDir(name, true) && NewFiles::write(m_workspace + '/' + name, *data);
        if (!isWritten)
            logError(data ? "%s: can't write %s" : "%s: %s is damaged", package, entry.name);
        return isWritten;
    };
    if (!forEachFile(archive.get(), check) || !forEachFile(archive.get(), write))
        return false;
    m_unpacked = unpacked;
    return true;
}

void FileManager::StartUnzipThread(const Package& package, bool deleteAfter, UnzipListener* listener)
{
    ++m_unzipping;
    std::thread([=, this, listener = WeakRef(listener)]() mutable {
        bool failed = !Unzip(package, deleteAfter);
        runOnMain([failed, listener = std::move(listener)] {
            if (auto* waiting = listener.get())
                waiting->UnzipFinished(failed);
        });
        --m_unzipping;
    }).detach();
}

void FileManager::ScreenShotImage()
{
    Ref<Scene> scene = Director::get().getRunningScene();
    auto* shot = RenderTexture::create(int(kGameSize.width), int(kGameSize.height));
    auto* blurred = RenderTexture::create(int(kGameSize.width), int(kGameSize.height));
    if (!scene || !shot || !blurred)
        return;
    auto window = Director::get().getWinSize();
    auto position = scene->getPosition();
    auto rotation = scene->getRotation();
    shot->begin();
    scene->setPosition((kGameSize.width - window.width) / 2, (kGameSize.height - window.height) / 2);
    scene->setRotation(180);
    scene->visit();
    shot->end();
    scene->setPosition(position);
    scene->setRotation(rotation);
    m_screenShot = shot->getTexture();

    auto* blur = ZQSpriteBlur::createWithTexture(m_screenShot);
    blur->setPosition(kGameMiddle);
    blur->setFlipX(true);
    blur->setBlurSize(3);
    blurred->begin();
    blur->visit();
    blurred->end();
    m_blurred = blurred->getTexture();
}

bool FileManager::ScreenShotImageWithNode(Node* node, bool wide)
{
    // The picture's size, and the position of the node's lower-left corner in it.
    auto size = wide ? Size { 628, 528 } : Size { 555, 669 };
    auto place = wide ? Point { 315, 194 } : Point { 279.5f, 338.5f };
    auto* shot = node ? RenderTexture::create(int(size.width), int(size.height)) : nullptr;
    if (!shot)
        return false;
    auto anchor = node->getAnchorPoint();
    auto position = node->getPosition();
    node->setAnchorPoint({});
    node->setPosition(place);
    shot->begin();
    node->visit();
    shot->end();
    node->setAnchorPoint(anchor);
    node->setPosition(position);

    DeleteFilesInFolder(picturesToShare());
    m_shareShot = format("shareshot/%ld.png", int64_t(Clock::seconds()));
    return shot->save(m_shareShot);
}
