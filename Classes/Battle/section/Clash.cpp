/*
 * Groups the outcomes of an attack's two parties with the gauges of both sides, and answers for
 * them as a whole: who leads, whether anyone is still busy, and what the HUD shows.
 */
#include "Battle/section/Clash.h"

#include "Battle/render/battle_ui/BattleUIManager.h"
#include "network/protocol/BattleRecordMessages.h"

#include <algorithm>

// `defending` picks the column of flag numbers by which the defenders' states are read, so it must
// match the kind of attack.
Clash::Clash(const CProto::ProtoBattleSkillInfo& step, Outcome::Role defending)
    : rage(Sides::of(step.rage))
    , score(Sides::of(step.score))
{
    for (const auto& entry : step.attackers)
        attackers.emplace_back(Outcome::kAttacker, entry.position, entry.state);
    for (const auto& entry : step.defenders)
        defenders.emplace_back(defending, entry.position, entry.state);
}

// Slots and gauges are swapped together; otherwise showScore would show the other side's values.
void Clash::HandleForPVP()
{
    std::ranges::for_each(attackers, &Outcome::HandleForPVP);
    std::ranges::for_each(defenders, &Outcome::HandleForPVP);
    rage.mirror();
    score.mirror();
}

BattleActor* Clash::leader() const
{
    return attackers.empty() ? nullptr : attackers.front().actor();
}

bool Clash::isBusy() const
{
    return std::ranges::any_of(attackers, &Outcome::isBusy) || std::ranges::any_of(defenders, &Outcome::isBusy);
}

void Clash::showScore(float delay) const
{
    BattleUIManager::Instance()->SetRateValueAndScoreAndDelay(rage.own, score.own, delay);
}
