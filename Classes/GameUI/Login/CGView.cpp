#include "GameUI/Login/CGView.h"

#include "Base/AudioManager.h"
#include "Base/SysInfoUtils.h"
#include "Battle/BattleMovie.h"
#include "engine/base/log.h"
#include "ModelManager/LoginManager.h"

CGView::~CGView()
{
    engine::log("~CGView");
}

bool CGView::init()
{
    loadScene("publish/Common/UI/loading_quangping.ccbi");
    scene()->setLableTTF("loadingtip", ZQTipManager::GetLoadingTip());
    return true;
}

void CGView::onEnter()
{
    Screen::onEnter();
    setTouchEnabled(true);
    m_framesLeft = 3; // number of frames in which the hint is visible before the video starts
    scheduleUpdate();
    AudioManager::Instance()->StopMusic(true);
}

void CGView::onExit()
{
    unscheduleUpdate();
    SysInfoUtils::Instance()->cancelCGVideo();
    Screen::onExit();
}

void CGView::update(float)
{
    if (m_framesLeft > 0 && --m_framesLeft == 0 && !SysInfoUtils::Instance()->playCGVideo())
        BattleMovie::Instance()->LocalFightDelay(0.1f);
}

void CGView::appPaused()
{
    SysInfoUtils::Instance()->cancelCGVideo();
}

void CGView::appResumed() // called when the video has ended or the player has skipped it
{
    LoginManager::Instance()->delayInvokeLocalFight();
}
