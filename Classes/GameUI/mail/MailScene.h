#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

#include <set>

// The mailbox, with a tab each for mails from the system, mails from friends, and battle reports. It opens with the tab
// that the player used last, which the MailManager stores.
class MailScene : public Screen, public TabbedScreen {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void openTab(int type) override; // `type` is a CProto::eMailType
    void updateTagNum();

private:
    void onSelectTag(int type);
    void leaveList();
    void reloadMailData();
    void showCounts();

    TabStrip m_tabs;
    std::set<uint64_t> m_seen; // mails that were listed here; they stay marked as new until the player leaves the list
};
