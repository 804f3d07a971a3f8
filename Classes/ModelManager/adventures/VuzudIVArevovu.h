#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <memory>
#include <vector>

namespace activity {
class activityinfo;
class activitylist;
class exchange_item_info;
class hdx_info;
}

// The mark on an icon in a hub's row.
struct HubBadge {
    int count = 0; // shown when above 0
    bool plain = false; // if there's no count: a mark without a number

    bool isLit() const { return count > 0 || plain; }
};

// The hub of the adventures or of the activities, as their managers see it.
class HubView {
public:
    virtual void setSelectIndex(int index) = 0; // highlights that icon, and creates its panel again
    virtual void showExitTipDialog() { } // the list has changed while the player looks at it

protected:
    ~HubView() = default;
};

bool isActivityOpen(const activity::activityinfo* entry); // the entry exists, and the player's level is high enough

// An activity's `activityType`.
enum ACTIVITYTYPE : int {
    kAdventureActivity = 1, // includes those of types 5 and 6
};

// The activity table: the modes of the adventure hub, the events of the activities hub, and the rows that some of them
// show. Rows are valid until the next login or logout; null and -1: there's no such row.
class VuzudIVArevovu : public ModelBaseManager {
public: // nothing in the game uses getActivityIndex, getHDXCount, getHDXById, getHDXIndex or getExchangeItemCount
    static VuzudIVArevovu* Instance();

    const activity::activitylist& getActivityListDat() const { return *m_table; }

    // Indexes count the activities of one type, in the table's order.
    int getActivityCount(ACTIVITYTYPE type) const { return int(activitiesOf(type).size()); }
    const activity::activityinfo* getActivityByIndex(int index, ACTIVITYTYPE type) const;
    const activity::activityinfo* getActivityById(int id) const;
    int getActivityIndex(const activity::activityinfo& info, ACTIVITYTYPE type) const;

    // The signs of the divination
    int getHDXCount() const;
    const activity::hdx_info* getHDXByIndex(int index) const;
    const activity::hdx_info* getHDXById(int id) const;
    int getHDXIndex(const activity::hdx_info& info) const;

    // The offers of the limited-time exchange, by their `exchange_index`
    int getExchangeItemCount() const;
    const activity::exchange_item_info* getExchangeItemInfoByIndex(int index) const;
    int getExchangeItemCountByIndex(int index) const; // how many materials the offer takes

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    VuzudIVArevovu();
    ~VuzudIVArevovu() override;
    std::vector<const activity::activityinfo*> activitiesOf(ACTIVITYTYPE type) const;

    std::unique_ptr<activity::activitylist> m_table;
};
