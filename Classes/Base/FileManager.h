#pragma once

#include "engine/draw/texture.h"

#include <atomic>
#include <string>
#include <string_view>

namespace engine {
class Node;
}

// Notified on the main thread when a package has been unpacked or has failed to unpack.
class UnzipListener : public engine::Delegate {
public:
    virtual void UnzipFinished(bool failed) = 0;
};

// Manages the files that the client writes. Downloaded resources are unpacked into the workspace, a folder that comes
// first in the search paths, so that an updated file overrides the bundle's. Names in the workspace are relative to it.
// A name that leads out of it is refused.
class FileManager {
public:
    static FileManager* Instance(); // the first call makes the folders and sets the search paths

    const std::string& GetWriteablePath() const { return m_workspace; } // without a slash at its end
    // Returns whether a package was ever unpacked into the workspace. With `create`, also creates the workspace's
    // folder if it doesn't exist.
    bool HasWorkspace(bool create);
    bool NeedToUnzip() const;

    // Each of these functions returns whether a file exists. If the file is in the workspace, the functions named
    // `checkFileExist...` also set `path` to its full path.
    bool checkFileExist(std::string& path) const; // looks in the workspace and in the bundle
    bool checkFileExist(std::string&& path) const { return checkFileExist(path); }
    bool checkFileExistInWritePathReplace(std::string& path) const;
    bool IsFileExist(std::string_view name) const; // looks only in the workspace

    // Creates all folders of a path. If `isFile` is true, the path's last part is the name of a file, not a folder.
    bool MakeDepthDir(std::string_view path, bool isFile);
    bool SaveFile(std::string_view name, std::string_view data); // makes the file's folders, too
    void DeleteFilesInFolder(const std::string& folder); // also in its subfolders; the folders themselves stay

    // A package is a zip archive of files named "./zqcard_oz/..." or "zqcard_oz/...", and belongs to a set. The
    // packages of a set are unpacked in order. Only after the last one, the files of all packages are installed
    // together. If any file has another name, or the set is too large, nothing is installed.
    struct Package {
        std::string file;
        int number = 0, total = 1; // the package's number in its set, and the size of the set
    };
    bool Unzip(const Package& package, bool deleteAfter);
    // Calls `Unzip` on another thread. Only one such thread may run at a time.
    void StartUnzipThread(const Package& package, bool deleteAfter, UnzipListener* listener);
    // Returns the name that an entry of an archive gets in the workspace, or an empty string if the entry is refused.
    static std::string TrimFileName(std::string_view entry);

    // Takes a picture of the running scene for the background of popups, and a blurred copy. The picture is upside
    // down, like every texture that was drawn into. Both are kept until the next call, or until the popup closes.
    void ScreenShotImage();
    engine::Texture* getScreenShotImage() const { return m_screenShot; }
    engine::Texture* getScreenShotBlurImage() const { return m_blurred; }
    void removeScreenShotImage() { m_screenShot = nullptr; }
    void removeScreenShotBlurImage() { m_blurred = nullptr; }
    // Saves a picture of a node, which the player can share, to the folder "shareshot". Deletes the previous picture.
    bool ScreenShotImageWithNode(engine::Node* node, bool wide);
    const std::string& shareShotName() const { return m_shareShot; }

private:
    FileManager();
    bool unpack(const std::string& package);

    std::string m_workspace;
    std::string m_shareShot;
    std::atomic<int> m_unzipping { 0 }; // number of running unzip threads
    engine::Ref<engine::Texture> m_screenShot, m_blurred;
    size_t m_unpacked = 0; // total size of the files unpacked so far from the current set of packages, in bytes
};
