#pragma once

#include "Framework/Screen.h"

struct FriendMailInfo;
struct MailWithAttachments;

// Shows one mail from the system or from a friend, with its whole text and its attachments. The MailManager says which
// mail. The player can claim the attachments, delete the mail and reply to it. The manager closes this screen when the
// mail no longer exists.
class MailDetailPanel : public Screen {
public:
    bool init() override;
    void refresh() override; // shows whether the attachments have been claimed; everything else stays the same
    void onExit() override;

private:
    void showFrame(const MailWithAttachments& mail, const FriendMailInfo* letter);
    void showText(const std::string& text, bool rich);
    void showAttachments(const MailWithAttachments& mail);

    void onDelete();
    void onReceive();
    void onReply();
    void onSender();

    engine::Ref<ZQCCBNode> m_sheet; // the scene file that contains the text and the buttons
};
