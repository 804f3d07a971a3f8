#pragma once

#include "engine/ui/table_view.h"
#include "ModelManager/pets/PetDetail.h"

class ZQIconNode;

// One skill in the popup about a pet, 120 x 120. A tap opens its detail.
class PetSkillCell : public engine::TableCell {
public:
    bool init() override;
    void setSkillInfo(const CProto::stSkillData& skill, bool isDefault, const TPetDetailShowParam& pet);
    void unhighlight();

private:
    void onClickIcon(engine::Object*, int);

    ZQIconNode* m_icon = nullptr; // a child
    int m_skillId = -1;
    bool m_isDefault = true;
    TPetDetailShowParam m_pet;
};
