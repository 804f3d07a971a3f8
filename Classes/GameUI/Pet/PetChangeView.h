#pragma once

#include "Framework/Screen.h"
#include "ModelManager/pets/PetManager.h"

class ZQIconNode;

// What the screens of evolution and rebirth have in common: the pet of the PetManager's parameters on its card, the
// player's money, and a strip with what the change takes or gives.
class PetChangeView : public Screen, public PetChangeListener {
public:
    void onExit() override;

protected:
    bool loadChange(const std::string& path);
    const CProto::PetGrid* ownPet() const; // null when a push has taken it away
    const pet::petBase* petInfo() const;
    void showPet();
    void updateMoney();
    virtual void setItemInfo(ZQIconNode& icon, const _stRebornItem& item) = 0;

private:
    int m_petId = 0;
};
