/*
 * Swaps the running scene as soon as the attached file completes any timeline. The next scene is
 * cleared on use, so each one is opened at most once.
 */
#include "Battle/BattleFieldScene.h"

#include "engine/app/director.h"

void SceneExit::setExitFile(ZQCCBNode* file)
{
    m_file = file;
    file->setAnimationCompletedCallback([this](ZQCCBNode*, const std::string&) {
        if (auto next = std::exchange(m_nextScene, nullptr))
            engine::Director::get().replaceScene(next);
    });
}

void SceneExit::playExitAnimation()
{
    if (m_file)
        m_file->runAnimationByName("Exit");
}

bool BattleFieldScene::init()
{
    if (!loadScene("ccb/scene_main.ccbi"))
        return false;
    setExitFile(scene());
    return true;
}
