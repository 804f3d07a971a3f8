#pragma once

#include "Framework/Screen.h"

class BattleArrayInfo_MapLayer;

// The formation. Its map shows the portrait of each column's general. Below it are the columns' cards, one per page.
// The selected portrait and the visible page always belong to the same column.
class BattleArray_InfoView : public Screen {
public:
    bool init() override;
    void refresh() override;
    void update(float) override;
    void onForGround() override { tellGuide(); }

    // Called by BattleArrayInfo_MapLayer.
    void setSelColumIndex(int position); // -1 selects none
    void jumpToPageViewCell(int page);
    void updatePageViewData(int page); // reloads all pages, and makes `page` the visible one

private:
    void showPower();
    void showPet();
    void refreshSelPageData(int page);
    void onShare();
    void onPet();

    engine::WeakRef<BattleArrayInfo_MapLayer> m_heads;
    int m_mapId = -1, m_mapType = 0;
    int m_selected = -1; // the selected position on the map, which also decides the visible page
};
