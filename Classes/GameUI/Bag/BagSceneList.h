#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"
#include "ModelManager/formation/FormationSeat.h"
#include "ModelManager/things/InventoryManager.h"

#include <optional>

// The bag, with tabs for equipment, items and skills. From the formation, it opens as a popup with a single tab, where
// the player picks a piece of equipment or a skill. The InventoryManager's BagListData says for which of the two uses
// the screen opens.
class BagSceneList : public Screen, public BagView, public TabbedScreen {
public:
    bool init() override;
    void refresh() override; // keeps the list's scroll position

    // Must be called before an item is used. The item's row then stays where it is on the screen, even if rows are
    // added.
    void cacheOptCellOffPosBefore(int gridId) { m_usedGrid = gridId; }
    void notifyItemDelete(int) override { m_usedGrid.reset(); }
    void openTab(int tab) override;

    void onEnter() override;
    void onForGround() override;
    void enterBackground() override { m_usedGrid.reset(); }

private:
    bool isPicking() const;
    void setUpTabs();
    void setUpFilters();

    void sortRows() const;
    int rowCount() const;
    std::optional<float> placeOf(int gridId) const; // the `y` of the item's row; empty if the row isn't visible
    void showFromStart();
    void refreshAroundUsed();

    void onTabClicked(int tab);
    void tellGuideOfPieces();
    void onSaleClicked();
    void onSync(unsigned command);

    BagListData m_purpose;
    FormationSeat m_seat; // the place in the formation for which the player picks something
    BAGITEMTYPE m_tab = kBagEquipment;
    TabStrip m_tabs, m_filters;
    std::optional<int> m_usedGrid;
};
