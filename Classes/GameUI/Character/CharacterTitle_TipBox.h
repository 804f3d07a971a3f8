#pragma once

#include "Framework/Screen.h"

// Announces the title that the TitleManager last took from its queue of new ones. The server decides whether the box
// offers to wear it or closes by itself.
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
    float m_shown = 0; // for how many seconds the box was on top
    bool m_useRequested = false; // the server's next headline is the reply
};
