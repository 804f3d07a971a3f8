/*
 * Forwards requests for screens to the current scene or, if another scene is needed, to the scene
 * manager. Queries and popup calls do nothing or return null or 0 while there's no scene. The free
 * functions at the end of that chain let other code reach an open view without holding a pointer
 * to it. The rest wraps services of the device and the settings.
 */
#include "Framework/CGame.h"

#include "Base/GameSettings.h"
#include "Base/GameSize.h"
#include "Base/ZQPlatform.h"
#include "engine/app/director.h"
#include "engine/app/host.h"
#include "engine/base/log.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/CurrentScene.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "Framework/ZQView.h"

using namespace engine;

void CGame::ChangeView(int sceneId, unsigned viewId)
{
    auto* current = scene();
    if (current && current->SceneID() == sceneId)
        current->ChangeView(viewId);
    else
        ZQSceneManager::Shared()->ChangeScene(sceneId, viewId);
}

void CGame::ClosePopupsAndChangeView(int sceneId, unsigned viewId)
{
    // No null check is needed for the scene, because the id is 0 without one and no SceneId is 0.
    if (CurSceneID() == sceneId)
        scene()->PopToView(viewId);
    else
        ChangeView(sceneId, viewId);
    log("ZQCCBNODE COUNT: %d", ZQCCBNode::getAllCount());
}

ZQView* CGame::ShowPopup(unsigned viewId, bool blur)
{
    return scene() ? scene()->ShowPopup(viewId, blur) : nullptr;
}

void CGame::ClosePopup(unsigned viewId)
{
    if (scene())
        scene()->ClosePopup(viewId);
}

void CGame::ClosePopups()
{
    if (scene())
        scene()->PopToRootView();
}

ZQView* CGame::TopView() const
{
    return scene() ? scene()->TopView() : nullptr;
}

ZQView* CGame::GetViewByID(unsigned viewId) const
{
    return scene() ? scene()->GetViewByID(viewId) : nullptr;
}

unsigned CGame::CurViewID() const
{
    auto* view = TopView();
    return view ? view->viewID() : 0;
}

int CGame::CurSceneID() const
{
    return ZQSceneManager::Shared()->CurrSceneID();
}

bool CGame::hasScene() const
{
    return scene();
}

Object* openView(unsigned viewId)
{
    auto* game = CGame::Instance();
    // Managers may call this before the game object exists, and then get null as for a closed
    // view.
    return game ? game->GetViewByID(viewId) : nullptr;
}

bool refreshView(unsigned viewId)
{
    // The result tells whether the view was open, not whether refreshing changed anything.
    return withView<ZQView>(viewId, [](auto& view) { view.refresh(); });
}

void CGame::OpenUrl(const std::string& url)
{
    log("Open URL : %s", url);
    ZQPlatform::Instance()->ZQOpenUrl(url);
}

int CGame::GetFreeStorageSize()
{
    return hostService().call<int>("GetFreeStorangeSize");
}

int64_t CGame::GetFreeStorangeSizeByLong()
{
    return hostService().call<jlong>("GetFreeStorangeSizeByLong");
}

void CGame::Exit()
{
    Director::get().end();
}

Size CGame::GetGameSize()
{
    return kGameSize;
}

std::string CGame::getApiURL()
{
    auto host = gameSetting("apiHost"); // "api.game.example", or "https://api.game.example"
    // Removes slashes at the end, since the path below starts with one. If the setting is empty or
    // only slashes, npos + 1 is 0 and the host becomes empty.
    host.erase(host.find_last_not_of('/') + 1);
    return (host.find("://") == host.npos ? "http://" : "") + host + "/api/2.0";
}
