#pragma once

#include "Framework/Screen.h"

// Shared by the list and the letter below it
inline constexpr float kReceiverWidth = 390;

// The friends to whom a letter can go; it drops from the MailSendPanel's receiver. A tap on a name makes that friend
// the receiver (the MailManager's send guid). A tap beside the list changes nothing. Both close the list.
class FriendDropList : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void setListPos(engine::Point position) { scene()->setPosition(position); }

private:
    void showName(SceneCell& row, int index);
    void onUpdateReceiver(int index);

    int m_chosen = 0;
};
