/*
 * Carries one combatant's result from the battle's record to its actor. The constructor decodes
 * the flags by role. DoAttrChange prepares the actor for revival, death and the like, then holds
 * the values back until the delay is over. CallBackAttrChange applies them and pops up the number,
 * while doSkip applies them at once without starting a number. BattleImpacter adds the marks and
 * the name of a lasting effect and uses the same pop-up. Actors are looked up by slot, so
 * HandleForPVP has to come first.
 */
#include "Battle/section/Outcome.h"

#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "Battle/ReactionWord.h"
#include "Battle/render/actions/subActions/BloodPopAction.h"
#include "Battle/render/BattleScene.h"
#include "Model/skill.pb.h"
#include "ModelManager/skills/SkillManager.h"
#include "network/protocol/BattleRecordMessages.h"

using namespace engine;

namespace {
constexpr Point kNumberOffset { 0, 60 }; // relative to the actor's feet

// The indexes of the flags in the battle's record. A flag has a different index for each role, or -1 if the role
// doesn't have the flag.
constexpr struct {
    Outcome::Flag flag;
    // The role's value is the index into this array. Flag number 6, for example, means kExpose for
    // an attacker but kRevive for a defender.
    int numbers[4]; // for each role: attacker, defender, defender of a super attack, lasting effect
} kFlagNumbers[] = {
    { Outcome::kArea, { 0, -1, -1, -1 } },
    { Outcome::kAssist, { 4, -1, -1, -1 } },
    { Outcome::kCritical, { -1, 0, 0, -1 } },
    { Outcome::kCritical, { -1, 1, 1, -1 } },
    { Outcome::kDodge, { -1, 2, -1, -1 } },
    { Outcome::kParry, { -1, 3, -1, -1 } },
    { Outcome::kStrikeBack, { -1, 4, -1, -1 } },
    { Outcome::kRevive, { 5, 6, 6, 1 } },
    { Outcome::kExpose, { 6, 7, -1, 2 } },
    { Outcome::kPet, { 7, 8, 5, 3 } },
};
}

Outcome::Outcome(Role role, int slot, const CProto::ProtoBattleState& state)
    : m_role(role)
    , m_slot(slot)
    , m_change(state.hp_change)
    , m_health(state.health)
    , m_rescue(state.rescue)
{
    // kCritical has two rows, so for a defender either flag number, 0 or 1, is enough to set it.
    for (const auto& row : kFlagNumbers)
        if (CProto::battleFlag(state.flags, row.numbers[role]))
            m_flags |= 1u << row.flag;
}

Outcome::~Outcome() = default;

void Outcome::HandleForPVP()
{
    m_slot = mirroredSlot(m_slot);
}

BattleActor* Outcome::actor() const
{
    return BattleMovie::Instance()->GetBattleActor(m_slot);
}

bool Outcome::GetFlag(Flag flag) const
{
    return m_flags >> flag & 1;
}

bool Outcome::isBusy() const
{
    // An empty slot counts as idle, so a section that waits for it doesn't hang.
    const auto* who = actor();
    return who && !who->IsFinished();
}

// An actor that will revive dies first. In that case `m_health` is the health with which the actor revives.
void Outcome::DoAttrChange(float delay, const Number& number)
{
    auto* who = actor();
    if (!who)
        return;
    if (GetFlag(kPet))
        who->needPlayPet();
    if (GetFlag(kExpose))
        who->needPlayExpose();
    if (GetFlag(kRevive))
        who->setBackToLife(m_health, m_rescue);
    who->setWillDie(m_health == 0 || GetFlag(kRevive));
    m_due = who;
    m_delayedCalls.after(delay, [this, number] { CallBackAttrChange(number); });
}

// Taking m_due clears it, so the change of one DoAttrChange is added once, whether the timer or
// doSkip gets here first. A further call returns null.
BattleActor* Outcome::applyValues()
{
    BattleActor* who = std::exchange(m_due, nullptr);
    if (!who)
        return nullptr;
    who->SetHp(who->getHp() + float(m_change));
    // Take an actor with 200 health, a change of -200 and a revival with 80. SetHp gets 0, and
    // this call gets 0 as long as the revival is pending, because the 80 belongs to the time after
    // it and went to setBackToLife.
    who->SetMaxHp(GetFlag(kRevive) && who->willRevive() ? 0 : float(m_health), true);
    if (m_role != kImpacter)
        who->SetRescue(float(m_rescue), 0);
    return who;
}

void Outcome::CallBackAttrChange(const Number& number)
{
    // The values are applied even if no number follows, as with a dodge or a change of 0.
    const auto* who = applyValues();
    if (!who || m_change == 0 || who->IsDodge())
        return;
    auto& pop = numberOver(*who, number.many);
    pop.setCritical(GetFlag(kCritical));
    pop.setSkill(number.ofSkill);
    if (number.many)
        pop.setDurationTime(number.seconds);
    pop.setNum(m_change);
    pop.play();
}

BloodPopAction& Outcome::numberOver(const BattleActor& actor, bool many)
{
    if (!m_bloodPop)
        m_bloodPop = BloodPopAction::create();
    auto* scene = BattleMovie::Instance()->getScene();
    const bool onCard = m_role == kAttacker;
    Node* layer = onCard ? actor.getFrontLayer() : scene ? scene->getCardRootFront() : nullptr;
    m_bloodPop->setTargetAndType(layer, many ? kManyNumbers : kOneNumber);
    const Point place = readablePlace(actor.GetPosition() + kNumberOffset, BloodPopAction::kWidth);
    // The attacker's number hangs on its own front layer and needs a place relative to the actor.
    // An actor at (300, 200) gives (300, 260) in the scene and (0, 60) on the layer, unless
    // readablePlace shifts it.
    m_bloodPop->setPostion(onCard ? place - actor.GetPosition() : place);
    return *m_bloodPop;
}

void Outcome::doSkip()
{
    m_delayedCalls.cancel();
    applyValues();
    if (m_bloodPop)
        m_bloodPop->doSkip();
}

BattleImpacter::BattleImpacter(const CProto::ProtoBattleImpacter& entry)
    : Outcome(kImpacter, entry.position, entry.state)
    , m_op(entry.operation)
    , m_impactIds(entry.impacts.begin(), entry.impacts.end())
{
}

// Operation 0 passes both this test and followsBlow. Of the others, 2, 4 and 6 pass here, and 1, 3
// and 5 pass there.
bool BattleImpacter::comesWithBlow(int op)
{
    return op == 0 || op == 2 || op == 4 || op == 6;
}

bool BattleImpacter::followsBlow(int op)
{
    return op == 0 || op == 1 || op == 3 || op == 5;
}

void BattleImpacter::changeMarks() const
{
    auto* who = actor();
    const auto op = removes() ? kRemoveBuff : kAddBuff;
    for (int id : m_impactIds)
        if (const auto* impact = who ? SkillManager::Instance()->getImpactInfo(id) : nullptr) {
            who->setBuffParticle(impact->impact_particalresname(), op);
            who->setBuffIcon(impact->impact_icon(), op);
        }
}

void BattleImpacter::delayCallback() const
{
    // isBusy is false for an empty slot, so actor() isn't null in this branch.
    if (isBusy())
        actor()->SetState(BattleActor::kIdle);
}

// Several names would overlap, so only the last one is shown.
bool BattleImpacter::showName(float delay)
{
    const skill::impactinfo* last = nullptr;
    // Ids without an entry are passed over: of the ids 7, 8 and 9, with 9 unknown, the name of 8
    // is shown.
    for (int id : m_impactIds)
        if (const auto* impact = SkillManager::Instance()->getImpactInfo(id))
            last = impact;
    const auto* who = actor();
    if (!who || who->IsDie() || !last || removes())
        return false;
    numberOver(*who, false).showBuffString(last->impact_textname(), last->impact_icon() > 9, delay);
    return true;
}
