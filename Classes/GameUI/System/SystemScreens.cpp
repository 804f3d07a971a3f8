// What the game's makers have to say, and the player's settings.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/System/ChargeNoticeView.h"
#include "GameUI/System/FeedbackSendPop.h"
#include "GameUI/System/NoticeListView.h"
#include "GameUI/System/SystemSetView.h"

void addSystemScreens()
{
    ViewRegistry::add<NoticeListView>(kNoticeBoardView);
    ViewRegistry::add<SystemSetView>(kSettingsView);
    ViewRegistry::add<FeedbackSendPop>(kFeedbackView);
    ViewRegistry::add<ChargeNoticeView>(kRechargeNoticeView);
}
