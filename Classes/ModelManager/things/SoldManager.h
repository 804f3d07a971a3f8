#pragma once

#include "ModelManager/things/InventoryManager.h"

namespace skill {
class skilldata;
}

// What the sell screen offers. A row gives null when it's out of range, or gone since its list was filled.
class SoldManager {
public:
    static SoldManager* Instance();

    void setItemSoldType(BAGITEMTYPE kind) { m_kind = kind; }
    BAGITEMTYPE getItemSoldType() const { return m_kind; }

    // Equipment and items share one list.
    void sortSoldEquips() { m_rows = InventoryManager::Instance()->sortSoldEquips(); }
    void sortSoldItems() { m_rows = InventoryManager::Instance()->sortSoldItems(); }
    int getSoldItemCount() const { return m_rows.size(); }
    const inventory::inventoryitem* getSoldItem(int row) const { return m_rows.at(row); }

    void sortSoldSkills();
    int getSoldSkillItemCount() const { return int(m_skills.size()); }
    const skill::skilldata* getSoldSkill(int row) const;

    // By the key of a thing of the chosen kind: a grid id, or a skill's index
    bool offers(int key) const;
    int64_t getSalePrice(int key) const; // the silver that selling it brings. 0: there's no such thing

private:
    BAGITEMTYPE m_kind = kBagEquipment;
    BagRows m_rows;
    std::vector<int> m_skills; // indexes
};
