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

// The table of leagues: prices, buildings, prayers and guardian beasts. XianMengDPManager derives from this class.
// Look-ups return the first row that fits, or null.
class LeagueTable {
public:
    int getCreateCost_gold() const { return m_costs.createGold; }
    int getCreateCost_silver() const { return m_costs.createSilver; }
    int getBroadcostCost_gold() const { return m_costs.broadcastGold; }

    const league::buildingInfo* getBuildingInfoById(int id) const;
    // The row for the upgrade to `level`.
    const league::buildingGrowingInfo* getBuildingUpgradeInfoById(int id, int level) const;
    int getBuildingUpgradeMaxLvById(int id) const; // the number of upgrades; 1 for an invalid id
    const league::leagueLevelConfig* getLevelConf(int leagueLevel) const;
    const league::leaguePrayInfo* getPrayInfoById(int id) const;
    const league::leagueMonsterGrowInfo* getMosterStaticInfoById(int id, int level) const;
    // The first row for this beast; the level doesn't matter.
    const league::leagueMonsterGrowInfo* getMonsterGrowInfo(int id) const;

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
    std::array<int, 100> m_maxLevels {}; // the index is a building's id
};
