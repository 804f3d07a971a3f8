// The members and applicants of the player's league.

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/UserManager.h"

#include <tuple>

using namespace CProto;

namespace {

// Reaches the screen through kLeagueMembersView. Callers change and sort the lists first, since
// the screen gets no data from here, only the call in `what`.
void tellMembersScreen(auto what)
{
    withView<LeagueMembersListener>(kLeagueMembersView, what);
}

// Merges the entries by guid: a known one is overwritten in place, a new one is appended, and
// entries that aren't in `told` stay. With guids 1 and 2 kept and 2 and 3 told, the result is 1,
// the new 2, and 3.
template <class Person>
void putByGuid(std::vector<Person>& kept, const auto& told)
{
    for (auto& person : told) {
        // The pointer is used before anything is appended, because push_back can move the entries.
        if (auto* known = firstWith(kept, &Person::guid, person.guid))
            *known = person;
        else
            kept.push_back(person);
    }
}

}

// The index follows the order of sortMemberList, so the same index can mean another member after a
// reply. The pointer leads into m_members and mustn't be kept across changes to the list.
const leagueMemberInfo* XianMengDPManager::getMemberDataByIndex(int index) const
{
    return atIndex(m_members, index);
}

const leagueMemberInfo* XianMengDPManager::getMemberDataByGuid(uint64_t guid) const
{
    return firstWith(m_members, &leagueMemberInfo::guid, guid);
}

const leagueApplicantsInfo* XianMengDPManager::getApplicantDataByIndex(int index) const
{
    return atIndex(m_applicants, index);
}

const leagueApplicantsInfo* XianMengDPManager::getApplicantDataByGuid(uint64_t guid) const
{
    return firstWith(m_applicants, &leagueApplicantsInfo::guid, guid);
}

void XianMengDPManager::clearMemberData()
{
    m_members.clear();
    m_applicants.clear();
    m_memberCount = 0;
    m_memberLimit = 0;
}

// Sorts the members from the lowest to the highest, because the screen shows the last one at the top. Their rank in the
// league counts first, then whether they're online, and then how much they have contributed.
void XianMengDPManager::sortMemberList()
{
    // Tuples are compared from left to right, and false sorts before true, so online members come
    // after offline ones of the same rank. Inverting the guid puts the lower one later: of 5 and
    // 9, 5 ends up last. As guids differ, equal members don't swap places between sorts.
    std::ranges::sort(m_members, {}, [](auto& member) {
        return std::tuple { member.identity, member.last_offline == 0, int32_t(member.contribution), ~member.guid };
    });
}

void XianMengDPManager::parseMemberListData(const ZQCMD_CSC_LEAGUE_MEMBER_LISTSC& reply)
{
    // If the reply has the whole league, the old list is dropped, because members who aren't in the reply have left.
    if (reply.member_count == uint32_t(reply.members.size()))
        m_members.clear();
    // The count comes from the server and can exceed the size of m_members: a reply with 20
    // entries and a member_count of 50 is merged into the list, and the count becomes 50.
    m_memberCount = reply.member_count;
    m_memberLimit = int(reply.member_limit);
    putByGuid(m_members, reply.members);
    sortMemberList();
    tellMembersScreen([](auto& screen) { screen.reloadMemberListData(); });
}

// Only a result of 1 changes anything. The list is sorted again before the screen is told, because
// a new rank moves a member.
void XianMengDPManager::parseMemberOptResult(const ZQCMD_CSC_LEAGUE_MEMBER_OPTSC& reply)
{
    if (reply.result != 1)
        return;
    doMemberOptResutl(reply.option, reply.member);
    sortMemberList();
    tellMembersScreen([&](auto& screen) { screen.notifyMemberOptRet(reply.option); });
}

void XianMengDPManager::doMemberOptResutl(eLeagueMemberOptType option, uint64_t guid)
{
    // This points into m_members, so it's invalid once removeMember has erased the entry. That's
    // why expelling goes by the guid.
    auto* member = firstWith(m_members, &leagueMemberInfo::guid, guid);
    if (!member)
        return;
    switch (option) {
    case eLeagueMemberOptType::expel: removeMember(guid); break;
    case eLeagueMemberOptType::appointElder: member->identity = eIdentity::elder; break;
    case eLeagueMemberOptType::demote: member->identity = eIdentity::member; break;
    // Both ranks change together or not at all: if the player's own entry isn't in the list,
    // nobody becomes leader here. The player's rank is also stored in m_league, so both copies are
    // set.
    case eLeagueMemberOptType::makeLeader:
        if (auto* me = firstWith(m_members, &leagueMemberInfo::guid, UserManager::Instance()->getGuid())) {
            member->identity = eIdentity::leader;
            me->identity = m_league.identity = eIdentity::member;
        }
        break;
    }
}

// The count only drops if an entry was really erased. admit relies on this.
void XianMengDPManager::removeMember(uint64_t guid)
{
    if (eraseFirstWith(m_members, &leagueMemberInfo::guid, guid))
        --m_memberCount;
}

void XianMengDPManager::parseApplicantListData(const ZQCMD_CSC_LEAGUE_APPLICANTS_LISTSC& reply)
{
    putByGuid(m_applicants, reply.applicants);
    tellMembersScreen([](auto& screen) { screen.reloadApplyListData(); });
}

// Approvals take effect through new_members, so an approval without any leaves the lists alone and
// the screen isn't told.
void XianMengDPManager::parseApplicantOptResult(const ZQCMD_CSC_LEAGUE_APPLICANTS_OPTSC& reply)
{
    using enum eLeagueApplyOptType;
    if (reply.result != 1)
        return;
    bool changed = true;
    if (reply.option == refuse) {
        eraseFirstWith(m_applicants, &leagueApplicantsInfo::guid, reply.applicant);
    } else if (reply.option == refuseAll) {
        m_applicants.clear();
    } else if ((reply.option == approve || reply.option == approveAll) && !reply.new_members.empty()) {
        for (auto& member : reply.new_members)
            admit(member);
        // admit appends to the end, which the screen shows at the top, so the list has to be
        // sorted afterwards.
        sortMemberList();
    } else {
        changed = false;
    }
    // Checked after every successful reply, even if this one changed nothing.
    if (m_applicants.empty())
        clearApplicantTabHit();
    if (changed)
        tellMembersScreen([&](auto& screen) { screen.notifyApplicantOptRet(reply.option); });
}

// Removing the member first prevents a second entry for the same guid and keeps the count right:
// with 30 members, a known one gives 29 and then 30, a new one 31.
void XianMengDPManager::admit(const leagueMemberInfo& member)
{
    removeMember(member.guid);
    m_members.push_back(member);
    ++m_memberCount;
    eraseFirstWith(m_applicants, &leagueApplicantsInfo::guid, member.guid);
}
