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

// The league's red dots. Each shows that something new waits for the player in one place of the league.
enum LEAGUE_ATTR_RED_POINT { eRedApplicants, eRedGod, eRedTree, eRedTrial };
}

// Implemented by the screen with the league's members and applicants.
class LeagueMembersListener : public engine::Delegate {
public:
    virtual void reloadMemberListData() = 0;
    virtual void reloadApplyListData() = 0;
    virtual void notifyMemberOptRet(CProto::eLeagueMemberOptType done) = 0;
    virtual void notifyApplicantOptRet(CProto::eLeagueApplyOptType done) = 0;
};

// The player's own league, and the leagues that players can join. The wishing tree, the store, the prayers and the
// trial have their own managers. Records are valid until the next reply. Functions return null if there's no such
// record.
class XianMengDPManager : public ModelBaseManager, public LeagueTable {
public:
    static XianMengDPManager* Instance();

    // The leagues that the player can join, page by page. The reply opens the list. The server only replies to players
    // without a league.
    void requestLeagueList(int page, const std::string& name = {}); // a search by name always starts at page 0
    int getFamilyListSumCount() const { return m_list.total; } // the number of leagues on all pages
    int getFamilyListCurrentCount() const { return int(m_list.leagues.size()); }
    int getFamilyListCurrentPage() const { return m_list.page; }
    const CProto::leagueBriefData* getFamilyDataByIndex(int index) const;
    bool isSearchList() const { return m_list.isSearch; }
    // Applies to a league, or withdraws the application.
    void applyOption(uint64_t league, CProto::eLeagueApplyOptType option);
    void parseZQCMD_CSC_LEAGUE_LIST(const CProto::ZQCMD_CSC_LEAGUE_LISTSC& reply);
    void parseZQCMD_CSC_LEAGUE_APPLY(const CProto::ZQCMD_CSC_LEAGUE_APPLYSC& reply);

    // The ranking of leagues, the best first.
    void requestLeagueRank();
    int getXianmengRankCount() const { return m_ranking.leagues.size(); }
    const CProto::leagueRankData* getRankDataByIndex(int index) const;
    const CProto::leagueRankData2* getRankData2ByGuid(uint64_t league) const;
    int getMyRank() const { return m_ranking.own; } // below 1 if the player's league has no rank
    void parseZQCMD_CSC_LEAGUE_RANKLIST(const CProto::ZQCMD_CSC_LEAGUE_RANKLISTSC& reply);

    // The player's own league. After the login, only its name is known. The server sends the other data when the player
    // opens the league.

    // `buildings` also contains the buildings that the server has sent in `more_buildings`.
    const CProto::ZQCMD_SC_LEAGUE_INFOSC& getLeagueInfo() const { return m_league; }
    bool hasXianmeng() const { return m_league.guid != 0 && !m_league.name.empty(); }
    uint64_t getXianmengGuid() const { return m_league.guid; }
    std::string getXianmengName() const { return m_league.name; }
    std::string getXianmengNotice() const { return m_league.notice; }
    int getXianmengLevel() const { return int(m_league.level); }
    int getXianmengProsperity_point() const { return int(m_league.prosperity); }
    int getXianmengProsperity_pointTotal() const { return int(m_league.total_prosperity); }
    CProto::eIdentity getMyXianmengIdentity() const { return m_league.identity; }
    int getMyContribution() const { return m_contribution; }
    std::string getXianmengProsperity_pointStr() const; // abbreviates a large number, as do the next two functions
    std::string getXianmengProsperity_pointTotalStr() const;
    std::string getMyContributionStr() const;
    void parseZQCMD_SC_LEAGUE_INFO(const CProto::ZQCMD_SC_LEAGUE_INFOSC& message); // also opens the league's home
    void parseXianmengAttSync(const CProto::ZQCMD_CSC_LEAGUE_ATTR_SYNCSC& message);
    void enterLeague(); // requests the league's data, unless such a request is already under way
    void parseXianmengCreateResult(const CProto::ZQCMD_CSC_LEAGUE_CREATESC& reply);
    void forgetLeague(); // called when the player is no longer in a league
    void parseXianmengDismissResult(const CProto::ZQCMD_CSC_LEAGUE_DISMISSSC& reply) { leaveIfDone(reply); }
    void parseXianmengQuitResult(const CProto::ZQCMD_CSC_LEAGUE_QUITSC& reply) { leaveIfDone(reply); }
    void parseModifyNoticeResult(const CProto::ZQCMD_CSC_LEAGUE_NOTICE_CHANGESC& reply);
    void parseBroadcastResult(const CProto::ZQCMD_CSC_LEAGUE_HANHUASC& reply);

    // The league's buildings. Their ids are CProto::eLeagueBuilding.

    int getMyBuildingCount() const { return m_league.buildings.size(); }
    const CProto::leagueBuilding* getMyXianmengBuildingByIndex(int index) const;
    const CProto::leagueBuilding* getMyXianmengBuildingByBuildingID(int id) const;
    int getMyBuildingLevel(int id) const; // -1 if the league doesn't have this building
    void parseBuildingUpgrade(const CProto::ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPSC& reply);

    // The league's members, in the reverse of the order on the screen, so the leader is last. Applicants are in the
    // order in which they arrived. New lists from the server are merged into these, so the screen clears both when it
    // closes.
    int getCurMemberNum() const { return int(m_memberCount); } // the server's count; the list may be shorter
    int getMaxMemberNum() const { return m_memberLimit; }
    std::span<const CProto::leagueMemberInfo> getMemberArray() const { return m_members; }
    const CProto::leagueMemberInfo* getMemberDataByIndex(int index) const;
    const CProto::leagueMemberInfo* getMemberDataByGuid(uint64_t guid) const;
    int getApplicantNum() const { return int(m_applicants.size()); }
    const CProto::leagueApplicantsInfo* getApplicantDataByIndex(int index) const;
    const CProto::leagueApplicantsInfo* getApplicantDataByGuid(uint64_t guid) const;
    void clearMemberData();
    void forgetApplicants() { m_applicants.clear(); } // called before the applicants are requested again
    void parseMemberListData(const CProto::ZQCMD_CSC_LEAGUE_MEMBER_LISTSC& reply);
    void parseApplicantListData(const CProto::ZQCMD_CSC_LEAGUE_APPLICANTS_LISTSC& reply);
    void parseMemberOptResult(const CProto::ZQCMD_CSC_LEAGUE_MEMBER_OPTSC& reply);
    void parseApplicantOptResult(const CProto::ZQCMD_CSC_LEAGUE_APPLICANTS_OPTSC& reply);

    // The league's guardian beasts.
    void requestMosterInfo(); // the reply opens the beasts' screen
    void requestMosterZhuling(int growthIndex, int mode); // feeds a beast, once (mode 1) or ten times (mode 2)
    const CProto::leagueMonsterInfo* getMosterDynamicInfoById(int id) const;
    int getSelectMonsterId() const { return m_selectedMonster; }
    void setSelectMonsterId(int id) { m_selectedMonster = id; }
    void parseZQCMD_CSC_LEAGUE_MONSTER_LIST(const CProto::ZQCMD_CSC_LEAGUE_MONSTER_LISTSC& reply);
    void parseZQCMD_CSC_LEAGUE_MONSTER_ZHULING(const CProto::ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGSC& reply);

    // The scene file of the popup that explains a building.
    std::string getIntroducefilename() const { return m_introduction; }
    void setIntroducefilename(std::string file) { m_introduction = std::move(file); }

    // Whether the league's red dots are shown. `point` is a LEAGUE_ATTR_RED_POINT.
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
    // Doesn't clear the league's members and beasts. They stay until replies replace them.
    void ReleaseData() override;

private:
    XianMengDPManager() = default;
    void leaveIfDone(const CProto::LeagueReply& reply);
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
        CProto::List<CProto::leagueRankData> leagues;
        CProto::List<CProto::leagueRankData2> memberCounts;
        int own = -1;
    } m_ranking;

    CProto::ZQCMD_SC_LEAGUE_INFOSC m_league;
    int m_contribution = 0;
    CProto::Array<uint8_t, 8> m_redPoints; // a bit for each LEAGUE_ATTR_RED_POINT; 1: its red dot is shown
    std::vector<CProto::leagueMemberInfo> m_members;
    std::vector<CProto::leagueApplicantsInfo> m_applicants;
    uint32_t m_memberCount = 0;
    int m_memberLimit = 0;
    std::array<CProto::leagueMonsterInfo, 5> m_monsters {};
    int m_selectedMonster = 0;
    std::string m_introduction;
};
