/*
 * Shows the league's members and, for officers, its applicants in two tables, one for each tab.
 * The data stays in XianMengDPManager: this screen requests it, and the reload and notify methods
 * redraw the tables once it has changed. refresh() updates everything around the tables and also
 * stores the role, the tab and the applicant mark, with which onTab() and onLeagueValuesCame()
 * later detect a change. A tap on a row's button stores its index in m_row, so that returnToRow()
 * can find the place again after the row has gone.
 */
#include "GameUI/XianMeng/XianMeng_MemberListView.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/ui/tap.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/UnlessChanged.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/PlayerRow.h"
#include "GameUI/XianMeng/LeagueBadges.h"
#include "GameUI/XianMeng/XianMeng_MemberOptPop.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/UserManager.h"
#include "network/DataPacketCache.h"
#include "network/protocol/ServerCommand.h"

using namespace CProto;
using namespace engine;

namespace {

// These names serve both as the pages of the tabs and as the tables to reload, so switching tabs
// also switches the visible table.
constexpr const char *kMembersTable = "list_table_01", *kApplicantsTable = "list_table_02";
// With all bits set, this stands for everybody on the list. It is sent together with approveAll or
// refuseAll in place of one applicant's guid.
constexpr uint64_t kAllApplicants = ~uint64_t {};

// The number of members according to the server. If the server has sent fewer members, the remaining rows are blank.
int countMemberRows()
{
    constexpr int kMost = 1000;
    // Limits the server's number before it becomes a number of rows: -3 gives 0 and 5000 gives
    // 1000.
    return std::clamp(XianMengDPManager::Instance()->getCurMemberNum(), 0, kMost);
}

int countApplicants()
{
    return XianMengDPManager::Instance()->getApplicantNum();
}

void askForMembers()
{
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_MEMBER_LIST(XianMengDPManager::Instance()->getXianmengGuid());
}

void askForApplicants()
{
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_APPLICANTS_LIST(XianMengDPManager::Instance()->getXianmengGuid());
}

void decideOn(uint64_t applicant, eLeagueApplyOptType option)
{
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_APPLICANTS_OPT(
        XianMengDPManager::Instance()->getXianmengGuid(), applicant, option);
}

// Fills the part of a row that looks the same for members and applicants.
void showLeaguePerson(SceneCell& row, const auto& who)
{
    auto& file = *row.scene();
    PlayerRow::show(file, { who.guid, who.name, int16_t(who.head), int(who.level), int(who.viplevel), who.power },
        { .nameWidth = 160 });
    // Copies the guid, because the person's data may have been replaced by the time of the tap.
    row.bind("btn_head", [guid = who.guid] { PlayerRow::open(guid); });
    // A last_offline of 0 means that the player is online now. Otherwise it's the time from which
    // the elapsed time is counted.
    file.setChildVisible("onlineFlag", who.last_offline == 0);
    file.setChildVisible("onlineTime", who.last_offline != 0);
    if (who.last_offline == 0)
        return;
    file.setLableTTF(
        "onlineTime", ZQStringTool::GetElapseTimeDetail(who.last_offline, uint64_t(CGame::Instance()->GetTime())));
    file.fitChildWidth("onlineTime", 130);
}

}

bool XianMeng_MemberListView::init()
{
    if (!loadScene("publish/xianmeng/liebiao_xmguanli_bg.ccbi"))
        return false;
    XianMengDPManager::Instance()->clearMemberData(); // late replies may have filled the list since the last visit
    scene()->setChildVisible("fanrongNode", false);
    NoticeManager::Instance()->setXianmengNotice(&node("tab_02_node"), kApplicantsBadge);
    m_tabs.setUp(*this,
        { { .holder = "tab_01_node", .page = kMembersTable, .button = "tab_01_btn" },
            { .holder = "tab_02_node", .page = kApplicantsTable, .button = "tab_02_btn" } },
        &XianMeng_MemberListView::onTab);
    bind({ { "backbtn", &Screen::close }, { "agreeAllBtn", &XianMeng_MemberListView::onAgreeAll },
        { "refuseAllBtn", &XianMeng_MemberListView::onRefuseAll } });
    showList<SceneCell>(kMembersTable,
        { .file = "publish/xianmeng/liebiao_chengyuan_list.ccbi",
            .cellSize = { 606, 140 },
            .order = TableView::BottomUp,
            .count = countMemberRows,
            .fill = [this](SceneCell& row, int index) { showMember(row, index); } });
    showList<SceneCell>(kApplicantsTable,
        { .file = "publish/xianmeng/liebiao_shenqingzhe_list.ccbi",
            .cellSize = { 606, 140 },
            .order = TableView::BottomUp,
            .count = countApplicants,
            .fill = [this](SceneCell& row, int index) { showApplicant(row, index); } });
    listen({ ZQCMD_CSC_LEAGUE_ATTR_SYNC }, &XianMeng_MemberListView::onLeagueValuesCame);
    listen({ ZQCMD_CSC_FRIENDINFO_LIST }, &XianMeng_MemberListView::updateFriends);
    requestOnOpen(*this, askForMembers);
    // Applicants from before the reconnect may be out of date, so they are dropped. If their tab
    // isn't open, nothing is requested yet, because onTab() does that when it finds the list
    // empty.
    listen({ kBackInGame }, [this] {
        XianMengDPManager::Instance()->forgetApplicants();
        if (m_tab == kApplicantsTab)
            askForApplicants();
    });
    return true;
}

void XianMeng_MemberListView::onEnter()
{
    Screen::onEnter();
    NoticeManager::Instance()->updateXianmengNotice();
}

void XianMeng_MemberListView::onExit()
{
    Screen::onExit();
    // Clears only this screen's badge. The league's home screen has registered others, which must
    // stay.
    NoticeManager::Instance()->clearXianmengNotice(kApplicantsBadge);
    XianMengDPManager::Instance()->clearMemberData();
}

void XianMeng_MemberListView::updateFriends()
{
    // Both tables are reloaded, because their rows show people in the same way, and the hidden one
    // may be opened next.
    reloadList(kMembersTable);
    reloadList(kApplicantsTable);
    refresh();
}

void XianMeng_MemberListView::refresh()
{
    auto* league = XianMengDPManager::Instance();
    m_post = league->getMyXianmengIdentity();
    m_hadApplicants = league->isApplicantTabRedHit();
    const bool isOfficer = m_post == eIdentity::leader || m_post == eIdentity::elder;
    // Somebody who is no longer an officer must leave the applicants, whose tab is hidden below.
    // This comes before m_tab is read from the strip, so that the bar and the tab agree.
    if (!isOfficer)
        m_tabs.select(kMembersTab);
    m_tab = m_tabs.selected();
    scene()->setChildVisible("tab_02_node", isOfficer);
    scene()->setChildVisible("batchOptBar", m_tab == kApplicantsTab);
    scene()->setLableTTF("memberNum", format("%d/%d", league->getCurMemberNum(), league->getMaxMemberNum()));
    scene()->setLableTTF("shenqingNumValue", countApplicants());
    // While the reply is awaited, an empty list doesn't mean that nobody has applied, so the text
    // stays hidden.
    const bool isKnown = !DataPacketCache::Instance()->isAwaited(ZQCMD_CSC_LEAGUE_APPLICANTS_LIST);
    scene()->setChildVisible("no_applicants", isKnown && countApplicants() == 0);
}

void XianMeng_MemberListView::onTab(int tab)
{
    // The strip has already switched, but m_tab keeps the old tab until refresh() copies the new
    // one. Here the tab changes at once, without waiting for a reply.
    if (tab == m_tab)
        return;
    if (tab == kMembersTab && countMemberRows() == 0)
        askForMembers();
    if (tab == kApplicantsTab && countApplicants() == 0)
        askForApplicants();
    refresh();
    reloadListFromStart(tab == kMembersTab ? kMembersTable : kApplicantsTable);
}

// Requests the applicants if somebody has applied while the player looks at the empty list.
//
// If the player's role in the league has changed, closes the open menu for a member, because its actions may no longer
// be allowed. Also requests the members again, because their roles may have changed, too.
void XianMeng_MemberListView::onLeagueValuesCame()
{
    auto* league = XianMengDPManager::Instance();
    // Keeps the old mark for comparison while storing the new one. The request is sent only when
    // the mark changes from off to on, not with each reply while it stays on.
    const bool hadApplicants = std::exchange(m_hadApplicants, league->isApplicantTabRedHit());
    if (m_tab == kApplicantsTab && m_hadApplicants && !hadApplicants)
        askForApplicants();
    if (league->getMyXianmengIdentity() == m_post || !league->hasXianmeng())
        return;
    CGame::Instance()->ClosePopup(kLeagueMemberOptionsView);
    // Also stores the new role in m_post, so the next reply doesn't handle the same change again.
    refresh();
    askForMembers();
}

void XianMeng_MemberListView::showMember(SceneCell& row, int index)
{
    auto* league = XianMengDPManager::Instance();
    auto* member = league->getMemberDataByIndex(index);
    auto& file = *row.scene();
    file.setChildVisible("cellNode", member);
    if (!member)
        return;
    showLeaguePerson(row, *member);
    const bool isMe = member->guid == UserManager::Instance()->getGuid();
    file.setLableTTF("totalContribution", ZQStringTool::GetNumShort(int(member->contribution)));
    file.setLableTTF("contribution", league->getMyContributionStr());
    file.setLableTTF("visitStatus", member->visit_status == 1 ? kTextHasPrayed : kTextHasNotPrayed);

    const auto post = member->identity;
    // Each node is set to visible or hidden, so nothing remains from the row's previous person.
    // For these three roles exactly one background is visible: bg1 for the leader, bg2 for an
    // elder, bg4 for the player as a plain member and bg3 for other members.
    for (auto [name, visible] : { std::pair { "gongxianNode", isMe }, { "mengzhuFlag", post == eIdentity::leader },
             { "zhanglaoFlag", post == eIdentity::elder }, { "bg1", post == eIdentity::leader },
             { "bg2", post == eIdentity::elder }, { "bg3", post == eIdentity::member && !isMe },
             { "bg4", post == eIdentity::member && isMe } })
        file.setChildVisible(name, visible);

    // Filling a row turns the button back to its normal position, whatever the row showed before.
    row.node("subOptBtn").setRotation(0);
    row.bind("subOptBtn", [this, &row, index, guid = member->guid] {
        // Remembers the place for notifyMemberOptRet(), which needs it if this member is expelled.
        m_row = index;
        XianMeng_MemberOptPop::open(guid, row.node("subOptBtn"));
    });
}

// Shows the earliest applicant at the top.
void XianMeng_MemberListView::showApplicant(SceneCell& row, int index)
{
    // Reverses the order, because the table counts its rows from the bottom. With 5 applicants,
    // the top row has index 4 and shows applicant 0, while the bottom row has index 0 and shows
    // applicant 4.
    auto* applicant = XianMengDPManager::Instance()->getApplicantDataByIndex(countApplicants() - 1 - index);
    row.scene()->setChildVisible("normalCellNode", applicant);
    if (!applicant)
        return;
    showLeaguePerson(row, *applicant);
    auto decides = [&](eLeagueApplyOptType option) {
        // The inner function runs at a later tap, so it copies its values. The outer one may use
        // references, because it is only called within this method.
        return [this, index, option, guid = applicant->guid] {
            m_row = index;
            decideOn(guid, option);
        };
    };
    row.bind({ { "agreeBtn", decides(eLeagueApplyOptType::approve) },
        { "rejectBtn", decides(eLeagueApplyOptType::refuse) } });
}

void XianMeng_MemberListView::onAgreeAll()
{
    if (countApplicants() == 0)
        return tip(kTextNobodyApplied);
    decideOn(kAllApplicants, eLeagueApplyOptType::approveAll);
}

void XianMeng_MemberListView::onRefuseAll()
{
    if (countApplicants() == 0)
        return tip(kTextNobodyApplied);
    // Uses the guids and not just their number. If one applicant leaves and another comes, the
    // number stays the same, but the list is a different one from the list the player was asked
    // about.
    auto applicants = [] {
        std::vector<uint64_t> guids;
        for (int i = 0; i < countApplicants(); ++i)
            guids.push_back(XianMengDPManager::Instance()->getApplicantDataByIndex(i)->guid);
        return guids;
    };
    confirm(kTextReallyRefuseAll,
        unlessChanged(applicants, [] { decideOn(kAllApplicants, eLeagueApplyOptType::refuseAll); }));
}

void XianMeng_MemberListView::reloadMemberListData()
{
    // refresh() doesn't touch the tables, so the rows have to be reloaded separately.
    reloadList(kMembersTable);
    refresh();
}

void XianMeng_MemberListView::reloadApplyListData()
{
    reloadList(kApplicantsTable);
    refresh();
}

void XianMeng_MemberListView::notifyMemberOptRet(eLeagueMemberOptType done)
{
    reloadList(kMembersTable);
    // Only an expulsion removes a row. After other actions the list keeps its length, and there's
    // no place to restore.
    if (done == eLeagueMemberOptType::expel)
        returnToRow(kMembersTable, countMemberRows());
    refresh();
}

void XianMeng_MemberListView::notifyApplicantOptRet(eLeagueApplyOptType done)
{
    // The request goes out before reloadApplyListData(), whose refresh() checks whether a reply is
    // awaited before it says that there are no applicants.
    if (countApplicants() == 0)
        askForApplicants(); // others may have applied since the list came
    reloadApplyListData();
    debounceTaps(*this); // another applicant may have moved up to the same place
    // After a decision about everybody, there's no single row to return to.
    if (done != eLeagueApplyOptType::approveAll && done != eLeagueApplyOptType::refuseAll)
        returnToRow(kApplicantsTable, countApplicants());
}

void XianMeng_MemberListView::returnToRow(const std::string& table, int rows)
{
    // If the last of 5 rows was removed, m_row is 4 and row 3 is selected instead. With no rows
    // left, the index would be -1, so nothing is selected.
    if (rows > 0)
        node<ZQTableView>(table).selectCellByIndex(std::min(m_row, rows - 1), false);
}
