#pragma once

#include "Framework/Screen.h"

class BattleArrayInfo_MapLayer;

// The formation: its map with a head for each column, and below that the columns' cards to leaf through. Head, page and
// selected column stay together.
class BattleArray_InfoView : public Screen {
public:
    bool init() override;
    void refresh() override;
    void update(float) override;
    void onForGround() override { tellGuide(); }

    // Called by the map of heads
    void setSelColumIndex(int position); // -1: none
    void jumpToPageViewCell(int page);
    void updatePageViewData(int page); // reloads all cards, and turns to this page

private:
    void showPower();
    void showPet();
    void refreshSelPageData(int page);
    void onShare();
    void onPet();

    engine::WeakRef<BattleArrayInfo_MapLayer> m_heads;
    int m_mapId = -1, m_mapType = 0;
    int m_selected = -1; // the selected position of the map, and so the page
};
