#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <memory>
#include <vector>

namespace vmk {
class dialoginfo;
class exchangeinfo;
class vmklist;
}

// The tower's table. It stays after a logout. Its rows are valid until the next login, which reads it again.
class VmkManager : public ModelBaseManager {
public:
    static VmkManager* Instance();

    const vmk::dialoginfo* getDialogByid(int id) const; // what is said at an event, or null
    int getStoryByLevel(int floor) const; // the story that's played on the first visit to a floor; 0: none
    int getRetryCost(int retries) const; // in gold, for the next retry after `retries` of them; 0: no more are offered
    std::vector<const vmk::exchangeinfo*> getExgInfos() const; // what the exchange offers, in its order

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    VmkManager();
    ~VmkManager() override;

    std::unique_ptr<vmk::vmklist> m_vmkTable;
};
