#include "Battle/BattleFieldScene.h"

#include "engine/app/director.h"

bool BattleFieldScene::init()
{
    if (!loadScene("ccb/scene_main.ccbi"))
        return false;
    scene()->setAnimationCompletedCallback([this](ZQCCBNode*, const std::string&) {
        if (auto next = std::exchange(m_nextScene, nullptr))
            engine::Director::get().replaceScene(next);
    });
    return true;
}

void BattleFieldScene::playExitAnimation()
{
    scene()->runAnimationByName("Exit");
}
