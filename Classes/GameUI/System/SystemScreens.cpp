// Registers the settings and the screens with news from the game's developers.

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
