#include "Battle/section/SkillTipSection.h"

#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "Model/skill.pb.h"
#include "ModelManager/skills/SkillManager.h"

SkillTipSection::SkillTipSection(int skillId, int slot)
    : m_skillId(skillId)
    , m_slot(slot)
{
}

void SkillTipSection::Prepare()
{
    auto* actor = BattleMovie::Instance()->GetBattleActor(m_slot);
    const auto* skill = SkillManager::Instance()->getSkillInfoById(m_skillId);
    m_finished = !actor;
    if (!actor || !skill)
        return;
    actor->playSkillTitle(skill->name(), skill->nameicon());
    BattleMovie::Instance()->PlaySound("teshujineng");
}

bool SkillTipSection::Update()
{
    const auto* actor = BattleMovie::Instance()->GetBattleActor(m_slot);
    return m_finished = !actor || actor->IsFinished();
}

void SkillTipSection::DoEnd()
{
    if (auto* actor = BattleMovie::Instance()->GetBattleActor(m_slot))
        actor->showCard(true);
}

void SkillTipSection::HandleForPVP()
{
    m_slot = mirroredSlot(m_slot);
}
