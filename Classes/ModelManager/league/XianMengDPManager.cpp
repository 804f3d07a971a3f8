/*
 * Turns the server's league messages into the data that the league's screens read: leagues to
 * join, the ranking, the player's own league, its beasts and its red dots. A request only sends a
 * packet. The matching parse method later stores the reply, and in some cases also opens or closes
 * a screen. Creating a league leads to enterLeague(), and the league's data then fills `m_league`,
 * which later messages change piece by piece. Leaving or dismissing the league, or receiving the
 * list of leagues, goes through forgetLeague(), which also resets the league's chat and red dots.
 */
#include "ModelManager/league/XianMengDPManager.h"

#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/league.pb.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMeng_LeagueManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/people/ChatManager.h"
#include "network/commands/Request.h"
#include "network/DataPacketCache.h"
#include "network/protocol/LeagueBuildingMessages.h"
#include "network/protocol/LeagueManagementMessages.h"

using namespace CProto;

XianMengDPManager* XianMengDPManager::Instance()
{
    static XianMengDPManager manager;
    return &manager;
}

void XianMengDPManager::requestLeagueList(int page, const std::string& name)
{
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_LIST(name.empty() ? page : 0, name);
}

const leagueBriefData* XianMengDPManager::getFamilyDataByIndex(int index) const
{
    return atIndex(m_list.leagues, index);
}

void XianMengDPManager::parseZQCMD_CSC_LEAGUE_LIST(const ZQCMD_CSC_LEAGUE_LISTSC& reply)
{
    // Only players without a league get this reply, so what is still stored about a league is out
    // of date.
    forgetLeague();
    // Page 0 starts a new list and later pages are appended. With 20 leagues stored, a page 1 with
    // 10 more makes 30.
    if (reply.page == 0)
        m_list.leagues.clear();
    m_list.leagues.insert(m_list.leagues.end(), reply.leagues.begin(), reply.leagues.end());
    m_list.page = reply.page;
    m_list.total = reply.leagues.empty() ? 0 : reply.total;
    m_list.isSearch = !reply.search.empty();
    // If the list is already open, a further page doesn't change the view or close popups.
    if (!openView(kLeagueListView))
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kLeagueListView);
}

void XianMengDPManager::applyOption(uint64_t league, eLeagueApplyOptType option)
{
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_APPLY(league, option);
}

void XianMengDPManager::parseZQCMD_CSC_LEAGUE_APPLY(const ZQCMD_CSC_LEAGUE_APPLYSC& reply)
{
    if (reply.result == 0)
        return;
    // The league and the option come from the last request, not from the reply.
    const auto request = lastRequest<ZQCMD_CSC_LEAGUE_APPLYCS>();
    const bool applied = request.option == eLeagueApplyOptType::apply;
    // A league can be in the list, in the ranking or in both. Each has its own copy of the flag,
    // so both are updated.
    if (auto* listed = firstWith(m_list.leagues, &leagueBriefData::guid, request.league))
        listed->applied = applied;
    if (auto* ranked = firstWith(m_ranking.leagues, &leagueRankData::guid, request.league))
        ranked->applied = applied;
}

void XianMengDPManager::requestLeagueRank()
{
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_RANKLIST();
}

const leagueRankData* XianMengDPManager::getRankDataByIndex(int index) const
{
    return atIndex(m_ranking.leagues, index);
}

const leagueRankData2* XianMengDPManager::getRankData2ByGuid(uint64_t league) const
{
    return firstWith(m_ranking.memberCounts, &leagueRankData2::guid, league);
}

void XianMengDPManager::parseZQCMD_CSC_LEAGUE_RANKLIST(const ZQCMD_CSC_LEAGUE_RANKLISTSC& reply)
{
    // An empty reply keeps the old ranking, including the player's own rank.
    if (!reply.leagues.empty())
        m_ranking = { reply.leagues, reply.member_counts, int(reply.own_rank) };
}

std::string XianMengDPManager::getXianmengProsperity_pointStr() const
{
    return ZQStringTool::GetNumShort(getXianmengProsperity_point());
}

std::string XianMengDPManager::getXianmengProsperity_pointTotalStr() const
{
    return ZQStringTool::GetNumShort(getXianmengProsperity_pointTotal());
}

std::string XianMengDPManager::getMyContributionStr() const
{
    return ZQStringTool::GetNumShort(m_contribution);
}

void XianMengDPManager::parseZQCMD_SC_LEAGUE_INFO(const ZQCMD_SC_LEAGUE_INFOSC& message)
{
    m_league = message;
    // The copy gets a single list, so that lookups and level changes have only one place to
    // search: 5 buildings and 2 more become 7. The loop below reads the extra ones from `message`,
    // which still has them.
    m_league.more_buildings.clear();
    for (auto& building : message.buildings)
        engine::log("league info : %d", building.id);
    for (auto& building : message.more_buildings) {
        engine::log("league other info : %d", building.id);
        m_league.buildings.push_back(building);
    }
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kLeagueView);
}

// Takes over only the attributes that the message marks as present. The others keep their values,
// so a field that wasn't sent can't overwrite known data.
void XianMengDPManager::parseXianmengAttSync(const ZQCMD_CSC_LEAGUE_ATTR_SYNCSC& message)
{
    using enum ZQCMD_CSC_LEAGUE_ATTR_SYNCSC::Attribute;
    // Goes through setBuildingNewLevel() because the level of type 0 belongs to the statues as
    // well as to the league.
    if (message.has(baseLevel))
        setBuildingNewLevel(0, int(message.base_level));
    if (message.has(totalProsperity))
        m_league.total_prosperity = message.total_prosperity;
    if (message.has(prosperityPoints))
        m_league.prosperity = message.prosperity;
    if (message.has(ownContribution))
        m_contribution = int(message.contribution);
    if (message.has(ownIdentity))
        m_league.identity = message.identity;
    if (message.has(leagueName))
        m_league.name = message.name;
    if (message.has(leagueNotice))
        m_league.notice = message.notice;
    if (message.has(type1Level))
        setBuildingNewLevel(1, int(message.type1_level));
    if (message.has(type2Level))
        setBuildingNewLevel(2, int(message.type2_level));
    if (message.has(redPoints))
        setRedPoints(message.red_points);
}

void XianMengDPManager::parseXianmengCreateResult(const ZQCMD_CSC_LEAGUE_CREATESC& reply)
{
    if (reply.result != 1)
        return;
    CGame::Instance()->ClosePopup(kLeagueCreateView);
    // The new league's data is still to come. When it arrives, parseZQCMD_SC_LEAGUE_INFO() opens
    // the league's home.
    enterLeague();
}

void XianMengDPManager::enterLeague()
{
    if (!DataPacketCache::Instance()->isAwaited(ZQCMD_CS_LEAGUE_ENTERCS::GetCommandID()))
        DataPacketFactory::SendZQCMD_CS_LEAGUE_ENTER();
}

void XianMengDPManager::parseModifyNoticeResult(const ZQCMD_CSC_LEAGUE_NOTICE_CHANGESC& reply)
{
    // After a refusal, the popup stays open and the old notice remains.
    if (reply.result != 1)
        return;
    CGame::Instance()->ClosePopup(kLeagueNoticeView);
    m_league.notice = reply.notice;
}

void XianMengDPManager::parseBroadcastResult(const ZQCMD_CSC_LEAGUE_HANHUASC& reply)
{
    // A refused broadcast doesn't start the waiting time.
    if (reply.result == 1)
        XianMeng_LeagueManager::Instance()->saveLastBroadcastTime();
}

void XianMengDPManager::leaveIfDone(const LeagueReply& reply)
{
    if (reply.result != 1)
        return;
    // Comes before the change of view, so that hasXianmeng() is already false when the home screen
    // opens.
    forgetLeague();
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kHomeView);
}

// An empty guid and name are enough to make hasXianmeng() false. The level, the buildings and the
// contribution keep their old values, so check hasXianmeng() before using them.
void XianMengDPManager::forgetLeague()
{
    m_league.guid = 0;
    m_league.name.clear();
    // Uses setRedPoints() rather than clearing the field, so that the notices are updated too.
    setRedPoints({});
    ChatManager::Instance()->forgetLeague();
}

const leagueBuilding* XianMengDPManager::getMyXianmengBuildingByIndex(int index) const
{
    return atIndex(m_league.buildings, index);
}

const leagueBuilding* XianMengDPManager::getMyXianmengBuildingByBuildingID(int id) const
{
    return firstWith(m_league.buildings, &leagueBuilding::id, id);
}

int XianMengDPManager::getMyBuildingLevel(int id) const
{
    auto* building = getMyXianmengBuildingByBuildingID(id);
    return building ? int(building->level) : -1;
}

// Takes the level even if the upgrade has failed, because the reply then contains the old level.
void XianMengDPManager::parseBuildingUpgrade(const ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPSC& reply)
{
    // Both numbers are narrowed to signed 16 bits, so a type sent as 65535 is read as -1.
    setBuildingNewLevel(int16_t(reply.building_type), int16_t(reply.level));
    CGame::Instance()->ClosePopup(kLeagueBuildingView);
}

// All buildings of a type have the same level. Type 0 stands for the statues, and their level is also the level of the
// league.
void XianMengDPManager::setBuildingNewLevel(int type, int level)
{
    // For type 1 and level 5, each building whose table row has type 1 gets level 5. A building
    // without a row keeps its level.
    for (auto& building : m_league.buildings)
        if (auto* row = getBuildingInfoById(building.id); row && row->building_type() == type)
            building.level = uint32_t(level);
    if (type == 0)
        m_league.level = uint32_t(level);
}

void XianMengDPManager::requestMosterInfo()
{
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_MONSTER_LIST(m_league.guid);
}

void XianMengDPManager::requestMosterZhuling(int growthIndex, int mode)
{
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_MONSTER_ZHULING(m_league.guid, growthIndex, mode);
}

const leagueMonsterInfo* XianMengDPManager::getMosterDynamicInfoById(int id) const
{
    // Compares the id as a signed 16-bit number, so a stored 65535 is found as -1.
    return firstWhere(m_monsters, [id](auto& monster) { return int16_t(monster.id) == id; });
}

void XianMengDPManager::parseZQCMD_CSC_LEAGUE_MONSTER_LIST(const ZQCMD_CSC_LEAGUE_MONSTER_LISTSC& reply)
{
    // Resets all five slots first, so no beast from an earlier reply is left. After a reply with
    // three beasts, the last two slots hold default records.
    m_monsters = {};
    std::copy_n(reply.monsters.begin(), std::min(reply.monsters.size(), int(m_monsters.size())), m_monsters.begin());
    if (!refreshView(kLeagueBeastsView))
        CGame::Instance()->ShowPopup(kLeagueBeastsView);
}

void XianMengDPManager::parseZQCMD_CSC_LEAGUE_MONSTER_ZHULING(const ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGSC& reply)
{
    // Replaces the beast's record in place. A beast that isn't stored is ignored, so the list must
    // have arrived first.
    for (auto& monster : m_monsters)
        if (monster.id == reply.monster.id)
            monster = reply.monster;
}

void XianMengDPManager::setRedPoints(const Array<uint8_t, 8>& points)
{
    // Stored before the update, so that code which the update calls reads the new points.
    m_redPoints = points;
    NoticeManager::Instance()->updateXianmengNotice();
}

void XianMengDPManager::clearApplicantTabHit()
{
    // The array is empty before the server has sent points and after forgetLeague(), and then
    // there's no first byte to change.
    if (m_redPoints.empty())
        return;
    auto points = m_redPoints;
    // Clears one bit and keeps the rest. The value 5 stands for applicants (1) and the tree (4),
    // so 4 remains and only the tree's dot is still shown.
    points[0] &= ~(1 << eRedApplicants);
    setRedPoints(points);
}

void XianMengDPManager::ReleaseData()
{
    releaseTable();
    m_league = {};
    m_list.leagues.clear();
    m_ranking = {};
    // Cleared directly, so no update of the notices runs from here.
    m_redPoints.clear();
    m_contribution = 0;
}
