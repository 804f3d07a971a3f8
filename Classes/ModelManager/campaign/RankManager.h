#pragma once

#include "engine/base/object.h"
#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/RankMessages.h"

#include <array>
#include <span>
#include <string>
#include <vector>

enum RANK_TYPE : int { kServerCombatRank, kFriendCombatRank, kServerPveRank, kFriendPveRank, kGodRank };

// Implemented by the class that keeps the tower's ranking of all players of the server.
class TowerRankListener : public engine::Delegate {
public:
    virtual void setRankLimit(int limit) = 0; // also called when the friends' ranking arrives
    virtual void parseZQCMD_CSC_RANKLIST(
        std::span<const CProto::RankInfo> entries, const CProto::RankInfo& own, int ownPlace) = 0;
};

// The rankings as the server last sent them, best first. The player is inserted into each. Places count from 1. Nothing
// in the game uses getRankInfoByGuid, ranklist_zhanli_allServer, ranklist_zhanli_friend or ranklist_pve_allServer.
class RankManager : public ModelBaseManager {
public:
    using Entries = std::span<const CProto::RankInfo>;

    static RankManager* Instance();

    Entries ranklist(RANK_TYPE type) const;
    Entries ranklist_zhanli_allServer() const { return ranklist(kServerCombatRank); }
    Entries ranklist_zhanli_friend() const { return ranklist(kFriendCombatRank); }
    Entries ranklist_pve_allServer() const { return ranklist(kServerPveRank); }
    Entries ranklist_pve_friend() const { return ranklist(kFriendPveRank); }
    Entries ranklist_god_all() const { return ranklist(kGodRank); }
    int getRankCnt(RANK_TYPE type) const { return int(ranklist(type).size()); }
    int getListExpectNum() const { return m.listExpectNum; } // the most entries that a list can have
    // All fields are 0 if there's no such player.
    CProto::RankInfo getRankInfoByGuid(RANK_TYPE type, uint64_t guid) const;

    // The player's own rank, and the value by which the player is ranked.
    int getServerRankbyType(RANK_TYPE type) const; // -1: unknown; 0: the friends' ranking doesn't list the player
    int getServerValuebyType(RANK_TYPE type) const;
    int getVmkFriendRank() const { return m.friendTower.place; }

    // The game congratulates the player on overtaking friends in the campaign. These functions provide the details.
    int getPveFriendRankIncr(bool findOvertaken); // the places gained since the last resetPveFriendRankParam
    // The last friend whom the player has overtaken; 0 if there's none.
    uint64_t getOverFriendGuid() const { return m.overFriendGuid; }
    std::string getOverFriendName() const;
    void resetPveFriendRankParam();
    void dropFriend(uint64_t guid);

    // Messages from the server.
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
        int place = -1; // the player's place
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
        std::array<Ranking, kGodRank + 1> rankings; // the index is a RANK_TYPE
        Ranking friendTower;
        int listExpectNum = 50;
        int zhanliValue = 0, pveValue = 0, godValue = 0;
        int pveFriendIndex = 0; // the player's position among friends, from 0
        uint64_t overFriendGuid = 0;
    } m;
    engine::WeakRef<TowerRankListener> m_tower;
};
