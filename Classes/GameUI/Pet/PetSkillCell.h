#pragma once

#include "engine/ui/table_view.h"
#include "ModelManager/pets/PetDetail.h"

class ZQIconNode;

// A pet's skill, 120 x 120 points. A tap opens the skill's details.
class PetSkillCell : public engine::TableCell {
public:
    bool init() override;
    void setSkillInfo(const CProto::stSkillData& skill, bool isDefault, const TPetDetailShowParam& pet);
    void unhighlight();

private:
    void onClickIcon(engine::Object*, int);

    ZQIconNode* m_icon = nullptr;
    int m_skillId = -1;
    bool m_isDefault = true;
    TPetDetailShowParam m_pet;
};
