#pragma once

#include <vector>

struct XMBOSS_AWARD {
    int awardType = 0; // a CProto::eRewardType
    int awardId = 0;
    int awardCount = 0;
};

// The league's trial, in which its members fight a boss and its guards.
class XMBossManager {
public:
    static XMBossManager* Instance()
    {
        static XMBossManager manager;
        return &manager;
    }

    // What the last fight has brought although it wasn't won, and whether that is still to be shown.
    std::vector<XMBOSS_AWARD>& getBattleAwards() { return m_battleAwards; }
    bool gethaveBattleAwards() const { return m_haveBattleAwards; }
    void sethaveBattleAwards(bool have) { m_haveBattleAwards = have; }

private:
    std::vector<XMBOSS_AWARD> m_battleAwards;
    bool m_haveBattleAwards = false;
};
