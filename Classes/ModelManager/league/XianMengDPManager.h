#pragma once

#include "engine/base/object.h"
#include "ModelManager/league/LeagueTable.h"
#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/LeagueMessages.h"

#include <span>
#include <vector>

namespace CProto {
struct ZQCMD_CSC_LEAGUE_ATTR_SYNCSC;
struct ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPSC;
struct ZQCMD_CSC_LEAGUE_MONSTER_LISTSC;
struct ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGSC;
struct ZQCMD_CSC_LEAGUE_NOTICE_CHANGESC;

// Where in the league something waits for the player.
enum LEAGUE_ATTR_RED_POINT { eRedApplicants, eRedGod, eRedTree, eRedTrial };
}

// The screen of the league's members and applicants.
class LeagueMembersListener : public engine::Delegate {
public:
    virtual void reloadMemberListData() = 0;
    virtual void reloadApplyListData() = 0;
    virtual void notifyMemberOptRet(CProto::eLeagueMemberOptType done) = 0;
    virtual void notifyApplicantOptRet(CProto::eLeagueApplyOptType done) = 0;
};

// The player's league, and the others that players may join. The wishing tree, the store, the prayers and the trial
// have managers of their own. Records are valid until the next reply; null: there's no such record.
class XianMengDPManager : public ModelBaseManager, public LeagueTable {
public:
    static XianMengDPManager* Instance();

    // Leagues to join, page by page. The reply opens their list, and only comes to a player without a league.
    void requestLeagueList(int page, const std::string& name = {}); // a search by name begins at page 0
    int getFamilyListSumCount() const { return m_list.total; } // on all pages
    int getFamilyListCurrentCount() const { return int(m_list.leagues.size()); }
    int getFamilyListCurrentPage() const { return m_list.page; }
    const CProto::leagueBriefData* getFamilyDataByIndex(int index) const;
    bool isSearchList() const { return m_list.isSearch; }
    void applyOption(uint64_t league, CProto::eLeagueApplyOptType option); // applies, or withdraws the application
    uint64_t getApplyOptionGuid() const { return m_application.league; } // nothing in the game uses it
    bool isAdmitted() const; // a league from these lists, to which the player had applied, has admitted them
    void parseZQCMD_CSC_LEAGUE_LIST(const CProto::ZQCMD_CSC_LEAGUE_LISTSC& reply);
    void parseZQCMD_CSC_LEAGUE_APPLY(const CProto::ZQCMD_CSC_LEAGUE_APPLYSC& reply);

    // The ranking, the best first
    void requestLeagueRank();
    int getXianmengRankCount() const { return m_ranking.leagues.size(); }
    const CProto::leagueRankData* getRankDataByIndex(int index) const;
    const CProto::leagueRankData2* getRankData2ByGuid(uint64_t league) const;
    int getMyRank() const { return m_ranking.own; } // below 1: none
    void parseZQCMD_CSC_LEAGUE_RANKLIST(const CProto::ZQCMD_CSC_LEAGUE_RANKLISTSC& reply);

    // The player's own league. Its name comes with the login, its guid only when the player goes there.
    const CProto::ZQCMD_SC_LEAGUE_INFOSC& getLeagueInfo() const { return m_league; } // `buildings` has all of them
    bool hasXianmeng() const { return m_league.guid != 0 && !m_league.name.empty(); }
    uint64_t getXianmengGuid() const { return m_league.guid; }
    std::string getXianmengName() const { return m_league.name; }
    std::string getXianmengNotice() const { return m_league.notice; }
    int getXianmengLevel() const { return int(m_league.level); }
    int getXianmengProsperity_point() const { return int(m_league.prosperity); }
    int getXianmengProsperity_pointTotal() const { return int(m_league.total_prosperity); }
    CProto::eIdentity getMyXianmengIdentity() const { return m_league.identity; }
    int getMyContribution() const { return m_contribution; }
    std::string getXianmengProsperity_pointStr() const; // large numbers are abbreviated
    std::string getXianmengProsperity_pointTotalStr() const;
    std::string getMyContributionStr() const;
    void parseZQCMD_SC_LEAGUE_INFO(const CProto::ZQCMD_SC_LEAGUE_INFOSC& message); // opens the league's home
    void parseXianmengAttSync(const CProto::ZQCMD_CSC_LEAGUE_ATTR_SYNCSC& message);
    void enterLeague(); // does nothing if that's already requested
    void parseXianmengCreateResult(const CProto::ZQCMD_CSC_LEAGUE_CREATESC& reply);
    void forgetLeague(); // the player isn't in one any more
    void parseXianmengDismissResult(const CProto::ZQCMD_CSC_LEAGUE_DISMISSSC& reply) { leaveIfDone(reply); }
    void parseXianmengQuitResult(const CProto::ZQCMD_CSC_LEAGUE_QUITSC& reply) { leaveIfDone(reply); }
    void parseModifyNoticeResult(const CProto::ZQCMD_CSC_LEAGUE_NOTICE_CHANGESC& reply);
    void parseBroadcastResult(const CProto::ZQCMD_CSC_LEAGUE_HANHUASC& reply);

    // The league's buildings, by CProto::eLeagueBuilding
    int getMyBuildingCount() const { return m_league.buildings.size(); } // nothing in the game uses these two
    const CProto::leagueBuilding* getMyXianmengBuildingByIndex(int index) const;
    const CProto::leagueBuilding* getMyXianmengBuildingByBuildingID(int id) const;
    int getMyBuildingLevel(int id) const; // -1: the league has no such building
    void parseBuildingUpgrade(const CProto::ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPSC& reply);

    // The league's members, in the order of a list that is filled from the bottom: the leader last. Applicants are in
    // the order in which they came. The server's lists are merged into these, so the screen clears both when it closes.
    int getCurMemberNum() const { return int(m_memberCount); } // the server's count; the list may hold fewer
    int getMaxMemberNum() const { return m_memberLimit; }
    std::span<const CProto::leagueMemberInfo> getMemberArray() const { return m_members; } // unused by the game
    const CProto::leagueMemberInfo* getMemberDataByIndex(int index) const;
    const CProto::leagueMemberInfo* getMemberDataByGuid(uint64_t guid) const;
    int getApplicantNum() const { return int(m_applicants.size()); }
    const CProto::leagueApplicantsInfo* getApplicantDataByIndex(int index) const;
    const CProto::leagueApplicantsInfo* getApplicantDataByGuid(uint64_t guid) const; // nothing in the game uses it
    void clearMemberData();
    void forgetApplicants() { m_applicants.clear(); } // called before the applicants are requested again
    void parseMemberListData(const CProto::ZQCMD_CSC_LEAGUE_MEMBER_LISTSC& reply);
    void parseApplicantListData(const CProto::ZQCMD_CSC_LEAGUE_APPLICANTS_LISTSC& reply);
    void parseMemberOptResult(const CProto::ZQCMD_CSC_LEAGUE_MEMBER_OPTSC& reply);
    void parseApplicantOptResult(const CProto::ZQCMD_CSC_LEAGUE_APPLICANTS_OPTSC& reply);

    // The league's guardian beasts
    void requestMosterInfo(); // the reply opens the beasts' screen
    void requestMosterZhuling(int growthIndex, int mode); // feeds a beast: mode 1 once, mode 2 ten times
    const CProto::leagueMonsterInfo* getMosterDynamicInfoById(int id) const;
    int getSelectMonsterId() const { return m_selectedMonster; }
    void setSelectMonsterId(int id) { m_selectedMonster = id; }
    void parseZQCMD_CSC_LEAGUE_MONSTER_LIST(const CProto::ZQCMD_CSC_LEAGUE_MONSTER_LISTSC& reply);
    void parseZQCMD_CSC_LEAGUE_MONSTER_ZHULING(const CProto::ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGSC& reply);

    // The scene file of the popup that explains a building
    std::string getIntroducefilename() const { return m_introduction; }
    void setIntroducefilename(std::string file) { m_introduction = std::move(file); }

    // The league's badges
    bool getXianmengRedhitFlag(int point) const { return CProto::bit(m_redPoints, point); }
    bool isApplicantTabRedHit() const { return getXianmengRedhitFlag(CProto::eRedApplicants); }
    bool isXMGodRedHit() const { return getXianmengRedhitFlag(CProto::eRedGod); }
    bool isXMTreeRedHit() const { return getXianmengRedhitFlag(CProto::eRedTree); }
    bool isXMShilianRedHit() const { return getXianmengRedhitFlag(CProto::eRedTrial); }
    bool isXianmengRedhit() const
    {
        return isApplicantTabRedHit() || isXMTreeRedHit() || isXMGodRedHit() || isXMShilianRedHit();
    }

    int saveLocalData() override { return 0; }
    int readLocalData() override { return readTable(); }
    void ReleaseData() override; // the player's league, its members and its beasts stay until replies replace them

private:
    XianMengDPManager() = default;
    void leaveIfDone(const CProto::LeagueAnswer& reply);
    void setBuildingNewLevel(int type, int level);
    void setRedPoints(const CProto::Array<uint8_t, 8>& points);
    void clearApplicantTabHit();
    void doMemberOptResutl(CProto::eLeagueMemberOptType option, uint64_t guid);
    void admit(const CProto::leagueMemberInfo& member);
    void removeMember(uint64_t guid);
    void sortMemberList();

    struct {
        std::vector<CProto::leagueBriefData> leagues;
        int total = 0, page = 0;
        bool isSearch = false;
    } m_list;
    struct {
        uint64_t league = 0;
        CProto::eLeagueApplyOptType option = {};
    } m_application; // the application that was sent last
    struct {
        CProto::List<CProto::leagueRankData> leagues;
        CProto::List<CProto::leagueRankData2> memberCounts;
        int own = -1;
    } m_ranking;

    CProto::ZQCMD_SC_LEAGUE_INFOSC m_league;
    int m_contribution = 0;
    CProto::Array<uint8_t, 8> m_redPoints; // a bit for each LEAGUE_ATTR_RED_POINT
    std::vector<CProto::leagueMemberInfo> m_members;
    std::vector<CProto::leagueApplicantsInfo> m_applicants;
    uint32_t m_memberCount = 0;
    int m_memberLimit = 0;
    std::array<CProto::leagueMonsterInfo, 5> m_monsters {};
    int m_selectedMonster = 0;
    std::string m_introduction;
};
