#pragma once

#include "Framework/Screen.h"

class MapCell;
class ZQChooser;

// The entrance to the campaign: pages of chapters, and below them a board that drops down with the open maps of the
// current one, the newest on top. Its title switches between the normal and the elite maps.
class PVEListScene : public Screen {
public:
    bool init() override;
    void refresh() override;
    void onEnter() override;
    void onExit() override;
    void onForGround() override { tellGuide(); }

private:
    void reloadPveList();
    void reloadBoardList();
    void onSectionBtn(int chapter);
    void onMapTouched(MapCell& cell, int row);
    void switchMode(bool elite);

    // Touches are ignored while the board drops or a new map is stamped.
    void setLocked(bool locked);
    void onAnimationCompleted();
    void stampNewMap();
    void onNewAnimationCompleted();
    MapCell* newestCell();

    ZQChooser* m_dots = nullptr; // descendants, all three
    ZQCCBNode *m_title = nullptr, *m_stamp = nullptr;
    bool m_locked = false;
};
