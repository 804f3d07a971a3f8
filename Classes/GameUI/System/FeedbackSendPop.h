#pragma once

#include "GameUI/mail/MailSendPanel.h"

// A message to the game's developers. The player doesn't get a reply.
class FeedbackSendPop : public MailSendPanel {
public:
    bool init() override;

private:
    void onSend() override;
};
