#pragma once

#include "Framework/Screen.h"

// Where silver raises the level of the piece that the InventoryManager names: once, or as far as the server goes. The
// hammer falls as the request leaves, and the server's lines tell what came of it.
class EquipStrengthenScene : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void strengthen(bool automatic);
    void onAnswer();

    void showTexiao();
    void DoTexiaoEnd(ZQCCBNode* effect, const std::string& timeline);
    void onResultLines();
    void showResult();

    int m_gridId = 0;
    int m_level = 0, m_cap = 0; // as they're shown
    int64_t m_cost = 0;
    bool m_busy = false; // the hammer falls, and the server hasn't answered
    bool m_resultPending = false;
};
