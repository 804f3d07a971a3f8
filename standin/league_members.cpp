// The league's members with their posts, and the players who have applied for membership.

#include "Model/league.pb.h"
#include "ModelManager/Lookup.h"
#include "standin/client.h"
#include "standin/league.h"
#include "standin/simulated_players.h"

using namespace CProto;
using namespace standin;

namespace {

// Answers requests about the player's own league: it lists members and applicants, admits or
// refuses applicants, and changes posts. The handlers share the OwnLeague state, whose `members`
// holds only the other members; the player's own post is in `info.identity`. Each handler first
// checks that the player has a league or a sufficient post, and returns if not. Handlers that
// change the league take it with `edit`, those that only read it with `state`.
void listMembers(Client& client, const ZQCMD_CSC_LEAGUE_MEMBER_LISTCS&)
{
    if (!requireLeague(client))
        return;
    auto& player = client.player();
    auto& own = player.state<OwnLeague>();
    auto& me = player.values;
    ZQCMD_CSC_LEAGUE_MEMBER_LISTSC reply;
    // The player's row is built by hand, because `own.members` leaves the player out.
    reply.members = { { player.guid, std::string_view(me.name), uint32_t(me.combat), own.contributed, false, 0,
        uint32_t(me.level), uint16_t(me.avatarid), own.info.identity, uint32_t(me.viplevel) } };
    for (auto& member : own.members)
        reply.members.push_back(member);
    for (auto& member : reply.members)
        member.visit_status = hasPrayed(player, member.guid);
    reply.member_count = uint32_t(reply.members.size());
    reply.member_limit = uint32_t(limitsOfLeague(player.world, own.info.level).league_user_limit());
    client.reply(reply);
}

void listApplicants(Client& client, const ZQCMD_CSC_LEAGUE_APPLICANTS_LISTCS&)
{
    if (!requirePost(client, eIdentity::elder))
        return;
    ZQCMD_CSC_LEAGUE_APPLICANTS_LISTSC reply;
    for (auto& applicant : client.player().state<OwnLeague>().applicants)
        reply.applicants.push_back(applicant);
    client.reply(reply);
}

void decideOnApplicants(Client& client, const ZQCMD_CSC_LEAGUE_APPLICANTS_OPTCS& request)
{
    using enum eLeagueApplyOptType;
    if (!requirePost(client, eIdentity::elder))
        return;
    auto& world = client.player().world;
    auto& own = client.player().edit<OwnLeague>();
    // With an "all" option, everybody matches and `request.applicant` doesn't matter.
    auto isMeant = [&](auto& applicant) {
        return request.option == approveAll || request.option == refuseAll || applicant.guid == request.applicant;
    };
    ZQCMD_CSC_LEAGUE_APPLICANTS_OPTSC reply;
    for (auto& applicant : own.applicants) {
        if (!isMeant(applicant) || (request.option != approve && request.option != approveAll))
            continue;
        reply.new_members.push_back(own.add(world, *person(applicant.guid), eIdentity::member));
        own.record(world, *person(applicant.guid), "has joined the league");
    }
    // Approved and refused applicants both leave the list here, after the loop above has read it.
    // If nobody matched, the loop admitted nobody either, so the refusal leaves the members
    // unchanged.
    if (std::erase_if(own.applicants, isMeant) == 0)
        return client.refuse("This player no longer applies.");
    reply.result = 1;
    reply.applicant = request.applicant;
    reply.option = request.option;
    client.reply(reply);
}

void changePost(Client& client, const ZQCMD_CSC_LEAGUE_MEMBER_OPTCS& request)
{
    using enum eLeagueMemberOptType;
    // Elders may expel, but every other option needs the leader.
    if (!requirePost(client, request.option == expel ? eIdentity::elder : eIdentity::leader))
        return;
    auto& world = client.player().world;
    auto& own = client.player().edit<OwnLeague>();
    auto* member = firstWith(own.members, &leagueMemberInfo::guid, request.member);
    // The player's post must be strictly higher, so an elder can't expel another elder.
    if (!member || member->identity >= own.info.identity)
        return client.refuse("You have no say over this player.");
    // Looked up before the switch, because `expel` erases the entry that `member` points to.
    auto& who = *person(member->guid);
    switch (request.option) {
    case expel:
        eraseFirstWith(own.members, &leagueMemberInfo::guid, request.member);
        own.record(world, who, "has been removed");
        break;
    case appointElder:
        // The player needn't be counted, since only a leader gets here. With a limit of 2, a
        // league with two elders is refused.
        if (std::ranges::count(own.members, eIdentity::elder, &leagueMemberInfo::identity)
            >= limitsOfLeague(world, own.info.level).league_elder_limit())
            return client.refuse("Your league has as many elders as its level allows.");
        member->identity = eIdentity::elder;
        own.record(world, who, "has become an elder");
        break;
    case makeLeader:
        // The member takes over the player's post, which is leader by the check at the top, and
        // the player becomes a plain member. Doing both at once keeps a single leader.
        member->identity = std::exchange(own.info.identity, eIdentity::member);
        own.record(world, who, "leads the league now");
        break;
    case demote:
        member->identity = eIdentity::member;
        own.record(world, who, "is no longer an elder");
        break;
    }
    ZQCMD_CSC_LEAGUE_MEMBER_OPTSC reply;
    reply.result = 1;
    reply.option = request.option;
    reply.member = request.member;
    client.reply(reply);
}

}

void standin::addLeagueMembers(Rules& rules)
{
    rules.answer(listMembers);
    rules.answer(listApplicants);
    rules.answer(decideOnApplicants);
    rules.answer(changePost);
}
