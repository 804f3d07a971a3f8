#pragma once

#include "GameUI/drawcard/DrawResultScreen.h"

// The ten cards of a tenfold draw. They're dealt one by one. A tap on a card shows it large.
class Draw10CardResultView : public DrawResultScreen {
public:
    bool init() override;

private:
    void deal(int index);
};
