#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"
#include "ModelManager/things/InventoryManager.h"

#include <optional>

// The bag: equipment, items and skills, a tab each. Above the formation it's a popup with one tab, to pick a piece or a
// skill from. The InventoryManager's BagListData says which.
class BagSceneList : public Screen, public BagView {
public:
    bool init() override;
    void refresh() override; // keeps the list's scroll position

    // Called before an item is used. Its row then keeps its place on the screen, whatever rows are added.
    void cacheOptCellOffPosBefore(int gridId);
    void notifyItemDelete(int) override { m_usedRow.reset(); }

    void onEnter() override;
    void onForGround() override;
    void enterBackground() override { m_usedRow.reset(); }

private:
    struct UsedRow {
        int gridId;
        float y; // in the list's window
    };

    bool isPicking() const;
    void setUpTabs();
    void setUpFilters();

    void sortRows() const;
    int rowCount() const;
    std::optional<float> placeOf(int gridId) const; // the `y` of an item's row; none if it's out of sight
    void showFromStart();
    void resetListPos();

    void onTabClicked(int tab);
    void tellGuideOfPieces();
    void onSaleClicked();
    void onSync(unsigned command);

    BagListData m_purpose;
    BAGITEMTYPE m_tab = kBagEquipment;
    TabStrip m_tabs, m_filters;
    std::optional<UsedRow> m_usedRow;
};
