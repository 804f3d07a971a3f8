#pragma once

#include "Battle/section/Section.h"

// A skill's name as a title on the card of who uses it. No step of a record asks for it.
class SkillTipSection : public Section {
public:
    SkillTipSection(int skillId, int slot);

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;
    void HandleForPVP() override;

private:
    int m_skillId;
    int m_slot;
};
