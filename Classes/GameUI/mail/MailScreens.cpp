// Registers the mailbox, and the screens for reading and writing a mail.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/mail/FriendDropList.h"
#include "GameUI/mail/MailDetailPanel.h"
#include "GameUI/mail/MailScene.h"
#include "GameUI/mail/MailSendPanel.h"

void addMailScreens()
{
    ViewRegistry::add<MailScene>(kMailView);
    ViewRegistry::add<MailDetailPanel>(kMailDetailView);
    ViewRegistry::add<MailSendPanel>(kMailSendView);
    ViewRegistry::add<FriendDropList>(kFriendDropsView);
}
