#include "GameUI/XianMeng/XMSystemTipView.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/ForeignText.h"
#include "ModelManager/league/XianMeng_LeagueManager.h"

static void leaveLostLeague()
{
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kHomeView);
}

bool XMSystemTipView::init()
{
    constexpr size_t kMostLetters = 160;
    if (!loadScene("publish/xianmeng/tip_system.ccbi"))
        return false;
    bind({ { "btn_ok", leaveLostLeague, kTouchUp }, { "btn_close", leaveLostLeague, kTouchUp } });
    scene()->setLableTTF(
        "label_content", wholeCharacters(XianMeng_LeagueManager::Instance()->getSystemTip(), kMostLetters));
    return true;
}

void XMSystemTipView::keyBackClicked()
{
    engine::Ref keep(this);
    Screen::keyBackClicked();
    if (!isRunning())
        leaveLostLeague();
}
