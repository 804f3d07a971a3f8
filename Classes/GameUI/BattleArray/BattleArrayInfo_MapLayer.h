#pragma once

#include "GameUI/BattleArray/PortraitBoard.h"

class BattleArray_InfoView;

// The portraits of the saved formation's generals, above their cards. A touch selects a general. Swapping two generals
// saves the formation at once.
class BattleArrayInfo_MapLayer : public PortraitBoard {
public:
    static BattleArrayInfo_MapLayer* create(int mapId, BattleArray_InfoView* owner)
    {
        return engine::make<BattleArrayInfo_MapLayer>(mapId, owner);
    }
    using PortraitBoard::init;
    bool init(int mapId, BattleArray_InfoView* owner);

    void initHeadData(); // selects the first general if none is selected
    void updateHeadSelState(int selected);

private:
    void onPressed(int position);
    void onSwapped(int to);

    BattleArray_InfoView* m_owner = nullptr; // the screen that contains this layer
    int m_selected = kNowhere;
};
