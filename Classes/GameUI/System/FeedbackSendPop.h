#pragma once

#include "GameUI/mail/MailSendPanel.h"

// A letter to the game's makers. No reply is expected.
class FeedbackSendPop : public MailSendPanel {
public:
    bool init() override;

private:
    void onSend() override;
};
