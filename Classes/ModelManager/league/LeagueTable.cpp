/*
 * Loads the league table into one message and searches its rows for each look-up. readTable also
 * derives the prices and the number of upgrades per building, so their getters don't need the
 * rows. The rows that look-ups return belong to the message, so they mustn't be kept past
 * releaseTable or another readTable.
 */
#include "ModelManager/league/LeagueTable.h"

#include "Model/league.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"

namespace {

auto* stepTo(const auto& steps, int building, int level)
{
    return firstWhere(steps, [=](auto& step) { return step.id() == building && step.building_level() == level; });
}

}

LeagueTable::LeagueTable()
    : m_table(std::make_unique<league::leaguelist>())
{
}

// Defined here because the header only declares leaguelist, and unique_ptr needs the full type to
// delete it.
LeagueTable::~LeagueTable() = default;

const league::buildingInfo* LeagueTable::getBuildingInfoById(int id) const
{
    return firstWith(m_table->buildinginfos(), &league::buildingInfo::id, id);
}

const league::buildingGrowingInfo* LeagueTable::getBuildingUpgradeInfoById(int id, int level) const
{
    return stepTo(m_table->buildinggrowinginfos(), id, level);
}

// A building with three rows gives 3, and an id within the array but without rows gives 0.
int LeagueTable::getBuildingUpgradeMaxLvById(int id) const
{
    auto* level = atIndex(m_maxLevels, id);
    return level ? *level : 1;
}

const league::leagueLevelConfig* LeagueTable::getLevelConf(int leagueLevel) const
{
    return firstWith(m_table->leaguelevelconfinfos(), &league::leagueLevelConfig::league_level, leagueLevel);
}

const league::leaguePrayInfo* LeagueTable::getPrayInfoById(int id) const
{
    return firstWith(m_table->leagueprayinfos(), &league::leaguePrayInfo::id, id);
}

const league::leagueMonsterGrowInfo* LeagueTable::getMosterStaticInfoById(int id, int level) const
{
    return stepTo(m_table->leaguemonstergrowinfos(), id, level);
}

const league::leagueMonsterGrowInfo* LeagueTable::getMonsterGrowInfo(int id) const
{
    return firstWith(m_table->leaguemonstergrowinfos(), &league::leagueMonsterGrowInfo::id, id);
}

int LeagueTable::readTable()
{
    // If loading fails, the prices and the numbers of upgrades keep their previous values.
    if (int result = ModelParseUtil::loadTable(*m_table); result != 0)
        return result;
    if (auto* base = atIndex(m_table->leaguebaseinfos(), 0))
        m_costs = { base->create_cost_gold(), base->create_cost_silver(), base->chat_cost() };
    // The loop below counts upwards, so without this reset a second reading would turn 10 upgrades
    // into 20.
    m_maxLevels = {};
    for (auto& step : m_table->buildinggrowinginfos())
        if (auto* level = atIndex(m_maxLevels, step.id()))
            ++*level;
    return 0;
}

void LeagueTable::releaseTable()
{
    m_table->Clear();
    m_costs = {};
    m_maxLevels = {};
}
