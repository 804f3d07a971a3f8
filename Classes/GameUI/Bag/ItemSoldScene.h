#pragma once

#include "Framework/Screen.h"
#include "ModelManager/things/InventoryManager.h"

#include <vector>

// The sale screen. The player ticks equipment, items or skills and sells them at once. The SoldManager says which of
// the three are listed. Every change of the bag or the skills clears all ticks, so that the player never sells
// something they haven't seen.
class ItemSoldScene : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    int rowCount() const;
    void fill(SceneCell& cell, int row);
    bool isTicked(int key) const;
    void onSellCheckClicked(int key);
    void showTotal(bool show); // the total of what is ticked, or a hint to tick something
    void refreshSoldMoney();
    void showRebackMessage(int gridId);
    void onSaleClicked();

    BAGITEMTYPE m_kind = kBagEquipment;
    std::vector<int> m_ticked; // the ids of the ticked things' bag slots; for skills, their indexes
};
