#pragma once

#include "engine/draw/texture.h"

#include <atomic>
#include <string>
#include <string_view>

namespace engine {
class Node;
}

// Notified, on the main thread, when the unpacking of a package has ended.
class UnzipListener : public engine::Delegate {
public:
    virtual void UnzipFinished(bool failed) = 0;
};

// The files that the client writes. Downloaded resources are unpacked into the workspace, a folder that comes first in
// the search paths, so that an updated file overrides the bundle's. Names in the workspace are relative to it; a name
// that leads out of it is refused.
class FileManager {
public:
    static FileManager* Instance(); // the first call makes the folders and sets the search paths

    const std::string& GetWriteablePath() const { return m_workspace; } // without a slash at its end
    bool HasWorkspace(bool create); // true once it exists and a package was unpacked into it
    bool NeedToUnzip() const;

    // Whether the file exists. If it's in the workspace, `path` becomes its full path.
    bool checkFileExist(std::string& path) const; // in the workspace or in the bundle
    bool checkFileExist(std::string&& path) const { return checkFileExist(path); }
    bool checkFileExistInWritePathReplace(std::string& path) const;
    bool IsFileExist(std::string_view name) const; // in the workspace

    bool MakeDepthDir(std::string_view path, bool isFile); // makes all folders of a path; a file's own name isn't one
    bool SaveFile(std::string_view name, std::string_view data); // makes the file's folders, too
    void DeleteFilesInFolder(const std::string& folder); // and in its subfolders; the folders stay

    // A package is a zip archive of files named "./zqcard_oz/..." or "zqcard_oz/...", and belongs to a set. Packages
    // are unpacked in order, and the files of the whole set are installed together, with its last package. If a file
    // has any other name, or the set is too large, nothing changes.
    struct Package {
        std::string file;
        int number = 0, total = 1; // the package's number in its set, and the size of the set
    };
    bool Unzip(const Package& package, bool deleteAfter);
    void StartUnzipThread(const Package& package, bool deleteAfter, UnzipListener* listener); // one at a time
    static std::string TrimFileName(std::string_view entry); // an entry's name in the workspace; empty: refused

    // Takes the background of popups: a picture of the running scene, upside down like every texture that was drawn
    // into, and a blurred copy. Both are kept until the next call, or until the popup closes.
    void ScreenShotImage();
    engine::Texture* getScreenShotImage() const { return m_screenShot; }
    engine::Texture* getScreenShotBlurImage() const { return m_blurred; }
    void removeScreenShotImage() { m_screenShot = nullptr; }
    void removeScreenShotBlurImage() { m_blurred = nullptr; }
    // Saves a picture of a node for sharing, in "shareshot/" of the writable folder, and deletes the one before.
    bool ScreenShotImageWithNode(engine::Node* node, bool wide);
    const std::string& shareShotName() const { return m_shareShot; } // nothing in the game uses it

private:
    FileManager();
    bool unpack(const std::string& package);

    std::string m_workspace;
    std::string m_shareShot;
    std::atomic<int> m_unzipping { 0 }; // running threads
    engine::Ref<engine::Texture> m_screenShot, m_blurred;
    size_t m_unpacked = 0; // bytes of the set's packages so far
};
