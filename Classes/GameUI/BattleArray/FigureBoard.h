#pragma once

#include "GameUI/BattleArray/SwapBoard.h"

class ZQCCBNode;

// The edited formation as it will stand in battle. Figures are swapped by dragging. A tap selects one, and a second tap
// opens the list of those who could take his place; an empty place opens it at once.
class FigureBoard : public SwapBoard {
public:
    bool init() override;
    void show(int mapId); // a map that the table lacks changes nothing

private:
    ZQCCBNode* getCard(int position) const;
    void select(int position);
    void dim(int position);
    void onTapped(int position);

    int m_selected = kNowhere;
};
