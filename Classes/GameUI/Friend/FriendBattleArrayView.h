#pragma once

#include "Framework/Screen.h"

class PortraitBoard;

// Another player's formation, which can't be changed: its map with the generals' portraits, a page for each general,
// and the pet. The highlighted portrait and the visible page always belong to the same general.
class FriendBattleArrayView : public Screen {
public:
    bool init() override;

private:
    void initMyMapData(int mapId);
    void initPetData();
    void updateHeadSelState(int position);
    void jumpToPageViewCell(int page);

    engine::WeakRef<PortraitBoard> m_heads;
    int m_mapType = 0;
};
