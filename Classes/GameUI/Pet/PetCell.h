#pragma once

#include "Framework/SceneOwner.h"
#include "ModelManager/pets/PetDetail.h"

class PetManager;
class ZQIconNode;

// One of the player's pets as a row, or a stack of souls; 606 x 140.
class PetCell : public SceneOwner<engine::TableCell> {
public:
    bool init() override;
    void setPetInfo(const CProto::PetGrid* pet); // null: nothing changes
    void setPetSoulInfo(const CProto::PetSoul* souls);
    void unhighlight();

private:
    void setBaseInfo(int petId, petDetailType type);
    void offer(STR_CONST caption, void (PetManager::*action)(int petId), ButtonLook look);
    void onClickIcon(engine::Object*, int);
    void onOptClick();

    ZQIconNode* m_icon = nullptr; // a node of the scene
    TPetDetailShowParam m_pet;
};
