#pragma once

#include "network/protocol/PlayerSummaryMessages.h"

#include <optional>

// The player whose details were viewed last, whether a friend or not. FriendManager derives from this class. The
// functions return null until the server has sent a player's details.
class ViewedPlayer {
public:
    void setPlayerDetailData(const CProto::stFriendDataProto& player, const CProto::stBasicLeagueProto& league);
    const CProto::stFriendDataProto* getPlayerDetailData() const { return m_player ? &*m_player : nullptr; }
    const CProto::stBasicLeagueProto* getPlayerLeagueInfo() const { return m_league ? &*m_league : nullptr; }
    void setPlayerDetailHuiyuanInfo(int membership) { m_membership = membership; }
    // 1 for a member of the publisher's club, 2 for a super member.
    int getPlayerDetailHuiyuanFlag() const { return m_membership; }

    // The viewed player's formation. It's adjusted to a fixed shape, whatever the server has sent: five slots in order,
    // each with two sets of four pieces of equipment and two sets of five values, and a pet with five values and four
    // skills. Empty places have negative ids.
    void setPlayerBuzhenData(const CProto::stBasicArrayProto& formation);
    const CProto::stBasicArrayProto* getPlayerBuzhenInfo() const { return m_formation ? &*m_formation : nullptr; }
    // How many skills the server has sent for the viewed player's pet. The pet's list in getPlayerBuzhenInfo always has
    // four entries, some of which may be empty.
    int getFriendPetInstallSkilllen() const { return m_petSkills; }

protected:
    // Copies a player's record. If it has fewer than five generals, the unused places get id and level -1, so that
    // screens can always read all five.
    static CProto::stFriendDataProto keptCopy(const CProto::stFriendDataProto& player);
    void releaseViewedPlayer();

private:
    std::optional<CProto::stFriendDataProto> m_player;
    std::optional<CProto::stBasicLeagueProto> m_league;
    std::optional<CProto::stBasicArrayProto> m_formation;
    int m_membership = 0;
    int m_petSkills = 0;
};
