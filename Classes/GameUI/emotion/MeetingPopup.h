#pragma once

#include "Framework/Screen.h"

// A popup for which the meeting below has hidden its buttons. They come back however the player closes it.
class MeetingPopup : public Screen {
public:
    void keyBackClicked() override;

protected:
    virtual void onBack() { backToEmotion(); }
    void backToEmotion();
};
