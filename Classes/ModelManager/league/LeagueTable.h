#pragma once

#include <array>
#include <memory>

namespace league {
class buildingGrowingInfo;
class buildingInfo;
class leagueLevelConfig;
class leaguelist;
class leagueMonsterGrowInfo;
class leaguePrayInfo;
}

// The part of XianMengDPManager that applies to all leagues: prices, buildings, prayers and guardian beasts. Look-ups
// return the first row that fits, or null. Nothing in the game uses getMonsterGrowInfo.
class LeagueTable {
public:
    int getCreateCost_gold() const { return m_costs.createGold; }
    int getCreateCost_silver() const { return m_costs.createSilver; }
    int getBroadcostCost_gold() const { return m_costs.broadcastGold; }

    const league::buildingInfo* getBuildingInfoById(int id) const;
    const league::buildingGrowingInfo* getBuildingUpgradeInfoById(int id, int level) const; // the upgrade to that level
    int getBuildingUpgradeMaxLvById(int id) const; // how many upgrades it has; 1 for an id outside 0 to 99
    const league::leagueLevelConfig* getLevelConf(int leagueLevel) const;
    const league::leaguePrayInfo* getPrayInfoById(int id) const;
    const league::leagueMonsterGrowInfo* getMosterStaticInfoById(int id, int level) const;
    const league::leagueMonsterGrowInfo* getMonsterGrowInfo(int id) const; // the first row, of whatever level

protected:
    LeagueTable();
    ~LeagueTable();
    int readTable();
    void releaseTable();

private:
    std::unique_ptr<league::leaguelist> m_table;
    struct {
        int createGold = 0, createSilver = 0, broadcastGold = 0;
    } m_costs;
    std::array<int, 100> m_maxLevels {}; // by building
};
