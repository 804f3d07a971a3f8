#pragma once

#include "engine/base/object.h"
#include "ModelManager/ModelBaseManager.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

class BagGrids;
namespace CProto {
struct stContainerGridData;
struct ZQCMD_SC_EQUIPS_DISCARD_SYNSC;
struct ZQCMD_SC_USERBAG_SYNSC;
}
namespace inventory {
class inventoryitem;
}
namespace item {
class iteminfo;
}

// The tabs of the bag screen. The sell screen uses the same values.
enum BAGITEMTYPE { kBagEquipment = 0, kBagItems = 1, kBagSkills = 2 };

// The purpose for which the bag screen or the popup about an item opens. It decides which buttons they show.
struct BagListData {
    enum Mode { kOwnBag, kPickEquipment, kPickSkill, kFromCompose, kFromSelection };
    int mode = kOwnBag;
    // the BAGCELL_TYPE of the cell that the player tapped; 0 to 3 are a general's slots for equipment
    int slot = -1;
    int tab = kBagEquipment;
};

// The server's reply to strengthening equipment.
struct ItemOpResult {
    int operation = 0;
    int result = 0; // 0 is success
    int bag = 0;
    int gridId = 0;
};

// A sorted list of items or of equipment. `at` returns null if the grid has been emptied since the sorting.
struct BagRows {
    bool equipment = false;
    std::vector<int> grids;

    int size() const { return int(grids.size()); }
    const inventory::inventoryitem* at(int row) const;
};

class BagView : public engine::Delegate {
public:
    virtual void notifyItemDelete(int gridId) = 0;
};

// The player's bag, as last sent by the server. It has stacks of items and pieces of equipment. Each of these two
// halves has its own grid ids. Entries are valid until the next sync, so screens should keep grid ids. Nothing in the
// game uses getItemCount, getItemDynamicDataByIndex, getEquipDynamicDataByQuality or sortItemBySortID.
class InventoryManager : public ModelBaseManager {
public:
    using Entry = inventory::inventoryitem;
    using Entries = std::vector<const Entry*>; // in the order in which they arrived

    static InventoryManager* Instance();

    void parseInventory(const CProto::ZQCMD_SC_USERBAG_SYNSC& message);
    void dropMissing(); // called after a reconnect; drops what the server hasn't sent again
    void parseDiscardEquip(const CProto::ZQCMD_SC_EQUIPS_DISCARD_SYNSC& message);

    Entries getItems() const;
    int getItemCount() const; // the number of stacks
    const Entry* getItemDynamicDataByIndex(int index) const;
    const Entry* getItemDynamicDataByGridId(int gridId) const;
    Entries getItemDynamicDataByEquipType(int type) const; // the materials for refining equipment of this type
    int getItemTotalOverlap(int itemId) const; // the number of pieces in all stacks of this item
    const item::iteminfo* getItemStaticInfoByGridId(int gridId) const;
    static const item::iteminfo* getItemStaticDataById(int itemId);

    Entries getEquips() const;
    int getEquipCount() const;
    const Entry* getEquipDynamicDataByGridId(int gridId) const;
    const Entry* getEquipDynamicDataById(int equipId) const; // the first piece with this id
    // The strongest piece with this id that isn't worn.
    const Entry* getEquipDynamicDataById_isNotOn_theBestQuality(int equipId) const;
    Entries getEquipDynamicDataByQuality(int quality, bool includeWorn) const;
    int getDynamicEquipTotalOverlap(int equipId) const; // the number of pieces that aren't worn
    bool isEquipLost(int equipId) const; // whether the player once had this equipment and no longer has it
    static std::string getDuanString(int grade); // the name of a refining grade from 1 to 10; empty for other values

    // The sorted list, which all screens share. The screens fill their lists from the bottom, so the best entry comes
    // last. -1 stands for any type or quality. Unknown items and equipment are left out.
    void sortItemBySortID() { filterItemByListType(-1); }
    void filterItemByListType(int listType) { sortDynamicItemAtQuality(-1, listType, false); }
    // Lists the items of type `listType`, or if `exclude` is true, all other items.
    void sortDynamicItemAtQuality(int quality, int listType, bool exclude);
    void sortEquip(int type = -1, std::span<const int> exceptGrids = {});
    void sortDynamicEquipAtQuality(int quality, bool excludeWorn);
    int getsortItemCount() const { return m_sorted.size(); }
    const Entry* getsortedItem(int row) const { return m_sorted.at(row); }

    BagRows sortSoldEquips() const; // only lists equipment that has a price and isn't worn
    BagRows sortSoldItems() const;

    // Equipment for a general in the edited formation. `type` is an EquipType.

    // Returns the grid id of the best unused piece, or -1 if the general's current piece is at least as good.
    int getBestEquipGridId(int type, bool assist, int column, int currentGridId) const;
    // Whether there's unused equipment that fits the general's fates.
    bool hasYuanEquipToFit(bool assist, int column) const;
    bool isSameQuality(int gridA, int gridB) const;

    // Selections that screens pass to each other. A logout doesn't reset them.
    void setBagListData(const BagListData& data) { m_bagListData = data; }
    const BagListData& getBagListData() const { return m_bagListData; }
    void setStrengthenGridId(int gridId) { m_strengthenGrid = gridId; }
    int getStrengthenGridId() const { return m_strengthenGrid; }
    void setOperationResult(const ItemOpResult& result) { m_operationResult = result; }
    const ItemOpResult& getOperationresult() const { return m_operationResult; }

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    // The badges that one message from the server turns on.
    struct News {
        bool composable = false, gift = false, practise = false;
    };

    InventoryManager();
    ~InventoryManager() override;
    void putItem(const CProto::stContainerGridData& grid, News& news);
    void removeItem(int gridId, News& news);
    Entries freePieces(int equipId) const;

    std::unique_ptr<BagGrids> m_items, m_equips;
    std::vector<int> m_discarded;
    BagRows m_sorted;
    BagListData m_bagListData;
    int m_strengthenGrid = 0;
    ItemOpResult m_operationResult;
};
