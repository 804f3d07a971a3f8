#pragma once

#include "Base/FileManager.h"
#include "Base/StringManager.h"
#include "Base/ZQStream.h"
#include "tests/support/test_folder.h"

#include <gtest/gtest.h>

// Returns the file manager, which works in a temporary folder. All tests share this folder, because the file manager
// can't change to another one.
inline FileManager* workspace()
{
    static TestFolder folder;
    engine::Files::setWritablePath(folder.path());
    return FileManager::Instance();
}

// Tests with a folder that contains only a table of strings. Each string is its own id in brackets, such as "[12]".
class WorkspaceTest : public testing::Test {
protected:
    WorkspaceTest()
    {
        std::filesystem::remove_all(files->GetWriteablePath());
        std::filesystem::create_directory(files->GetWriteablePath());
        engine::Files::setSearchPaths({ files->GetWriteablePath() });
        std::vector<std::string> texts;
        for (int id = 0; id < 800; ++id)
            texts.push_back('[' + std::to_string(id) + ']');
        setTexts(texts);
    }

    void setTexts(const std::vector<std::string>& texts)
    {
        auto table = ZQStream::CreateWriteStream();
        table.WriteShort(int16_t(texts.size()));
        for (auto& text : texts)
            table.WriteString(text);
        files->SaveFile("str.bin", table.Data());
        StringManager::Instance()->ReloadString();
    }
    std::string content(const std::string& name) { return engine::Files::readFile(name).value_or("(missing)"); }

    FileManager* files = workspace();
};
