#pragma once

#include "GameUI/BattleArray/SwapBoard.h"

class ZQCCBNode;

// The edited formation as it will stand in battle. The player swaps figures by dragging. A tap selects a figure, and a
// second tap opens a list of generals that can replace it. A tap on an empty position opens the list at once.
class FigureBoard : public SwapBoard {
public:
    bool init() override;
    void show(int mapId); // does nothing if the id is unknown

private:
    ZQCCBNode* getCard(int position) const;
    void select(int position);
    void dim(int position);
    void onTapped(int position);

    int m_selected = kNowhere;
};
