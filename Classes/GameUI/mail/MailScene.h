#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

#include <set>

// The mailbox: the system's mails, the friends' and the records of battles, a tab each. It opens on the MailManager's
// type, which is the tab of the last visit.
class MailScene : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void setTag(int type) { m_tabs.open(type); } // CProto::eMailType
    void updateTagNum();

private:
    void onSelectTag(int type);
    void leaveList();
    void reloadMailData();
    void showCounts();

    TabStrip m_tabs;
    std::set<uint64_t> m_seen; // mails in this list, which are new until the player leaves it
};
