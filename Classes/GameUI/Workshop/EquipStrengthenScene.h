#pragma once

#include "Framework/Screen.h"

// Raises the level of a piece of equipment for silver, by one or by as many levels as the server allows. The
// InventoryManager says which piece. The hammer's animation starts with the request. The server's messages report the
// result.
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
    int m_level = 0, m_cap = 0; // the equipment's level and highest possible level, as last shown
    int64_t m_cost = 0;
    bool m_busy = false; // the hammer's animation is running, or the server hasn't replied yet
    bool m_resultPending = false;
};
