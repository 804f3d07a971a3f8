#pragma once

#include "Framework/Screen.h"

// The game doesn't use the classes in this file. The scene in which battles play is in render/BattleScene.h.

// Plays a scene file's timeline "Exit", then switches to another scene.
class SceneExit {
public:
    void setExitFile(ZQCCBNode* file); // a child of the scene or layer that exits
    void setNextScene(engine::Scene* next) { m_nextScene = next; }
    void playExitAnimation();

private:
    engine::WeakRef<ZQCCBNode> m_file;
    engine::Ref<engine::Scene> m_nextScene;
};

class BattleFieldScene : public Screen, public SceneExit {
public:
    bool init() override;
};

// An empty layer. Its owner adds the sprites, and calls setExitFile with the scene file that plays when the layer
// exits.
class BattleSpriteLayer : public engine::Layer, public SceneExit { };
