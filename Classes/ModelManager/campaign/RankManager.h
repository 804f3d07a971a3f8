#pragma once

#include "engine/base/object.h"
#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/RankMessages.h"

#include <array>
#include <span>
#include <string>
#include <vector>

enum RANK_TYPE : int { kServerCombatRank, kFriendCombatRank, kServerPveRank, kFriendPveRank, kGodRank };

// Keeps the tower's ranking of the whole server.
class TowerRankListener : public engine::Delegate {
public:
    virtual void setRankLimit(int limit) = 0; // also called for the friends' ranking
    virtual void parseZQCMD_CSC_RANKLIST(
        std::span<const CProto::RankInfo> entries, const CProto::RankInfo& own, int ownPlace) = 0;
};

// The rankings as the server last sent them, best first, with the player merged into each. Places count from 1.
class RankManager : public ModelBaseManager {
public:
    using Entries = std::span<const CProto::RankInfo>;

    static RankManager* Instance();

    Entries ranklist(RANK_TYPE type) const;
    Entries ranklist_zhanli_allServer() const { return ranklist(kServerCombatRank); } // these three are unused
    Entries ranklist_zhanli_friend() const { return ranklist(kFriendCombatRank); }
    Entries ranklist_pve_allServer() const { return ranklist(kServerPveRank); }
    Entries ranklist_pve_friend() const { return ranklist(kFriendPveRank); }
    Entries ranklist_god_all() const { return ranklist(kGodRank); }
    int getRankCnt(RANK_TYPE type) const { return int(ranklist(type).size()); }
    int getListExpectNum() const { return m.listExpectNum; } // no list is longer
    CProto::RankInfo getRankInfoByGuid(RANK_TYPE type, uint64_t guid) const; // all zero: none; unused

    // The player's own places and values
    int getServerRankbyType(RANK_TYPE type) const; // -1: none yet; 0: not among the friends
    int getServerValuebyType(RANK_TYPE type) const;
    int getVmkFriendRank() const { return m.friendTower.place; }

    // Overtaking friends in the campaign
    int getPveFriendRankIncr(bool findOvertaken); // places gained since the last reset
    uint64_t getOverFriendGuid() const { return m.overFriendGuid; } // the overtaken friend who was found last; 0: none
    std::string getOverFriendName() const;
    void resetPveFriendRankParam();
    void dropFriend(uint64_t guid);

    // The server
    void parseRankList(const CProto::ZQCMD_CSC_RANKLISTSC& reply);
    void parseAfterPveUpdateRank(const CProto::ZQCMD_SC_UPDATERANK_AFTER_PVESC& update);
    void setTowerListener(TowerRankListener* tower) { m_tower = tower; }

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override;

private:
    using List = std::vector<CProto::RankInfo>;
    struct Ranking {
        List entries;
        int place = -1; // the player's
    };
    enum class Order { ByValue, AsSent };

    RankManager() { ReleaseData(); }

    void takeServerList(const CProto::ZQCMD_CSC_RANKLISTSC& reply);
    void takeFriendList(const CProto::ZQCMD_CSC_RANKLISTSC& reply);
    void updateRanking(Ranking& ranking, const CProto::ZQCMD_CSC_RANKLISTSC& reply, int ownPlace) const;
    void updateRankList(List& list, Entries sent, const CProto::RankInfo& own, int ownPlace, Order order) const;
    int updateLocalServerRank(const List& list, int fallback) const;
    void updatePveFriendRank(const List& before);

    struct {
        std::array<Ranking, kGodRank + 1> rankings; // by type
        Ranking friendTower;
        int listExpectNum = 50;
        int zhanliValue = 0, pveValue = 0, godValue = 0;
        int pveFriendIndex = 0; // from 0
        uint64_t overFriendGuid = 0;
    } m;
    engine::WeakRef<TowerRankListener> m_tower;
};
