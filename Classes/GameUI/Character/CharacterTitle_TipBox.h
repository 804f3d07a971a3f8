#pragma once

#include "Framework/Screen.h"

// Announces a new title, which the TitleManager has taken from its queue. The server decides whether the box has a
// button to wear the title, or closes by itself.
class CharacterTitle_TipBox : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void effectCallBackFunc() override { close(); }

private:
    void showTitle();
    void wear();
    void onHeadline();
    void goOn();
    void countShown(float seconds);

    int m_titleId = -1;
    bool m_waitsForPlayer = false;
    float m_shown = 0; // seconds during which no other popup was on top
    // The player has asked to wear the title. The next ZQCMD_SC_HIGHLIGHT_TIP is the server's reply.
    bool m_useRequested = false;
};
