#pragma once

#include "network/protocol/PlayerSummaryMessages.h"

#include <optional>

// The part of the FriendManager that holds the player whose details were viewed last, friend or not. The records are
// null until the server has sent one.
class ViewedPlayer {
public:
    void setPlayerDetailData(const CProto::stFriendDataProto& player, const CProto::stBasicLeagueProto& league);
    const CProto::stFriendDataProto* getPlayerDetailData() const { return m_player ? &*m_player : nullptr; }
    const CProto::stBasicLeagueProto* getPlayerLeagueInfo() const { return m_league ? &*m_league : nullptr; }
    void setPlayerDetailHuiyuanInfo(int membership) { m_membership = membership; }
    int getPlayerDetailHuiyuanFlag() const { return m_membership; } // 1 an ordinary member, 2 a super member

    // That player's formation. It always has the same shape, whatever the server has left out or added: five slots in
    // order, each with twice four pieces of equipment and twice five values, and a pet with five values and four
    // skills. Empty places have negative ids.
    void setPlayerBuzhenData(const CProto::stBasicArrayProto& formation);
    const CProto::stBasicArrayProto* getPlayerBuzhenInfo() const { return m_formation ? &*m_formation : nullptr; }
    int getFriendPetInstallSkilllen() const { return m_petSkills; } // as many as were sent, even more than four

protected:
    // Copies a player's record. In the copy, all five places for generals can be read; empty ones have id and level -1.
    static CProto::stFriendDataProto keptCopy(const CProto::stFriendDataProto& player);
    void releaseViewedPlayer();

private:
    std::optional<CProto::stFriendDataProto> m_player;
    std::optional<CProto::stBasicLeagueProto> m_league;
    std::optional<CProto::stBasicArrayProto> m_formation;
    int m_membership = 0;
    int m_petSkills = 0;
};
