/*
 * Turns the record's flat list of nodes into sections that can be played one after the other. Each
 * node names a kind and an index into the list of that kind, and take picks the function that
 * creates the sections for it. The functions share counters for waves and turns, so the nodes must
 * be taken in the record's order. Mirroring comes last, when all sections exist.
 */
#include "Battle/section/SectionList.h"

#include "Battle/BattleMovie.h"
#include "Battle/FirstBattle.h"
#include "Battle/section/AttackSection.h"
#include "Battle/section/BuffSection.h"
#include "Battle/section/JointAttackSection.h"
#include "Battle/section/MarkSections.h"
#include "Battle/section/OpenAnimationSection.h"
#include "Battle/section/RepetSection.h"
#include "Battle/section/SkillTipSection.h"
#include "Battle/section/StorySection.h"
#include "Battle/section/SuperAttackSection.h"
#include "engine/base/log.h"
#include "Model/skill.pb.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/skills/SkillManager.h"

using namespace CProto;

SectionList::SectionList(const ZQCMD_SC_BATTLESC& record, bool mirrored)
    : m_type(record.type)
    , m_field(record.field)
    , m_mirrored(mirrored)
{
    for (auto& act : m_field.pets.actions)
        m_petCamps.emplace(act.skill, act.camp);
}

SectionList::Sections SectionList::cut()
{
    for (auto& node : m_field.nodes)
        take(node);
    // The sections were created with the slots of the record. Each is mirrored exactly once here,
    // including the stories and openings that were put in between.
    if (m_mirrored)
        for (auto& section : m_sections)
            section->HandleForPVP();
    // This empties m_sections, but the counters and m_hasOpening keep their values. So a
    // SectionList is good for one call.
    return std::move(m_sections);
}

template <class Kind, class... Args>
void SectionList::PushSection(Args&&... args)
{
    m_sections.push_back(std::make_unique<Kind>(std::forward<Args>(args)...));
}

void SectionList::take(const ProtoBattleFightNode& node)
{
    // Looks up the node's entry in its list. If the index is out of range, the step is logged and
    // left out, and the steps after it are still taken.
    auto with = [&](const auto& list, const char* name, auto create) {
        if (node.index < list.size())
            create(list[node.index]);
        else
            engine::flaw("Parse Battle Data %s Error!", name);
    };
    switch (node.kind) {
    case ProtoBattleFightNode::fight:
        return with(m_field.fights, "Che Lun", [&](auto& wave) { CreateRepetSection(wave); });
    case ProtoBattleFightNode::skill:
        // The index goes along because pets and the stories of the first battle refer to a step by
        // it.
        return with(m_field.skills, "Do Attack", [&](auto& step) { CreateAttackSection(step, node.index); });
    case ProtoBattleFightNode::round:
        return with(m_field.rounds, "Che round", [&](auto& round) { CreateRoundSection(round); });
    case ProtoBattleFightNode::turn: return with(m_field.turns, "Round", [&](auto& turn) { CreateTurnSection(turn); });
    case ProtoBattleFightNode::attackOrder:
        return with(m_field.attack_orders, "Head Array", [&](auto& order) { PushSection<HeadArraySection>(order); });
    case ProtoBattleFightNode::jointAttack:
        return with(m_field.joint_attacks, "Joint Attack",
            [&](auto& joint) { PushSection<JointAttackSection>(joint, m_mirrored); });
    }
}

std::vector<BattleGeneralInfo> SectionList::generalsAt(const List<uint16_t, uint16_t>& indexes) const
{
    std::vector<BattleGeneralInfo> generals;
    // Indexes past the end of the list are skipped, so the result may be shorter than `indexes`.
    for (int index : indexes)
        if (index < m_field.generals.size()) {
            auto& general = m_field.generals[index];
            generals.push_back({ general.position, float(general.health), int(general.id), general.assist });
        }
    return generals;
}

void SectionList::CreateRepetSection(const ProtoBattleFightInfo& wave)
{
    PushSection<RepetSection>(wave, generalsAt(wave.generals));
    ++m_waves;
    // Stories are tied to a turn within their wave, so the count starts again with each wave.
    m_turnsOfWave = 0;
}

void SectionList::CreateRoundSection(const ProtoBattleRoundInfo& round)
{
    // The opening comes once, before the first round with the number 1. If a later wave starts
    // again at round 1, m_hasOpening is already true and only the RoundSection is added. Other
    // rounds don't touch the flag, because the first condition fails.
    if (round.round == 1 && !std::exchange(m_hasOpening, true)) {
        bool sneak = battleFlag(m_field.flags, BattleMovie::kSneakAttack);
        ENGINE_ASSERT(!sneak || m_type != eBattleType::player, "PVP can't be sneak type.");
        PushSection<OpenAnimationSection>(sneak ? OpenAnimationSection::kSneakAttack : OpenAnimationSection::kNormal);
    }
    PushSection<RoundSection>(round.round);
}

void SectionList::CreateTurnSection(const ProtoBattleTurnInfo& turn)
{
    auto* results = ResultManager::Instance();
    // These stories belong to a stage of the campaign. After a defeat they're kept until the player tries the stage
    // again. Battles of other kinds must not play them meanwhile.
    auto* story = m_type == eBattleType::stage ? results->getStoryInBattleByFight(m_waves - 1) : nullptr;
    // m_turnsOfWave is still the number of turns before this one. Example: in the second wave
    // m_waves is 2, so the story at index 1 is looked up, and with turn 2 it plays before the
    // wave's third turn. Counting up before this comparison would play it one turn early.
    if (story && story->story > 0 && story->turn == m_turnsOfWave && !results->isCurStageFinished())
        PushSection<StorySection>(story->story);
    ++m_turnsOfWave;
    PushSection<TurnSection>(turn);
}

void SectionList::CreateAttackSection(const ProtoBattleSkillInfo& step, int index)
{
    constexpr int kByWholeSide = 3;
    // The story goes in before the step is examined, so it plays even if the step's skill turns
    // out to be unknown.
    if (int story = m_type == eBattleType::firstFight ? FirstBattle::storyBefore(index) : 0)
        PushSection<StorySection>(story);

    auto pet = m_petCamps.find(index);
    bool hasPet = pet != m_petCamps.end();
    // A step with a negative skill has no attack, only effects. Here the pet's side is passed on,
    // or nothing if no pet acts in this step.
    if (step.skill < 0)
        return PushSection<BuffSection>(step, hasPet ? std::optional(pet->second) : std::nullopt);
    auto* skill = SkillManager::Instance()->getSkillInfoById(step.skill);
    if (!skill)
        return engine::flaw("A battle uses skill %d, which isn't in the table", step.skill);
    // An attack by a whole side gets a single section. Other attacks get two from the same step:
    // the blow, then its effects. Their order here is the order on the screen.
    if (skill->attacktype() == kByWholeSide)
        return PushSection<SuperAttackSection>(step, hasPet);
    PushSection<AttackSection>(step, generalsAt(step.summoned));
    PushSection<BuffSection>(step);
}

void SectionList::CreateSkillTipSection(int skillId, int slot)
{
    constexpr unsigned kTitled = 1;
    auto* skill = SkillManager::Instance()->getSkillInfoById(skillId);
    ENGINE_ASSERT(skill, "can not found the skill.");
    if (skill && skill->tiptype() == kTitled)
        PushSection<SkillTipSection>(skillId, slot);
}
