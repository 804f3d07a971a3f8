#pragma once

#include "Framework/SceneOwner.h"

struct MailBaseInfo;

// A mail in the list. Depending on the mail, its button opens it, claims a friend's gift, or leads to where a battle
// was fought. The player can also watch the battle.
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
