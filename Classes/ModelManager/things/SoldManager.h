#pragma once

#include "ModelManager/things/InventoryManager.h"

namespace skill {
class skilldata;
}

// The things that the sell screen offers. The getters return null if there's no such row, or if the player no longer
// has the thing.
class SoldManager {
public:
    static SoldManager* Instance();

    void setItemSoldType(BAGITEMTYPE kind) { m_kind = kind; }
    BAGITEMTYPE getItemSoldType() const { return m_kind; }

    // The list of equipment or items. `sortSoldEquips` and `sortSoldItems` fill the same list.
    void sortSoldEquips() { m_rows = InventoryManager::Instance()->sortSoldEquips(); }
    void sortSoldItems() { m_rows = InventoryManager::Instance()->sortSoldItems(); }
    int getSoldItemCount() const { return m_rows.size(); }
    const inventory::inventoryitem* getSoldItem(int row) const { return m_rows.at(row); }

    void sortSoldSkills();
    int getSoldSkillItemCount() const { return int(m_skills.size()); }
    const skill::skilldata* getSoldSkill(int row) const;

    // `key` identifies a thing of the selected type. It's a grid id, or a skill's index.
    bool offers(int key) const;
    // The silver that the player gets for selling the thing; 0 if there's no such thing.
    int64_t getSalePrice(int key) const;

private:
    BAGITEMTYPE m_kind = kBagEquipment;
    BagRows m_rows;
    std::vector<int> m_skills; // the skills to sell, each as its index in the bag
};
