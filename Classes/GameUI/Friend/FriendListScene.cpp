/*
 * Drives four tabs from one table, kFriendPages, whose entries tie a tab's nodes to its server
 * command, row count, cell filler and request. Opening the screen or changing the tab sends the
 * page's request and meanwhile shows what FriendManager already holds. The reply to that request
 * leads to refresh(), which redraws the selected page. Replies to operations go to
 * HandleOperation(), which first brings FriendManager's lists up to date and then redraws where
 * needed.
 */
#include "GameUI/Friend/FriendListScene.h"

#include "Base/TextIds.h"
#include "engine/ui/tap.h"
#include "Framework/Reconnect.h"
#include "GameUI/Friend/FriendCell.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "network/DataPacketCache.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;
using CProto::eFriendOperation;

namespace {

// These values are both tab numbers in m_tabs and indices into kFriendPages, so their order must
// match the order of the entries there.
enum FriendTab { kFriendsTab, kEventsTab, kRequestsTab, kPresentsTab };

constexpr struct FriendPage {
    const char *holder, *table, *ifEmpty;
    STR_CONST caption;
    int command;
    int (FriendManager::*count)() const;
    void (FriendCell::*fill)(int row);
    void (*ask)();

    int rows() const { return (FriendManager::Instance()->*count)(); }
    // Zero rows count as empty only when no reply to the page's command is awaited. While one is,
    // the "nothing here" text stays hidden, because the reply may still bring rows.
    bool isKnownEmpty() const { return rows() == 0 && !DataPacketCache::Instance()->isAwaited(command); }
} kFriendPages[] = {
    { "first_tab", "frientlist", "no_friends", kTextFriends, ZQCMD_CSC_FRIENDINFO_LIST,
        &FriendManager::GetFriendInfoCount, &FriendCell::setData_normalCell,
        [] { DataPacketFactory::SendFriendList(); } },
    { "second_tab", "eventlist", "no_events", kTextNews, ZQCMD_CSC_FRIENDEVENT_LIST,
        &FriendManager::GetFriendEventCount, &FriendCell::setData_eventCell,
        [] { DataPacketFactory::SendFriendEventList(); } },
    { "third_tab", "newlist", "no_requests", kTextRequests, ZQCMD_CSC_FRIEND_NEW, &FriendManager::GetFriendNewCount,
        &FriendCell::setData_newCell, [] { DataPacketFactory::SendFriendNewList(); } },
    { "fourth_tab", "presentlist", "no_presents", kTextGifts, ZQCMD_CSC_FRIEND_PRESENTLIST,
        &FriendManager::GetFriendPresentCount, &FriendCell::setData_presentCell,
        [] { DataPacketFactory::SendFriendPresentList(); } },
};

}

bool FriendListScene::init()
{
    if (!loadScene("publish/Common/UI/liebiao_bg_hy.ccbi"))
        return false;
    m_music = "zhujiemian"; // otherwise the battle's music would go on after a battle with a friend
    std::vector<TabStrip::Tab> tabs;
    // The entries of kFriendPages have static storage, so the callbacks below can keep references
    // to them after init() has returned. The tab number is local to the loop and is therefore
    // captured by value.
    for (auto& page : kFriendPages) {
        const int tab = int(tabs.size());
        tabs.push_back({ page.holder, page.caption, page.table });
        // A table reports its rows only while its tab is selected and the screen is running. The
        // other tables report 0 and so build no cells.
        showList<FriendCell>(page.table,
            { .cellSize = { 606, 140 },
                .order = TableView::BottomUp,
                .count = [this, tab, &page] { return isRunning() && m_tabs.selected() == tab ? page.rows() : 0; },
                .fill = page.fill,
                .scrolled =
                    [this, tab, &page] {
                        // Offsets that occur before the screen runs aren't stored, as they would
                        // overwrite the position that onEnter() restores.
                        if (tab == kFriendsTab && isRunning())
                            FriendManager::Instance()->setSceneOffsetY(
                                node<TableView>(page.table).getContentOffset().y);
                    } });
    }
    m_tabs.setUp(*this, tabs, &FriendListScene::onTab, kCountingTab);

    scene()->setLableBMFont("label_friendlist_invite", kTextClaimAll);
    // The claim button sends guid 0, by which HandleOperation() recognises the reply as one for
    // all presents.
    bind({ { "button_friendlist_update", [] { DataPacketFactory::SendFriendList(); } },
        { "button_friendlist_invite", [] { DataPacketFactory::SendFriendGetPresent(true, 0); } } });
    listen(
        { ZQCMD_CSC_FRIENDINFO_LIST, ZQCMD_CSC_FRIENDEVENT_LIST, ZQCMD_CSC_FRIEND_NEW, ZQCMD_CSC_FRIEND_PRESENTLIST },
        &Screen::refresh);
    listen({ ZQCMD_CSC_FRIEND_OP, ZQCMD_CSC_FRIEND_GET_PRESENT }, &FriendListScene::HandleOperation);
    return true;
}

void FriendListScene::onEnter()
{
    requestOnOpen(*this, [this] { kFriendPages[m_tabs.selected()].ask(); });
    // Read before Screen::onEnter(), because once the screen is running, a scroll of the table can
    // overwrite the stored value.
    const float offset = FriendManager::Instance()->getSceneOffsetY(); // the list's scroll position at the last visit
    Screen::onEnter();
    // The list may have become shorter since the last visit, so the old offset is clamped to the
    // present range. A positive offset isn't restored.
    if (auto& friends = node<TableView>(kFriendPages[kFriendsTab].table); offset <= 0)
        friends.setContentOffset(friends.clampOffset({ 0, offset }));
}

void FriendListScene::onTab(int tab)
{
    // The request goes out before refresh(), so that isKnownEmpty() can take the awaited reply
    // into account.
    kFriendPages[tab].ask();
    refresh();
    if (tab != kFriendsTab) // the list of friends keeps its scroll position
        reloadListFromStart(kFriendPages[tab].table);
}

void FriendListScene::refresh()
{
    const int tab = m_tabs.selected();
    auto& shown = kFriendPages[tab];
    // Done on each refresh, not just when the tab is opened, so that requests arriving while the
    // player looks at them count as seen too.
    if (tab == kRequestsTab)
        FriendManager::Instance()->markRequestsSeen();
    if (tab == kPresentsTab)
        FriendManager::Instance()->markPresentsSeen();
    for (int counting : { kRequestsTab, kPresentsTab })
        m_tabs.showCount(counting, kFriendPages[counting].rows());
    // Goes through all pages, so that the text of the tab just left is hidden again.
    for (auto& page : kFriendPages)
        scene()->setChildVisible(page.ifEmpty, &page == &shown && page.isKnownEmpty());

    scene()->setChildVisible("grp_count", tab != kPresentsTab);
    scene()->setLableTTF("label_count", shown.rows());
    scene()->setChildVisible("button_friendlist_update", tab == kFriendsTab);
    scene()->setChildVisible("grp_presents", tab == kPresentsTab);
    scene()->setLableTTF("label_remaincount",
        StringManager::GetString(kTextLeftToClaim)
            + std::to_string(FriendManager::Instance()->GetRemainPresentCount()));
    scene()->setBtnEnable("button_friendlist_invite", shown.rows() > 0);

    // Cells are filled by row index, so the sorting has to come before the reload.
    FriendManager::Instance()->sortByOnline();
    reloadList(shown.table);
}

void FriendListScene::HandleOperation()
{
    auto* friends = FriendManager::Instance();
    const auto [type, guid, success] = friends->GetOperationRet();
    if (!success)
        return refresh(); // a friend whose fight was refused doesn't rest
    // As an example, a claim with guid 7 deletes the present with guid 7 and marks friend 7, if
    // that friend is in the list. A removal with guid 7 deletes the friend, so the lookup
    // afterwards is expected to find nobody to mark.
    const bool claimed = type == FriendOperationResult::kPresentClaimed;
    // A guid of 0 means that the player has tapped "Claim all". The server may not have granted all presents, so the
    // list is requested again.
    if (claimed && guid == 0)
        DataPacketFactory::SendFriendPresentList();
    else if (claimed)
        friends->DeletePresentInfoByGuid(guid);
    else if (type == eFriendOperation::remove)
        friends->DeleteFriendById(guid);

    // Remembers that this friend has got a present. Claiming a friend's present also sends one back.
    if (auto* given = friends->getFriendInfoByGuid(guid); given && (claimed || type == eFriendOperation::givePresent))
        given->present = 1;
    // Chat, mail and challenge take none of the branches above, so there is no changed list to
    // redraw.
    if (type != eFriendOperation::chat && type != eFriendOperation::writeMail && type != eFriendOperation::challenge)
        refresh();
    if (m_tabs.selected() == kRequestsTab)
        debounceTaps(node(kFriendPages[kRequestsTab].table)); // another request may have moved up to the same place
}
