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

// The player's friends, requests from players who want to become friends, and what friends have done and given. The
// server sends all of it, and nothing is saved on the device. Records are valid until the next reply or removal.
// Functions return null if there's no such record.
class FriendManager : public ModelBaseManager, public FriendRecall, public ViewedPlayer {
public:
    using Player = CProto::stFriendDataProto;

    static FriendManager* Instance();

    // Friends, the weakest first. A list from the server only adds and updates friends. DeleteFriendById removes one.
    int GetFriendInfoCount() const { return int(m_friends.size()); }
    const Player* getFriendInfoByIndex(int index) const;
    Player* getFriendInfoByGuid(uint64_t guid); // not const, because the friends screen marks friends who got a present
    const Player* getFriendInfoByOpendId(const std::string& openId) const;
    std::string checkGetFriendNickName(uint64_t guid) const; // empty if the player isn't a friend
    std::string trimCheckGetFriendNickName(uint64_t guid) const; // the friend's name, shortened to six characters
    // See CProto::stFriendDataOnlineProto for the values. 0 if the player is unknown.
    int getFriendOnlineTimeByGuid(uint64_t guid) const;
    int getFriendHuiyuanFlagByGuid(uint64_t guid) const; // 1 for a member of the publisher's club, 2 for a super member
    void DeleteFriendById(uint64_t guid);

    // The friends, sorted so that those who are online now (online time -1) come last. Friends with an online time
    // below -1 are left out, because such values are invalid.
    const Player* getFriendInfoBySortIndex(int index) const;
    void sortByOnline();

    // Requests from players who want to become friends.
    int GetFriendNewCount() const { return int(m_requests.size()); }
    const Player* getFriendNewInfoByIndex(int index) const;
    const Player* getFriendNewInfoByGuid(uint64_t guid) const;
    bool hasNewFriend() const { return m_hasNewRequest; } // whether there's a request that wasn't in the previous list
    void markRequestsSeen() { m_hasNewRequest = false; }
    void DeleteFriendNewInfoByGuid(uint64_t guid);

    int GetFriendEventCount() const { return int(m_events.size()); }
    const CProto::stFriendEventDataProto* getFriendEventInfoByIndex(int index) const;

    // Presents from friends. A claimed present stays in the list until the friends screen deletes it.
    int GetFriendPresentCount() const { return int(m_presents.size()); }
    const CProto::stFriendPresent* getFriendPresentInfoByIndex(int index) const;
    int GetRemainPresentCount() const { return m_claimsLeft; }
    // Whether there's a present from a friend who wasn't in the previous list of presents. False if the player can't
    // claim any more presents.
    bool hasNewPresent() const { return m_hasNewPresent; }
    void markPresentsSeen() { m_hasNewPresent = false; }
    void DeletePresentInfoByGuid(uint64_t giver);

    const FriendOperationResult& GetOperationRet() const { return m_result; }

    // Friendly fights. After a fight, the player can't fight the same friend for five minutes.
    void sendFriendFight(uint64_t guid);
    void dropAwaitedFight(); // called after a refused or lost operation; if it was a fight, the friend needs no rest
    bool isFightInCD(uint64_t guid);
    void setFightCD(uint64_t guid);
    uint64_t getShareFriendGuid() const { return m_lastOpponent; }
    const Player* checkShowFriendPKWin() { return getFriendInfoByGuid(m_lastOpponent); }

    // The four numbers from the server's last notice about friends, at the indexes 1 to 4. No screen uses them.
    const std::array<int, 5>& getFriendListData() const { return m_listData; }
    // The scroll position that the friends screen had when it closed.
    float getSceneOffsetY() const { return m_offsetY; }
    void setSceneOffsetY(float offset) { m_offsetY = offset; }

    void parseFriendList(const CProto::ZQCMD_CSC_FRIENDINFO_LISTSC& list);
    void dropMissing(); // called after a reconnect; drops the friends whom the server hasn't sent again
    void parseFriendNotice(const CProto::ZQCMD_CSC_FRIENDNOTICESC& notice);
    void parseFriendEventList(const CProto::ZQCMD_CSC_FRIENDEVENT_LISTSC& list);
    void parseFriendNewList(const CProto::ZQCMD_CSC_FRIEND_NEWSC& list);
    void parseFriendPresentList(const CProto::ZQCMD_CSC_FRIEND_PRESENTLISTSC& list);
    void parseFriendOperation(const CProto::ZQCMD_CSC_FRIEND_OPSC& reply);
    void parseFriendGetPresent(const CProto::ZQCMD_CSC_FRIEND_GET_PRESENTSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    // Forgets all friends, requests, events and presents, but keeps the online times, the memberships and the state of
    // the friends screen.
    void ReleaseData() override;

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
    std::map<uint64_t, int64_t> m_lastFights; // the time of the last fight with each friend, by guid
    uint64_t m_lastOpponent = 0;
    std::array<int, 5> m_listData {};
    float m_offsetY = 100; // a value above 0 means that the list wasn't scrolled yet
};
