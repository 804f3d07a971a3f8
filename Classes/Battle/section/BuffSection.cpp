/*
 * Shows the lasting effects of one step, after a pet's animation if a pet acts. The constructor
 * keeps only entries that follow a blow. Prepare goes to PrepareActors directly, or through
 * showPetEnd when the timer fires, and Update reports the end once neither the timer nor an
 * affected actor is busy. HandleForPVP has to run before Prepare, which looks actors up by slot.
 */
#include "Battle/section/BuffSection.h"

#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "network/protocol/BattleRecordMessages.h"

#include <algorithm>

BuffSection::BuffSection(const CProto::ProtoBattleSkillInfo& step, std::optional<int> petCamp)
{
    for (const auto& entry : step.impacters)
        if (BattleImpacter::followsBlow(entry.operation))
            m_impacters.emplace_back(entry);
    if (petCamp)
        m_petSlot = *petCamp == 0 ? 0 : kSlotsPerSide;
}

void BuffSection::HandleForPVP()
{
    std::ranges::for_each(m_impacters, &Outcome::HandleForPVP);
    if (m_petSlot)
        m_petSlot = mirroredSlot(*m_petSlot);
}

void BuffSection::Prepare()
{
    m_finished = false;
    if (!m_petSlot)
        return PrepareActors();
    BattleMovie::Instance()->setPetAnim(*m_petSlot, false);
    m_waitPet.after(2.2f, [this] { showPetEnd(); });
}

void BuffSection::showPetEnd()
{
    BattleMovie::Instance()->setPetAnim(*m_petSlot, true);
    PrepareActors();
}

// The effects on one actor are shown one after the other, but those on different actors at the same time.
void BuffSection::PrepareActors()
{
    constexpr float kGap = 0.8f;
    int shown[kSlots] {};
    for (auto& impacter : m_impacters) {
        auto* actor = impacter.actor();
        if (!actor)
            continue;
        // The third visible effect on one actor starts after 0.8 * 2 = 1.6 seconds, while the
        // first on another actor starts at 0.
        const float delay = kGap * float(shown[impacter.slot()]);
        impacter.changeMarks();
        const bool named = impacter.showName(delay);
        if (impacter.change() != 0)
            impacter.DoAttrChange(delay);
        if (impacter.change() < 0)
            actor->Hurt(delay, 0, 20, false);
        // An effect with neither a name nor a number takes no place in the queue.
        if (named || impacter.change() != 0)
            ++shown[impacter.slot()];
    }
    // Three visible effects keep the actor busy for 0.8 * 2 + 1 = 2.6 seconds, so that Update
    // can't end the section between them.
    for (int slot = 0; slot < kSlots; ++slot)
        if (shown[slot] > 0)
            BattleMovie::Instance()->GetBattleActor(slot)->busyFor(kGap * float(shown[slot] - 1) + 1);
}

bool BuffSection::Update()
{
    if (m_waitPet.pending() || std::ranges::any_of(m_impacters, &Outcome::isBusy))
        return false;
    return m_finished = true;
}

void BuffSection::DoEnd()
{
    m_waitPet.cancel();
}

void BuffSection::DoSkip()
{
    m_waitPet.cancel();
    std::ranges::for_each(m_impacters, &Outcome::doSkip);
}
