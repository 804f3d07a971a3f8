#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <memory>
#include <vector>

namespace vmk {
class dialoginfo;
class exchangeinfo;
class vmklist;
}

// The tower's table. It stays loaded after a logout. Its rows are valid until the next login, which reads the table
// again.
class VmkManager : public ModelBaseManager {
public:
    static VmkManager* Instance();

    const vmk::dialoginfo* getDialogByid(int id) const; // a line that's spoken at an event; null if there's none
    int getStoryByLevel(int floor) const; // the story that's played on the first visit to a floor; 0 if there's none
    // The price in gold of the next revival after `retries` revivals. 0 if no more are offered.
    int getRetryCost(int retries) const;
    // The offers of the tower's exchange, in the order in which the exchange shows them.
    std::vector<const vmk::exchangeinfo*> getExgInfos() const;

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    VmkManager();
    ~VmkManager() override;

    std::unique_ptr<vmk::vmklist> m_vmkTable;
};
