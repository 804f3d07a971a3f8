#pragma once

#include "GameUI/drawcard/DrawResultScreen.h"

class PopGeneralDialog;

// The card of a single draw. After a moment, its general greets the player.
class DrawCardResultView : public DrawResultScreen {
public:
    bool init() override;
    void refresh() override;

private:
    void showCard();
    void onResultShowOver(float);

    engine::WeakRef<PopGeneralDialog> m_bubble;
};
