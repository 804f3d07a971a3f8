/*
 * Keeps a separate Day for each mode, created when its first counts arrive. parseOpen fills it
 * completely, while setCounts updates just the fights.
 */
#include "ModelManager/adventures/EnergyStageManager.h"

#include "ModelManager/Lookup.h"
#include "network/protocol/EnergyStageMessages.h"

EnergyStageManager* EnergyStageManager::Instance()
{
    static EnergyStageManager manager;
    return &manager;
}

EnergyStageManager::Day EnergyStageManager::dayOf(int mode) const
{
    return valueAt(m_days, mode);
}

void EnergyStageManager::setCounts(int mode, int made, int allowed)
{
    m_days[mode].fightsMade = made;
    // Never negative: 5 fights made of 3 allowed leaves 0.
    m_days[mode].fightsLeft = std::max(0, allowed - made);
}

void EnergyStageManager::parseOpen(int mode, const CProto::EnergyStage& reply)
{
    setCounts(mode, reply.usedCount, reply.totalCount);
    auto& day = m_days[mode];
    day.energy = int(reply.energy);
    // If the reply lists fewer than four difficulties, the others keep their previous state.
    for (int difficulty = 0; difficulty < kDifficulties; ++difficulty)
        if (auto* flag = atIndex(reply.difficulties, difficulty))
            day.isOpen[difficulty] = *flag != 0;
}
