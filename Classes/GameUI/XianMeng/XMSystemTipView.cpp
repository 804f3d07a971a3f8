/*
 * Shows the league manager's system tip in a popup whose two buttons both end in goBack(), which
 * closes the popups and changes to the home view.
 */
#include "GameUI/XianMeng/XMSystemTipView.h"

#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/league/XianMeng_LeagueManager.h"

bool XMSystemTipView::init()
{
    if (!loadScene("publish/xianmeng/tip_system.ccbi"))
        return false;
    bind({ { "btn_ok", &XMSystemTipView::goBack, kTouchUp }, { "btn_close", &XMSystemTipView::goBack, kTouchUp } });
    return true;
}

void XMSystemTipView::refresh()
{
    constexpr size_t kMostLetters = 160;
    // Cuts a long tip at the limit without leaving part of a character at its end.
    scene()->setLableTTF(
        "label_content", wholeCharacters(XianMeng_LeagueManager::Instance()->getSystemTip(), kMostLetters));
}

void XMSystemTipView::goBack()
{
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kHomeView);
}
