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

// The tabs of the bag screen, and what the sell screen offers.
enum BAGITEMTYPE { kBagEquipment = 0, kBagItems = 1, kBagSkills = 2 };

// Why the bag screen or a popup about one of its things is opened.
struct BagListData {
    enum Mode { kOwnBag, kPickEquipment, kPickSkill, kFromCompose, kFromSelection };
    int mode = kOwnBag;
    int slot = -1; // a BAGCELL_TYPE: the slot to pick equipment for, or whose skill it is
    int tab = kBagEquipment;
};

// The server's answer to a strengthening.
struct ItemOpResult {
    int operation = 0;
    int result = 0; // 0: it worked
    int bag = 0;
    int gridId = 0;
};

// Some grids of one half of the bag, in an order. A row gives null once its grid is gone.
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

// The player's bag, as last sent by the server: stacks of items, and pieces of equipment. Each half numbers its grids
// by itself. Entries are valid until the next sync, so screens keep grid ids.
class InventoryManager : public ModelBaseManager {
public:
    using Entry = inventory::inventoryitem;
    using Entries = std::vector<const Entry*>; // in the order in which they came into the bag

    static InventoryManager* Instance();

    void parseInventory(const CProto::ZQCMD_SC_USERBAG_SYNSC& message);
    void dropMissing(); // after a reconnect, drops what the server hasn't sent again
    void parseDiscardEquip(const CProto::ZQCMD_SC_EQUIPS_DISCARD_SYNSC& message);

    // Items
    Entries getItems() const;
    int getItemCount() const; // how many grids hold items; nothing in the game uses these two
    const Entry* getItemDynamicDataByIndex(int index) const;
    const Entry* getItemDynamicDataByGridId(int gridId) const;
    Entries getItemDynamicDataByEquipType(int type) const; // the materials that refine equipment of that type
    int getItemTotalOverlap(int itemId) const; // pieces in all its stacks
    const item::iteminfo* getItemStaticInfoByGridId(int gridId) const;
    static const item::iteminfo* getItemStaticDataById(int itemId);

    // Equipment
    Entries getEquips() const;
    int getEquipCount() const;
    const Entry* getEquipDynamicDataByGridId(int gridId) const;
    const Entry* getEquipDynamicDataById(int equipId) const; // the first piece of that kind
    const Entry* getEquipDynamicDataById_isNotOn_theBestQuality(int equipId) const; // the strongest that isn't worn
    Entries getEquipDynamicDataByQuality(int quality, bool includeWorn) const; // nothing in the game uses it
    int getDynamicEquipTotalOverlap(int equipId) const; // pieces that aren't worn
    bool isEquipLost(int equipId) const; // the player once had it
    static std::string getDuanString(int grade); // the name of a refining grade, 1 to 10; else empty

    // The sorted list, which all screens share. Lists are filled from the bottom, so the best comes last. For a type or
    // quality, -1 takes all. Things that the tables lack are never listed.
    void sortItemBySortID() { filterItemByListType(-1); } // nothing in the game uses it
    void filterItemByListType(int listType) { sortDynamicItemAtQuality(-1, listType, false); }
    void sortDynamicItemAtQuality(int quality, int listType, bool exclude); // exclude: all list types but that one
    void sortEquip(int type = -1, std::span<const int> exceptGrids = {});
    void sortDynamicEquipAtQuality(int quality, bool excludeWorn);
    int getsortItemCount() const { return m_sorted.size(); }
    const Entry* getsortedItem(int row) const { return m_sorted.at(row); }

    BagRows sortSoldEquips() const; // the pieces that have a price and aren't worn
    BagRows sortSoldItems() const;

    // Equipment for a general of the formation that's being edited. Types are EquipType.
    int getBestEquipGridId(int type, bool assist, int column, int currentGridId) const; // -1: nothing is better
    bool hasYuanEquipToFit(bool assist, int column) const; // a free piece that the general's fates ask for
    bool isSameQuality(int gridA, int gridB) const;

    // What screens pass to each other. It isn't cleared at a logout.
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
    // What the items of one sync mean for the badges.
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
