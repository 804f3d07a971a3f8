#pragma once

#include "Framework/Screen.h"

// A popup above a meeting with a general. While the popup is open, the meeting hides its buttons. They appear again no
// matter how the popup is closed.
class MeetingPopup : public Screen {
public:
    void keyBackClicked() override;

protected:
    virtual void onBack() { backToEmotion(); }
    void backToEmotion();
};
