/*
 * Builds a modal dialog whose picture matches the sex of the player's character. One button quits
 * the game, while the other button and the back key both end in onCancelButton().
 */
#include "GameUI/ExitScene.h"

#include "Framework/CGame.h"
#include "Framework/UntouchLayer.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "ModelManager/Character.h"

bool ExitScene::init()
{
    if (!loadScene("publish/Common/UI/tips_android.ccbi"))
        return false;
    scene()->setPosition(getContentSize().width / 2, getContentSize().height / 2);
    setTouchEnabled(true);
    setTouchPriority(-1);
    showMaskLayer(true);
    // The screen itself takes touches at priority -1, so the buttons get a priority of their own.
    for (auto* button : { "tips_android_cancle_button", "tips_android_exit_button" })
        scene()->setTouchPriority(button, kDialogButtonPriority);
    bool girl = Character::Instance()->getSex() == 1;
    for (auto* part : { "icon", "talk" }) {
        scene()->setChildVisible(std::string("tips_android_girl_") + part, girl);
        scene()->setChildVisible(std::string("tips_android_boy_") + part, !girl);
    }
    bind({ { "tips_android_cancle_button", &ExitScene::onCancelButton },
        { "tips_android_exit_button", [] { CGame::Instance()->Exit(); } } });
    return true;
}

void ExitScene::keyBackClicked()
{
    if (takeBackKey())
        onCancelButton();
}

void ExitScene::onCancelButton()
{
    // The current scene closes the dialog, and there may be no current scene.
    if (auto* scene = ZQSceneManager::Shared()->CurrScene())
        scene->closeModal();
}
