#pragma once

#include "engine/file/files.h"
#include "FileManager.h"
#include "tests/support/test_folder.h"

#include <gtest/gtest.h>

// A phone with the game's own bundle, on which nobody has played yet.
class DeviceTest : public testing::Test {
protected:
    DeviceTest()
    {
        namespace fs = std::filesystem;
        static TestFolder folder; // the file manager lives for the whole program, so its folder does, too
        engine::Files::setWritablePath(folder.path());
        workspace = FileManager::Instance()->GetWriteablePath();
        for (auto& entry : fs::directory_iterator(folder.path()))
            fs::remove_all(entry);
        fs::create_directories(workspace + "/proto_a_q");
        useBundle(BUNDLE);
    }

    void useBundle(const std::string& path) { engine::Files::setSearchPaths({ workspace, path }); }

    // A table that an update has brought.
    void download(const std::string& table, const std::string& content)
    {
        std::ofstream(workspace + "/proto_a_q/" + table, std::ios::binary) << content;
        engine::Files::clearPathCache();
    }

    std::string workspace;
};
