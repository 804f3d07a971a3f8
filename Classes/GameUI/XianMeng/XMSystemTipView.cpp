#include "GameUI/XianMeng/XMSystemTipView.h"

#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/league/XianMeng_LeagueManager.h"

static void leaveLostLeague()
{
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kHomeView);
}

bool XMSystemTipView::init()
{
    if (!loadScene("publish/xianmeng/tip_system.ccbi"))
        return false;
    bind({ { "btn_ok", leaveLostLeague, kTouchUp }, { "btn_close", leaveLostLeague, kTouchUp } });
    return true;
}

void XMSystemTipView::refresh()
{
    constexpr size_t kMostLetters = 160;
    scene()->setLableTTF(
        "label_content", wholeCharacters(XianMeng_LeagueManager::Instance()->getSystemTip(), kMostLetters));
}

void XMSystemTipView::closedByBackKey()
{
    leaveLostLeague();
}
