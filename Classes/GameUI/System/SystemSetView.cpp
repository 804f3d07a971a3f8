/*
 * Connects the buttons of the settings with the managers that do the work. The state of the two
 * switches lives in the AudioManager: a toggle changes it there, then calls refresh() to read it
 * back and redraw. The web links share openWebPage(), which handles a missing address.
 */
#include "GameUI/System/SystemSetView.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/SysSettingManager.h"
#include "network/SocketThread.h"

namespace {

void openWebPage(const std::string& address)
{
    // An empty address means that the page isn't available, so the player gets a message instead.
    if (address.empty())
        return Screen::tip(kTextNotOpenYet);
    CGame::Instance()->OpenUrl(address);
}

void openForum()
{
    // The settings close first, even if there is no forum address and only the message appears.
    CGame::Instance()->ClosePopup(kSettingsView);
    openWebPage(SysSettingManager::Instance()->getGameForumAddressStr());
}

void logOutOnPurpose()
{
    SocketThread::Instance()->SetSocketUnEffect(); // so that the end of the connection isn't reported as an error
    LoginManager::Instance()->logout();
}

}

bool SystemSetView::init()
{
    if (!loadScene("publish/Common/UI/shezhi.ccbi"))
        return false;
    bind({
        { "music_btn", &SystemSetView::toggleMusic },
        { "effect_btn", &SystemSetView::toggleEffects },
        { "notice_btn", [] { SysSettingManager::Instance()->showNoticeBoardView(); } },
        { "forum_btn", openForum },
        { "feedback_btn", [] { CGame::Instance()->ShowPopup(kFeedbackView); } },
        { "logout_btn", logOutOnPurpose },
        { "hastrelPermit_btn", [] { openWebPage(StringManager::GetString(kTextLicencePage)); } },
        { "serviceContract_btn", [] { openWebPage(StringManager::GetString(kTextContractPage)); } },
        { "privacyPolicy_btn", [] { openWebPage(StringManager::GetString(kTextPrivacyPage)); } },
    });
    return true;
}

void SystemSetView::refresh()
{
    showSwitch("music", AudioManager::isCanPlayBgMusic());
    showSwitch("effect", AudioManager::isCanPlayEffects());
}

// The name is the prefix of three nodes: for "music", music_yikaiqi and music_yikaiqidi are
// visible while it's on, and music_kaiqi while it's off.
void SystemSetView::showSwitch(const std::string& name, bool on)
{
    scene()->setChildVisible(name + "_yikaiqi", on);
    scene()->setChildVisible(name + "_yikaiqidi", on);
    scene()->setChildVisible(name + "_kaiqi", !on);
}

void SystemSetView::toggleMusic()
{
    AudioManager::Instance()->switchMusic(!AudioManager::isCanPlayBgMusic());
    refresh();
}

void SystemSetView::toggleEffects()
{
    AudioManager::Instance()->switchEffects(!AudioManager::isCanPlayEffects());
    refresh();
}
