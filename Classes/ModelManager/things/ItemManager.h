#pragma once

#include "ModelManager/Lookup.h"
#include "ModelManager/ModelBaseManager.h"

#include <memory>
#include <string>

namespace item {
class iteminfo;
class itemlist;
}

// The pages of the bag. An item's `listtype` says on which page it is.
enum ItemListType { kAnyListType = -1, kConsumables = 0, kFragments = 1, kMaterials = 2 };

// What the popup about an item shows.
struct TItemDetailData {
    int itemId = -1;
    bool hideConfirm = false;
};

// The table of all items.
class ItemManager : public ModelBaseManager {
public:
    static ItemManager* Instance();

    const item::iteminfo* getItemInfo(int id) const; // null if the id is unknown
    std::string getSmallIconFullPath(int id) const; // empty if the id is unknown
    // Null if the item doesn't refine this type of equipment.
    const item::iteminfo* getCanUsedMaterialById(int id, int equipType) const;

    void showItemDetailView(int id, bool hideConfirm);
    const TItemDetailData& getItemDetailViewData() const { return m_detail; }

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    ItemManager();
    ~ItemManager() override;

    std::unique_ptr<item::itemlist> m_table;
    PositionIndex<> m_byId;
    TItemDetailData m_detail;
};
