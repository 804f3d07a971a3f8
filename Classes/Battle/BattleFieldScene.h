#pragma once

#include "Framework/Screen.h"

// Two bare stages. Battles use neither: theirs is render/BattleScene.h.

// Plays a scene file's timeline "Exit", and then gives the stage to another scene.
class SceneExit {
public:
    void setExitFile(ZQCCBNode* file); // a child of whoever leaves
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

// Empty: its owner brings the sprites, and the file to leave by.
class BattleSpriteLayer : public engine::Layer, public SceneExit { };
