#pragma once

#include "ModelManager/ModelBaseManager.h"
#include "ModelManager/people/FriendRecall.h"
#include "ModelManager/people/ViewedPlayer.h"

#include <map>

// The result of the player's last action on a friend.
struct FriendOperationResult {
    static constexpr auto kPresentClaimed = CProto::eFriendOperation(100);

    CProto::eFriendOperation type = {};
    uint64_t guid = 0;
    bool success = false;
};

// The player's friends, the requests to become one, and what friends did and gave. All of it comes from the server, and
// nothing is saved. Records are valid until the next reply or removal; null: there's no such record.
class FriendManager : public ModelBaseManager, public FriendRecall, public ViewedPlayer {
public: // nothing in the game uses getFriendNewInfoByGuid or getFriendListData
    using Player = CProto::stFriendDataProto;

    static FriendManager* Instance();

    // Friends, the weakest first. A list from the server adds and updates; only DeleteFriendById removes one.
    int GetFriendInfoCount() const { return int(m_friends.size()); }
    const Player* getFriendInfoByIndex(int index) const;
    Player* getFriendInfoByGuid(uint64_t guid); // the friends screen marks friends who got a present
    const Player* getFriendInfoByOpendId(const std::string& openId) const;
    std::string checkGetFriendNickName(uint64_t guid) const; // empty: no friend
    std::string trimCheckGetFriendNickName(uint64_t guid) const; // shortened to six characters
    int getFriendOnlineTimeByGuid(uint64_t guid) const; // as in CProto::stFriendDataOnlineProto; unknown: 0
    int getFriendHuiyuanFlagByGuid(uint64_t guid) const; // 1 an ordinary member, 2 a super member
    void DeleteFriendById(uint64_t guid);

    // The same friends, but those whose online time is -1 come last, and those whose time is below -1 are left out.
    const Player* getFriendInfoBySortIndex(int index) const;
    void sortByOnline();

    // Requests to become friends
    int GetFriendNewCount() const { return int(m_requests.size()); }
    const Player* getFriendNewInfoByIndex(int index) const;
    const Player* getFriendNewInfoByGuid(uint64_t guid) const;
    bool hasNewFriend() const { return m_hasNewRequest; } // a request that the previous list lacked
    void DeleteFriendNewInfoByGuid(uint64_t guid);

    int GetFriendEventCount() const { return int(m_events.size()); }
    const CProto::stFriendEventDataProto* getFriendEventInfoByIndex(int index) const;

    // Presents. A claimed one stays until the friends screen deletes it.
    int GetFriendPresentCount() const { return int(m_presents.size()); }
    const CProto::stFriendPresent* getFriendPresentInfoByIndex(int index) const;
    int GetRemainPresentCount() const { return m_claimsLeft; }
    bool hasNewPresent() const { return m_hasNewPresent; } // from a new giver, and the player may still claim it
    void DeletePresentInfoByGuid(uint64_t giver);

    const FriendOperationResult& GetOperationRet() const { return m_result; }

    // Friendly fights. Each friend rests for five minutes after one.
    void sendFriendFight(uint64_t guid);
    bool isFightInCD(uint64_t guid);
    void setFightCD(uint64_t guid);
    uint64_t getShareFriendGuid() const { return m_lastOpponent; }
    const Player* checkShowFriendPKWin() { return getFriendInfoByGuid(m_lastOpponent); }

    // The friends screen from one visit to the next: the tab that it opens on, followed by the four values of the
    // server's notice, and how far its list is scrolled.
    const std::array<int, 5>& getFriendListData() const { return m_listData; }
    float getSceneOffsetY() const { return m_offsetY; }
    void setSceneOffsetY(float offset) { m_offsetY = offset; }

    void parseFriendList(const CProto::ZQCMD_CSC_FRIENDINFO_LISTSC& list);
    void dropMissing(); // after a reconnect, drops what the server hasn't sent again
    void parseFriendNotice(const CProto::ZQCMD_CSC_FRIENDNOTICESC& notice);
    void parseFriendEventList(const CProto::ZQCMD_CSC_FRIENDEVENT_LISTSC& list);
    void parseFriendNewList(const CProto::ZQCMD_CSC_FRIEND_NEWSC& list);
    void parseFriendPresentList(const CProto::ZQCMD_CSC_FRIEND_PRESENTLISTSC& list);
    void parseFriendOperation(const CProto::ZQCMD_CSC_FRIEND_OPSC& reply);
    void parseFriendGetPresent(const CProto::ZQCMD_CSC_FRIEND_GET_PRESENTSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override; // clears the lists and the records; online times, memberships and single values stay

private:
    FriendManager() = default;
    void setClaimsLeft(int claims);

    std::vector<Player> m_friends;
    std::vector<int> m_sorted; // positions in m_friends
    std::map<uint64_t, int> m_onlineTimes, m_memberships;
    std::vector<Player> m_requests;
    std::vector<CProto::stFriendEventDataProto> m_events;
    std::vector<CProto::stFriendPresent> m_presents;
    bool m_hasNewRequest = false, m_hasNewPresent = false;
    int m_claimsLeft = 0;
    FriendOperationResult m_result;
    std::map<uint64_t, int64_t> m_lastFights; // the time of the last fight, by the friend's guid
    uint64_t m_lastOpponent = 0;
    std::array<int, 5> m_listData {};
    float m_offsetY = 100; // above 0: not scrolled yet
};
