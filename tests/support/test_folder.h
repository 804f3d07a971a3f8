/*
 * Gives a test its own folder on disk and points the engine's global writable path to it for the
 * object's lifetime. The destructor sets the path to the current folder before deleting the files.
 */
#pragma once

#include "engine/file/files.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

// Creates a temporary folder, and uses it as the engine's writable folder. The destructor deletes it.
class TestFolder {
public:
    TestFolder()
    {
        std::string name = (std::filesystem::temp_directory_path() / "test-XXXXXX").string();
        // mkdtemp() writes the final name over the X's, so it needs a string that can be changed.
        m_path = mkdtemp(name.data());
        engine::Files::setWritablePath(m_path);
    }
    ~TestFolder()
    {
        engine::Files::setWritablePath(".");
        std::filesystem::remove_all(m_path);
    }
    TestFolder(const TestFolder&) = delete;
    TestFolder& operator=(const TestFolder&) = delete;

    const std::filesystem::path& path() const { return m_path; }
    void put(const std::string& name, const std::string& content) const
    {
        std::filesystem::create_directories((m_path / name).parent_path());
        std::ofstream(m_path / name, std::ios::binary) << content;
        engine::Files::clearPathCache();
    }

private:
    std::filesystem::path m_path;
};
