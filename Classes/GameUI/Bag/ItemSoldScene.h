#pragma once

#include "Framework/Screen.h"
#include "ModelManager/things/InventoryManager.h"

#include <vector>

// The sale: the player ticks equipment, items or skills, as the SoldManager says, and sells them at once. Every change
// of the bag or of the skills takes all ticks away, so that nothing is sold that the player hasn't seen.
class ItemSoldScene : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    int rowCount() const;
    void fill(SceneCell& cell, int row);
    bool isTicked(int key) const;
    void onSellCheckClicked(int key);
    void refreshSoldMoney();
    void showRebackMessage(int gridId);
    void onSaleClicked();

    BAGITEMTYPE m_kind = kBagEquipment;
    std::vector<int> m_ticked; // grid ids or indexes of skills, in the order in which they were ticked
};
