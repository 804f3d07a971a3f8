#pragma once

#include "Framework/Screen.h"

struct FriendMailInfo;
struct MailWithAttachments;

// The MailManager's detail mail, of the system or of a friend: its whole text and what is attached. It can be claimed,
// deleted and answered; the manager closes this when it's gone.
class MailDetailPanel : public Screen {
public:
    bool init() override;
    void refresh() override; // whether the attachments are claimed
    void onExit() override;

private:
    void showFrame(const MailWithAttachments& mail, const FriendMailInfo* letter);
    void showText(const std::string& text, bool rich);
    void showAttachments(const MailWithAttachments& mail);

    void onDelete();
    void onReceive();
    void onReply();
    void onSender();

    engine::Ref<ZQCCBNode> m_sheet; // the file with the text and the buttons
};
