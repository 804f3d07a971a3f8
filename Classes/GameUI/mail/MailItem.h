#pragma once

#include "Framework/SceneOwner.h"

struct MailBaseInfo;

// A mail in the list, with a button that opens the mail or claims a friend's gift. A battle report has one button that
// plays the battle, and often a second one that leads to the screen where such battles are started.
class MailItem : public SceneCell {
public:
    bool init() override;
    void setMailInfo(const MailBaseInfo* mail);

    static std::string ageText(int64_t sent, int64_t now); // for example "(3 d)"

private:
    void setContent(const std::string& text, bool rich);
    void showNewIcon(bool show);
    void onAction();
    void onWatch();

    uint64_t m_mailId = 0;
};
