#pragma once

#include "Framework/Screen.h"
#include "ModelManager/pets/PetManager.h"

class ZQIconNode;

// The base of the screens for evolution and rebirth. They show the pet's card, the player's money, and a list of what
// the change costs or gives back. The PetManager's parameters say which pet it is.
class PetChangeView : public Screen, public PetChangeListener {
public:
    void onExit() override;

protected:
    bool loadChange(const std::string& path);
    const CProto::PetGrid* ownPet() const; // null if the player no longer has the pet
    const pet::petBase* petInfo() const;
    void showPet();
    void updateMoney();
    virtual void setItemInfo(ZQIconNode& icon, const _stRebornItem& item) = 0;

private:
    int m_petId = 0;
};
