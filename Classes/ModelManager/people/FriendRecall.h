#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace CProto {
struct FriendBonuses;
struct ZQCMD_CSC_GET_LEFT_FRIEND_BONUSSC;
struct ZQCMD_CSC_GET_LEFT_FRIEND_LISTSC;
struct ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCESC;
struct ZQCMD_CSC_INVITE_LEFT_FRIENDSC;
}

// A friend from the publisher's platform who no longer plays the game.
struct RefluenceFriendInfo {
    std::string openId;
    std::string name;
    int faceId = 0; // see `faceID` in CProto::stFriendDataProto
    bool done = false; // true if the friend can't be invited any more
    bool pending = false; // true if the friend has been invited
    int count = 0, countLimit = 0; // the friend's progress and its goal; not shown if `countLimit` is negative
};

// A reward that the player can choose for inviting friends back.
struct RefluenceBonusInfo {
    int kind = 0; // see CProto::stFriendBonusData for the values
    bool gained = false;
    uint32_t key = 0; // in requests, its low byte identifies the reward
    uint32_t value = 0; // an id, or an amount of silver or gold
    bool chosen = false; // whether the player has selected it on the recall screen
};

// Inviting friends who no longer play to come back. The server decides when this is possible. FriendManager derives
// from this class.
class FriendRecall {
public:
    bool isRefluenceOpen() const { return m_period.open; }
    bool isForbiddenInvite() const { return m_period.forbidden; }
    uint32_t getRefluenceStartTime() const { return m_period.start; }
    uint32_t getRefluenceEndTime() const { return m_period.end; }

    // The friends who no longer play. Those who could still be invited when the server sent the list come first.
    int getLeftFriendCountBySort() const { return int(m_lapsed.size()); }
    const RefluenceFriendInfo* getLeftFriendInfoBySortIndex(int index) const;

    int getLeftBonusCount() const { return int(m_bonuses.size()); }
    RefluenceBonusInfo* getLeftBonusInfo(int index);
    // How many more rewards the player can choose. The server can also send a negative number, which means none.
    int getLeftBonusCanSelectCount() const { return m_selectable; }

    void parseInviteLeftFriendEntrance(const CProto::ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCESC& message);
    void parseGetLeftFriendList(const CProto::ZQCMD_CSC_GET_LEFT_FRIEND_LISTSC& reply);
    void parseInviteLeftFriend(const CProto::ZQCMD_CSC_INVITE_LEFT_FRIENDSC& reply);
    void parseGetLeftFriendBonus(const CProto::ZQCMD_CSC_GET_LEFT_FRIEND_BONUSSC& reply);

protected:
    void releaseRecall() { *this = {}; }

private:
    void setBonuses(const CProto::FriendBonuses& choice);

    struct {
        bool open = false, forbidden = false;
        uint32_t start = 0, end = 0;
    } m_period;
    std::vector<RefluenceFriendInfo> m_lapsed;
    std::vector<RefluenceBonusInfo> m_bonuses;
    int m_selectable = 0;
};
