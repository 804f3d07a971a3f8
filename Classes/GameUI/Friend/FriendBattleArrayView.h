#pragma once

#include "Framework/Screen.h"

class HeadBoard;

// Another player's formation, only to look at: its map with the heads, a card for each of them, and the pet. The head
// that is lit and the card that is shown stay together.
class FriendBattleArrayView : public Screen {
public:
    bool init() override;

private:
    void initMyMapData(int mapId);
    void initPetData();
    void updateHeadSelState(int position);
    void jumpToPageViewCell(int page);

    engine::WeakRef<HeadBoard> m_heads;
    int m_mapType = 0;
};
