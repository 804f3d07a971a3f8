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

// A friend from the publisher's platform who has stopped playing.
struct RefluenceFriendInfo {
    std::string openId;
    std::string name;
    int faceId = 0; // as in CProto::stFriendDataProto
    bool done = false; // the friend can't be invited any more
    bool pending = false; // the friend has been invited
    int count = 0, countLimit = 0; // the friend's progress; a negative limit: none to show
};

// A bonus that the player may choose for calling friends back.
struct RefluenceBonusInfo {
    int kind = 0; // as in CProto::stFriendBonusData
    bool gained = false;
    uint32_t key = 0; // its low byte names the bonus in requests
    uint32_t value = 0; // an id, or how much silver or gold
    bool chosen = false; // the player has chosen it on the recall screen
};

// The part of the FriendManager that calls back friends who have stopped playing, while the server allows it.
class FriendRecall {
public: // nothing in the game uses getLeftBonusCount
    bool isRefluenceOpen() const { return m_period.open; }
    bool isForbiddenInvite() const { return m_period.forbidden; }
    uint32_t getRefluenceStartTime() const { return m_period.start; }
    uint32_t getRefluenceEndTime() const { return m_period.end; }

    // Friends who were done when the list came are last.
    int getLeftFriendCountBySort() const { return int(m_lapsed.size()); }
    const RefluenceFriendInfo* getLeftFriendInfoBySortIndex(int index) const;

    int getLeftBonusCount() const { return int(m_bonuses.size()); }
    RefluenceBonusInfo* getLeftBonusInfo(int index);
    int getLeftBonusCanSelectCount() const { return m_selectable; } // may be negative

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
