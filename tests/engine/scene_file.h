/*
 * Gives a test a stage and a folder in which it writes scene files as text, and loads them through
 * a new SceneReader, whose result show() also adds to the scene.
 */
#pragma once

#include "engine/scene/scene_reader.h"
#include "tests/support/stage.h"
#include "tests/support/test_folder.h"

// For tests that write their own scene files, in the folder "publish/ui/".
class SceneFileTest : public StageTest {
protected:
    void write(const std::string& name, const std::string& text) { m_folder.put("publish/ui/" + name, text); }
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
    TestFolder m_folder;
};
