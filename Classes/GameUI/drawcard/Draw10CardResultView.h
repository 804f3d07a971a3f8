#pragma once

#include "GameUI/drawcard/DrawResultScreen.h"

// The cards of a draw of ten, dealt side by side. A tap shows one large.
class Draw10CardResultView : public DrawResultScreen {
public:
    bool init() override;

private:
    void deal(int index);
};
