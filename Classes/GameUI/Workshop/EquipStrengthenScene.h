#pragma once

#include "Framework/Screen.h"

// Raises the level of the piece that the InventoryManager names, for silver: once, or as far as the server allows. The
// hammer falls when the request is sent, and the server's lines report the result.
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
    bool m_busy = false; // the hammer is falling, and the server hasn't replied
    bool m_resultPending = false;
};
