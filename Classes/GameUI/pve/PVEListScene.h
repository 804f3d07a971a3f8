#pragma once

#include "Framework/Screen.h"

class MapCell;
class ZQChooser;

// The entrance to the campaign. It shows pages of chapters. A board below drops down with the open maps of the current
// chapter, the newest on top. The title switches between normal and elite maps.
class PVEListScene : public Screen {
public:
    bool init() override;
    void refresh() override;
    void onEnter() override;
    void onExit() override;
    void onForGround() override { tellGuide(); }

private:
    void onNews();
    void reloadPveList();
    void reloadBoardList();
    void onSectionBtn(int chapter);
    void onMapTouched(MapCell& cell, int row);
    void switchMode(bool elite);

    // The screen is locked, and ignores touches, while the board drops down and while a new map is announced.
    void setLocked(bool locked);
    void onAnimationCompleted();
    void stampNewMap();
    void onNewAnimationCompleted();
    MapCell* newestCell();

    // Descendants of this screen, which keeps them alive.
    ZQChooser* m_dots = nullptr;
    ZQCCBNode *m_title = nullptr, *m_stamp = nullptr;
    std::pair<int, int> m_shownOpen; // how many chapters are shown as open, and how many maps
    bool m_locked = false;
};
