// Registers the screens that lead into the game.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Login/CGView.h"
#include "GameUI/Login/CreateActorScene.h"
#include "GameUI/Login/LoadingScenes.h"
#include "GameUI/Login/LoginLoadingScene.h"
#include "GameUI/Login/LoginMainScene.h"
#include "GameUI/Login/LoginServerListScene.h"
#include "GameUI/Login/LoginWaittingScene.h"
#include "GameUI/Login/ReNameDlg.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/LoginManager.h"

void addLogin()
{
    ViewRegistry::add<ResLoadingScene>(kResourceLoadingView);
    ViewRegistry::add<LoginMainScene>(kTitleScreenView);
    ViewRegistry::add<LoginServerListScene>(kServerListView);
    ViewRegistry::add<CreateActorScene>(kCreateActorView);
    // One class stands behind both this id and kLoadingView, so a change to LoginLoadingScene
    // shows up in both views.
    ViewRegistry::add<LoginLoadingScene>(kLoginBackdropView);
    ViewRegistry::add<LoginLoadingScene>(kLoadingView);
    ViewRegistry::add<CGView>(kOpeningVideoView);
    ViewRegistry::add<ReNameDlg>(kRenameView);
    ViewRegistry::add<LoginWaittingScene>(kQueueView);
    ViewRegistry::add<UpdateDlgScene>(kUpdateDialogView);
    // Asks the LoginManager at each call, so the caller gets the partition chosen by then, not the
    // one at registration. Code that needs the number can go through the hook without depending on
    // the login classes.
    featureHooks().partition = [] { return int(LoginManager::Instance()->getPardId()); };
}
