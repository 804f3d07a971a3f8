// The screens on the way into the game.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Login/CGView.h"
#include "GameUI/Login/CreateActorScene.h"
#include "GameUI/Login/LoadingScenes.h"
#include "GameUI/Login/LoginLoadingScene.h"
#include "GameUI/Login/LoginMainScene.h"
#include "GameUI/Login/LoginManager.h"
#include "GameUI/Login/LoginServerListScene.h"
#include "GameUI/Login/LoginWaittingScene.h"
#include "GameUI/Login/ReNameDlg.h"
#include "ModelManager/FeatureAnswers.h"

void addLogin()
{
    ViewRegistry::add(kResourceLoadingView, ResLoadingScene::create);
    ViewRegistry::add(kTitleView, LoginMainScene::create);
    ViewRegistry::add(kServerListView, LoginServerListScene::create);
    ViewRegistry::add(kCreateActorView, CreateActorScene::create);
    ViewRegistry::add(kLoginBackdropView, LoginLoadingScene::create);
    ViewRegistry::add(16, LoginLoadingScene::create);
    ViewRegistry::add(kOpeningVideoView, CGView::create);
    ViewRegistry::add(kRenameView, ReNameDlg::create);
    ViewRegistry::add(kQueueView, LoginWaittingScene::create);
    ViewRegistry::add(kUpdateDialogView, UpdateDlgScene::create);
    answers().partition = [] { return int(LoginManager::Instance()->getPardId()); };
}
