#pragma once

#include "Framework/Screen.h"

// A bare field that plays its way out and then gives the stage to another scene. Battles don't use it: theirs is
// render/BattleScene.h.
class BattleFieldScene : public Screen {
public:
    bool init() override;

    void setNextScene(engine::Scene* next) { m_nextScene = next; }
    void playExitAnimation();

private:
    engine::Ref<engine::Scene> m_nextScene;
};
