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

// The badge on the icon of an adventure or activity.
struct HubBadge {
    int count = 0; // shows this number if it's above 0
    bool plain = false; // if `count` is 0, shows a badge without a number

    bool isLit() const { return count > 0 || plain; }
};

// The interface through which managers reach the hub of the adventures or of the activities.
class HubView {
public:
    virtual void setSelectIndex(int index) = 0; // highlights the icon with this index, and creates its panel anew
    // Called when the list of adventures or activities has changed while the hub is open.
    virtual void showExitTipDialog() { }

protected:
    ~HubView() = default;
};

// Returns true if the entry exists and the player's level is high enough for it.
bool isActivityOpen(const activity::activityinfo* entry);

// An activity's `activityType`.
enum ACTIVITYTYPE : int {
    kAdventureActivity = 1, // a search for this type also finds the types 5 and 6
};

// The activity table. It lists the adventures and the events, and has the data of some events, such as the signs of the
// divination. Rows are valid until the next login or logout. Functions return null or -1 if there's no such row.
class VuzudIVArevovu : public ModelBaseManager {
public:
    static VuzudIVArevovu* Instance();

    const activity::activitylist& getActivityListDat() const { return *m_table; }

    // An index is a position among the activities of one type, in the table's order.
    int getActivityCount(ACTIVITYTYPE type) const { return int(activitiesOf(type).size()); }
    const activity::activityinfo* getActivityByIndex(int index, ACTIVITYTYPE type) const;
    const activity::activityinfo* getActivityById(int id) const;
    int getActivityIndex(const activity::activityinfo& info, ACTIVITYTYPE type) const;

    // The signs on the fortune sticks, one of which the player draws in a divination.
    int getHDXCount() const;
    const activity::hdx_info* getHDXByIndex(int index) const;
    const activity::hdx_info* getHDXById(int id) const;
    int getHDXIndex(const activity::hdx_info& info) const;

    // The offers of the limited-time exchange. `index` is an offer's `exchange_index`.
    int getExchangeItemCount() const;
    const activity::exchange_item_info* getExchangeItemInfoByIndex(int index) const;
    int getExchangeItemCountByIndex(int index) const; // how many different materials the offer takes

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    VuzudIVArevovu();
    ~VuzudIVArevovu() override;
    std::vector<const activity::activityinfo*> activitiesOf(ACTIVITYTYPE type) const;

    std::unique_ptr<activity::activitylist> m_table;
};
