#pragma once

#include "Framework/Screen.h"

// The greatest width of a friend's name, both in the list of friends and in the field for a mail's receiver.
inline constexpr float kReceiverWidth = 390;

// The list of friends that drops down from the receiver's field in the MailSendPanel. A tap on a name makes that friend
// the receiver. A tap outside the list only closes it.
class FriendDropList : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void setListPos(engine::Point position) { scene()->setPosition(position); }

private:
    void showName(SceneCell& row, int index);
    void onUpdateReceiver(int index);

    uint64_t m_receiver = 0;
    int m_chosen = 0; // the receiver's row
};
