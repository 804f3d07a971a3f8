/*
 * Switches scenes and carries over what must survive the switch. ChangeScene notes the open dialog
 * and the reconnect state, empties the old scene, frees its resources, installs the new scene with
 * its first view, and then restores one of the two.
 */
#include "Framework/ZQSceneManager.h"

#include "App/NetworkScene.h"
#include "engine/app/director.h"
#include "engine/draw/frame.h"
#include "Extensions/ZQPlistManager.h"
#include "Framework/CGame.h"
#include "Framework/ModalDialog.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/GuideManager.h"

using namespace engine;

ZQSceneManager* ZQSceneManager::Shared()
{
    static auto& manager = *new ZQSceneManager; // never destroyed, so the scene isn't destroyed at process exit either
    return &manager;
}

ZQScene* ZQSceneManager::CurrScene() const
{
    return m_current;
}

int ZQSceneManager::CurrSceneID() const
{
    return m_current ? m_current->SceneID() : 0;
}

void ZQSceneManager::ChangeScene(int sceneId, unsigned viewId)
{
    // Asking for the current scene does nothing, even with another view id. An unknown view is
    // refused before anything is torn down.
    if ((m_current && m_current->SceneID() == sceneId) || !ViewRegistry::has(viewId))
        return;
    GuideManager::Instance()->removeGuideLayer();
    auto* tips = ZQTipManager::Instance();
    // This reference keeps the dialog's content readable after the old scene has lost its
    // children.
    Ref<ModalDialog> dialog = tips->getDialog();
    const bool reconnecting = NetworkScene::Instance()->getParent();
    if (m_current)
        m_current->removeAllChildren();
    FrameCache::dropUnused();
    ZQPlistManager::ClearSpriteFrame();

    auto* scene = ZQScene::create(sceneId);
    if (!scene)
        return;
    auto& director = Director::get();
    // A scene may be scheduled but not yet running, and it must be replaced too.
    if (director.getRunningScene() || director.getNextScene())
        director.replaceScene(scene);
    else
        director.runScene(scene);
    m_current = scene;
    scene->ChangeView(viewId);
    if (sceneId == kGameScene)
        tips->SetBlockTipShow(false);
    if (viewId == kTitleScreenView)
        return; // the title screen needs neither the connection nor the old dialog
    // Reconnecting takes precedence, and the old dialog is then not shown again.
    if (reconnecting)
        NetworkScene::Instance()->ShowReConnect();
    else if (dialog && dialog->content().outlastsScene)
        tips->ShowDialog(dialog->content());
}
