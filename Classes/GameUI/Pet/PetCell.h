#pragma once

#include "Framework/SceneOwner.h"
#include "ModelManager/pets/PetDetail.h"

class PetManager;
class ZQIconNode;

// A row that shows one of the player's pets or a stack of souls, 606 x 140 points.
class PetCell : public SceneOwner<engine::TableCell> {
public:
    bool init() override;
    void setPetInfo(const CProto::PetGrid* pet); // null has no effect
    void setPetSoulInfo(const CProto::PetSoul* souls);
    void unhighlight();

private:
    void setBaseInfo(int petId, petDetailType type);
    void offer(STR_CONST caption, void (PetManager::*action)(int petId), ButtonLook look);
    void onClickIcon(engine::Object*, int);
    void onOptClick();

    ZQIconNode* m_icon = nullptr; // a node of this scene
    TPetDetailShowParam m_pet;
};
