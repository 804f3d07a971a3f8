#pragma once

#include "engine/file/files.h"
#include "engine/scene/scene_reader.h"
#include "tests/support/stage.h"

#include <filesystem>

// A test with scene files of its own.
class SceneFileTest : public StageTest {
protected:
    SceneFileTest()
    {
        std::string name = (std::filesystem::temp_directory_path() / "scenes-XXXXXX").string();
        m_folder = mkdtemp(name.data());
        engine::Files::setWritablePath(m_folder);
        engine::Files::createFolder(m_folder / "publish/ui");
    }
    ~SceneFileTest() override
    {
        engine::Files::setWritablePath(".");
        std::filesystem::remove_all(m_folder);
    }

    // Below "publish/ui/".
    void write(const std::string& name, const std::string& text)
    {
        engine::Files::writeFile(m_folder / "publish/ui" / name, text);
        engine::Files::clearPathCache();
    }
    engine::Node* read(const std::string& name, engine::Object* owner = nullptr)
    {
        return engine::SceneReader().read("publish/ui/" + name, owner);
    }
    engine::Node* show(const std::string& name)
    {
        auto* root = read(name);
        scene->addChild(root);
        return root;
    }

private:
    std::filesystem::path m_folder;
};
