#pragma once
#include "LeagueRecords.h"

// Messages for finding, founding, joining and leaving leagues, and about their members.
namespace CProto {

enum class eLeagueApplyOptType : uint16_t { apply, withdraw, approve, refuse, approveAll, refuseAll };

enum class eLeagueMemberOptType : uint16_t { expel, appointElder, makeLeader, demote };

// Sent when the player opens the league. The server then sends ZQCMD_SC_LEAGUE_INFO.
struct ZQCMD_CS_LEAGUE_ENTERCS : Body<810, ZQCMD_CS_LEAGUE_ENTERCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_LEAGUE_LISTCS : Body<811, ZQCMD_CSC_LEAGUE_LISTCS> {
    uint8_t page = 0;
    proto_string<> search; // part of a name; empty: all leagues

    void fields(auto& c) { c(page, search); }
};

struct ZQCMD_CSC_LEAGUE_LISTSC : Body<811, ZQCMD_CSC_LEAGUE_LISTSC> {
    uint8_t page = 0;
    uint8_t total = 0; // number of leagues on all pages
    List<leagueBriefData> leagues;
    proto_string<> search;

    void fields(auto& c) { c(page, total, leagues, search); }
};

struct ZQCMD_SC_LEAGUE_INFOSC : Body<812, ZQCMD_SC_LEAGUE_INFOSC> {
    uint64_t guid = 0;
    proto_string<> name;
    uint32_t level = 0;
    uint32_t prosperity = 0;
    uint32_t total_prosperity = 0;
    proto_string<> notice;
    eIdentity identity = eIdentity::member; // the player's own position in the league
    List<leagueBuilding> buildings;
    List<leagueBuilding> more_buildings;
    List<leagueEventInfo> events;

    void fields(auto& c)
    {
        c(guid, name, level, prosperity, total_prosperity, notice, identity, buildings, more_buildings, events);
    }
};

struct ZQCMD_CSC_LEAGUE_RANKLISTCS : Body<813, ZQCMD_CSC_LEAGUE_RANKLISTCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_LEAGUE_RANKLISTSC : Body<813, ZQCMD_CSC_LEAGUE_RANKLISTSC> {
    List<leagueRankData> leagues; // best league first
    uint32_t own_rank = 0; // 0: not ranked
    List<leagueRankData2> member_counts;

    void fields(auto& c) { c(leagues, own_rank, member_counts); }
};

struct ZQCMD_CSC_LEAGUE_CREATECS : Body<814, ZQCMD_CSC_LEAGUE_CREATECS> {
    proto_string<> name;
    uint8_t currency = 0; // 1 silver, 2 gold
    uint16_t god = 0; // the god that the league worships, as the eLeagueBuilding value of the god's statue

    void fields(auto& c) { c(name, currency, god); }
};

struct ZQCMD_CSC_LEAGUE_CREATESC : Body<814, ZQCMD_CSC_LEAGUE_CREATESC>, LeagueReply { };

struct ZQCMD_CSC_LEAGUE_DISMISSCS : Body<816, ZQCMD_CSC_LEAGUE_DISMISSCS>, LeagueQuery { };
struct ZQCMD_CSC_LEAGUE_DISMISSSC : Body<816, ZQCMD_CSC_LEAGUE_DISMISSSC>, LeagueReply { };

struct ZQCMD_CSC_LEAGUE_APPLYCS : Body<817, ZQCMD_CSC_LEAGUE_APPLYCS> {
    uint64_t league = 0;
    eLeagueApplyOptType option = eLeagueApplyOptType::apply;

    void fields(auto& c) { c(league, option); }
};

struct ZQCMD_CSC_LEAGUE_APPLYSC : Body<817, ZQCMD_CSC_LEAGUE_APPLYSC> {
    uint8_t result = 0; // not 0: done
    uint64_t league = 0;
    eLeagueApplyOptType option = eLeagueApplyOptType::apply;

    void fields(auto& c) { c(result, league, option); }
};

struct ZQCMD_CSC_LEAGUE_QUITCS : Body<818, ZQCMD_CSC_LEAGUE_QUITCS>, LeagueQuery { };
struct ZQCMD_CSC_LEAGUE_QUITSC : Body<818, ZQCMD_CSC_LEAGUE_QUITSC>, LeagueReply { };

struct ZQCMD_CSC_LEAGUE_MEMBER_LISTCS : Body<820, ZQCMD_CSC_LEAGUE_MEMBER_LISTCS>, LeagueQuery { };

struct ZQCMD_CSC_LEAGUE_MEMBER_LISTSC : Body<820, ZQCMD_CSC_LEAGUE_MEMBER_LISTSC> {
    uint32_t member_count = 0;
    uint32_t member_limit = 0;
    List<leagueMemberInfo> members;

    void fields(auto& c) { c(member_count, member_limit, members); }
};

struct ZQCMD_CSC_LEAGUE_APPLICANTS_LISTCS : Body<821, ZQCMD_CSC_LEAGUE_APPLICANTS_LISTCS>, LeagueQuery { };

struct ZQCMD_CSC_LEAGUE_APPLICANTS_LISTSC : Body<821, ZQCMD_CSC_LEAGUE_APPLICANTS_LISTSC> {
    List<leagueApplicantsInfo> applicants;

    void fields(auto& c) { c(applicants); }
};

struct ZQCMD_CSC_LEAGUE_APPLICANTS_OPTCS : Body<822, ZQCMD_CSC_LEAGUE_APPLICANTS_OPTCS> {
    uint64_t league = 0;
    uint64_t applicant = 0; // 0xFFFFFFFFFFFFFFFF: the request is for all applicants
    eLeagueApplyOptType option = eLeagueApplyOptType::approve;

    void fields(auto& c) { c(league, applicant, option); }
};

struct ZQCMD_CSC_LEAGUE_APPLICANTS_OPTSC : Body<822, ZQCMD_CSC_LEAGUE_APPLICANTS_OPTSC> {
    uint8_t result = 0; // 1: done
    uint64_t applicant = 0;
    eLeagueApplyOptType option = eLeagueApplyOptType::approve;
    List<leagueMemberInfo> new_members;

    void fields(auto& c) { c(result, applicant, option, new_members); }
};

struct ZQCMD_CSC_LEAGUE_MEMBER_OPTCS : Body<823, ZQCMD_CSC_LEAGUE_MEMBER_OPTCS> {
    uint64_t league = 0;
    uint64_t member = 0;
    eLeagueMemberOptType option = eLeagueMemberOptType::expel;

    void fields(auto& c) { c(league, member, option); }
};

struct ZQCMD_CSC_LEAGUE_MEMBER_OPTSC : Body<823, ZQCMD_CSC_LEAGUE_MEMBER_OPTSC> {
    uint8_t result = 0; // 1: done
    eLeagueMemberOptType option = eLeagueMemberOptType::expel;
    uint64_t member = 0;

    void fields(auto& c) { c(result, option, member); }
};

// Invites all players to join the league, by a broadcast.
struct ZQCMD_CSC_LEAGUE_HANHUACS : Body<834, ZQCMD_CSC_LEAGUE_HANHUACS>, LeagueQuery { };
struct ZQCMD_CSC_LEAGUE_HANHUASC : Body<834, ZQCMD_CSC_LEAGUE_HANHUASC>, LeagueReply { };

}
