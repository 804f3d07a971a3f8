/*
 * Runs two screens that share one scene file: the search for a league, with two tabs, and a
 * ranking without tabs. In the first, a tap on a tab or a search only sends a request. The reply
 * then leads to showTab(), directly or through onListCame(), and only there does m_tab change.
 * Both tabs fill the same table, so m_tab also decides which count refresh() checks. The ranking
 * popup requests its data when it opens and redraws when the reply comes.
 */
#include "GameUI/XianMeng/XianMeng_FamilyListView.h"

#include "Base/TextIds.h"
#include "engine/text/bitmap_label.h"
#include "engine/ui/edit_box.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/XianMeng/LeagueLists.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

static constexpr const char* kLeagueListFile = "publish/xianmeng/liebiao_xm_bg.ccbi";

bool XianMeng_FamilyListView::init()
{
    constexpr int kLongestSearch = 10;
    if (!loadScene(kLeagueListFile))
        return false;
    m_tabs.setUp(*this,
        { { .holder = "tabNode01", .page = "searchNode", .button = "tabButton01" },
            { .holder = "tabNode02", .page = "myXianmengNode", .button = "tabButton02" } },
        &XianMeng_FamilyListView::onTab);
    auto* leagues = XianMengDPManager::Instance();
    bind({ { "xmCreateButton", [] { CGame::Instance()->ShowPopup(kLeagueCreateView); } },
        { "xmSearchButton", [=, this] { leagues->requestLeagueList(0, node<EditBox>("searchInput").getText()); } },
        { "closebtn", [=] { leagues->requestLeagueList(0); } } });
    bindInput("searchInput", kLongestSearch,
        [this](const std::string& text) { scene()->setBtnEnable("xmSearchButton", !text.empty()); });
    listen({ ZQCMD_CSC_LEAGUE_LIST }, &XianMeng_FamilyListView::onListCame);
    listen({ ZQCMD_CSC_LEAGUE_RANKLIST }, [this] { showTab(kRankingTab); });
    // Requests the visible tab's list again after a reconnect. A search is repeated with the text
    // that is in the box now, and the list starts again at page 0.
    listen({ kBackInGame }, [=, this] {
        if (m_tab == kListTab)
            leagues->requestLeagueList(0, leagues->isSearchList() ? node<EditBox>("searchInput").getText() : "");
        else
            leagues->requestLeagueRank();
    });
    showTab(kListTab);
    return true;
}

// Requests the tab's list. The old tab stays visible until the reply arrives. Otherwise the new tab could say for a
// moment that there are no leagues.
void XianMeng_FamilyListView::onTab(int tab)
{
    // The tap has already moved the strip to the new tab, but m_tab still holds the old one, so
    // this call moves the strip back.
    m_tabs.select(m_tab);
    if (tab == kListTab)
        XianMengDPManager::Instance()->requestLeagueList(0);
    else
        XianMengDPManager::Instance()->requestLeagueRank();
}

void XianMeng_FamilyListView::onListCame()
{
    auto* leagues = XianMengDPManager::Instance();
    scene()->setChildVisible("closebtn", leagues->isSearchList());
    // The full list has no search text. The button is disabled along with the emptied box, as
    // init() does for empty input.
    if (!leagues->isSearchList()) {
        node<EditBox>("searchInput").setText("");
        scene()->setBtnEnable("xmSearchButton", false);
    }
    // Page 0 starts a new list, so the table is set up again. A later page, such as 1, only
    // reloads the table if the list tab is already visible.
    if (leagues->getFamilyListCurrentPage() == 0 || m_tab != kListTab)
        return showTab(kListTab);
    reloadList("listTabel");
    refresh();
}

void XianMeng_FamilyListView::showTab(int tab)
{
    m_tab = tab;
    m_tabs.select(tab);
    if (tab == kListTab)
        LeagueLists::showFound(node<TableView>("listTabel"));
    else
        LeagueLists::showRanking(node<TableView>("listTabel"));
    refresh();
}

void XianMeng_FamilyListView::refresh()
{
    auto* leagues = XianMengDPManager::Instance();
    const int count = m_tab == kListTab ? leagues->getFamilyListSumCount() : leagues->getXianmengRankCount();
    scene()->setLableTTF("XMNoneLabel", leagues->isSearchList() ? kTextLeagueNotFound : kTextNoLeaguesYet);
    scene()->setChildVisible("XMNoneLabel", count == 0);
}

bool XianMeng_RankListDialog::init()
{
    if (!loadScene(kLeagueListFile))
        return false;
    for (auto* name : { "tabNode02", "searchNode", "XMNoneLabel" })
        scene()->setChildVisible(name, false);
    // The second tab is hidden here, but its label has the right title, so the first tab takes
    // over that text.
    scene()->setLableBMFont("tabLabel01", node<BitmapLabel>("tabLabel02").getString());
    node<Button>("tabButton01").setTouchEnabled(false);
    node<Button>("tabButton01").setHighlighted(true);

    // The button that creates a league on the other screen becomes the back button here.
    constexpr ButtonFile kLowerButton { kLeagueListFile, "xmCreateButton", "xmCreateButtonLabel" };
    setLook(*scene(), kLowerButton, ButtonLook::Slate);
    setCaption(*scene(), kLowerButton, kTextBack);
    bind(kLowerButton.button, &Screen::close);

    LeagueLists::showRanking(node<TableView>("listTabel"));
    listen({ ZQCMD_CSC_LEAGUE_RANKLIST }, &Screen::refresh);
    requestOnOpen(*this, [] { XianMengDPManager::Instance()->requestLeagueRank(); });
    return true;
}

void XianMeng_RankListDialog::refresh()
{
    auto* league = XianMengDPManager::Instance();
    const int rank = league->getMyRank();
    showUntrustedLine(*scene(), "XMNameLabel", league->getXianmengName(), 400);
    // Ranks start at 1, so 0 or a negative number is shown as unranked.
    scene()->setLableTTF("XMRankLabel",
        rank < 1 ? StringManager::GetString(kTextUnranked) : StringManager::Format(kTextLeagueRank, rank));
    reloadList("listTabel");
}
