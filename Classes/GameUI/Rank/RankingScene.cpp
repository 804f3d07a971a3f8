/*
 * Runs the ranking board. RankingCell fills the first two tabs from the RankManager, while the
 * arena and the leagues fill the other two through hooks. Choosing a tab or a scope sends a
 * request and redraws at once with the data at hand; the reply then calls refresh() again. The tab
 * strips hold the whole selection, and choice() derives the list from it. isAnswered() separates a
 * list that's really empty from one that's still on its way.
 */
#include "GameUI/Rank/RankingScene.h"

#include "Base/TextIds.h"
#include "Extensions/UntrustedText.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Rank/RankingCell.h"
#include "GameUI/Rank/RankingHooks.h"
#include "ModelManager/campaign/CampaignRequests.h"
#include "ModelManager/Character.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "network/DataPacketCache.h"
#include "network/protocol/ServerCommand.h"

using namespace CProto;
using namespace engine;

void addRanking()
{
    ViewRegistry::add<RankingScene>(kRankingView);
}

RankingHooks& rankingHooks()
{
    // Created on the first call, so it exists no matter which feature sets its hooks first.
    static RankingHooks guests;
    return guests;
}

bool RankingScene::init()
{
    if (!loadScene("publish/Common/UI/liebiao_ph_bg.ccbi"))
        return false;
    constexpr ButtonFile kSmallTab { "publish/Common/UI/yeqian_num_small.ccbi", "yeqian_btn", "name_str" };
    // The order must match the Tab enum and kLists in isAnswered(), which both go by the tab's
    // index.
    m_tabs.setUp(*this,
        { { "tab_zhanli", kTextPower, "rankInfoNode" }, { "tab_tanxian", kTextCampaign, "rankInfoNode" },
            { "tab_pvp", kTextDuellists, "pinjianNode" }, { "tab_xianmeng", kTextLeague, "xianmengNode" } },
        &RankingScene::onTab, kSmallTab);
    // The order must match the Scope enum.
    m_scopes.setUp(*this, { { "sort_friend" }, { "sort_allserver" } }, &RankingScene::onScope, kRoundChoice);
    bind({ { "friend_alphabtn", [this] { m_scopes.open(kAmongFriends); } },
        { "allserver_alphabtn", [this] { m_scopes.open(kOnServer); } } });
    placeButton("rank_close", kDialogButton, kTextBack, &Screen::close, ButtonLook::Slate);

    // The count is 0 on the arena and league tabs, because choice() would still name a combat list
    // there.
    showList<RankingCell>("rank_list",
        { .cellSize = { 606, 136 },
            .count = [this] { return isOwnTab() ? int(choice().entries().size()) : 0; },
            .fill = [this](RankingCell& row, int position) { row.setCellData(choice(), position); } });
    // A late reply for another tab does no more than redraw the selected one.
    listen({ ZQCMD_CSC_RANKLIST, ZQCMD_CSC_LEAGUE_RANKLIST, ZQCMD_CSC_PINJIAN_TOPLIST, ZQCMD_CSC_LEAGUE_ATTR_SYNC },
        &Screen::refresh);
    // Comes after both strips are set up, because askForList() reads their selection.
    requestOnOpen(*this, &RankingScene::askForList);
    return true;
}

RankingChoice RankingScene::choice() const
{
    // Every tab but the campaign's gives `combat`, even the arena's and the leagues', so the
    // result is meaningful only while isOwnTab() is true.
    return { m_scopes.selected() == kOnServer ? RankScope::server : RankScope::friends,
        m_tabs.selected() == kCampaignTab ? RankKind::pve : RankKind::combat };
}

void RankingScene::askForList()
{
    if (isOwnTab())
        DataPacketFactory::SendRank(choice().scope, choice().kind);
    else if (m_tabs.selected() == kArenaTab)
        rankingHooks().askArena();
    else
        rankingHooks().askLeagues();
}

// Returns whether the server has sent the selected tab's list. Texts such as "unranked" mustn't appear before that.
bool RankingScene::isAnswered() const
{
    // Strength and campaign share one message, so a pending request for either makes both count as
    // unanswered.
    constexpr int kLists[] = { ZQCMD_CSC_RANKLIST, ZQCMD_CSC_RANKLIST, ZQCMD_CSC_PINJIAN_TOPLIST,
        ZQCMD_CSC_LEAGUE_RANKLIST }; // indexed by tab
    return !DataPacketCache::Instance()->isAwaited(kLists[m_tabs.selected()]);
}

// Requests the chosen ranking. Until the reply arrives, shows the entries that the server sent last time.
void RankingScene::onScope()
{
    // The request goes out before refresh(), so that isAnswered() can already report the pending
    // reply and keep "nobody" hidden.
    askForList();
    reloadListFromStart("rank_list");
    refresh();
}

void RankingScene::onTab(int tab)
{
    if (isOwnTab())
        return onScope();
    auto& guests = rankingHooks();
    // The arena and the leagues share this table. Removing the old source and reloading clears the
    // other feature's rows, which would otherwise stay if the new tab's hook isn't set.
    auto& table = node<TableView>("rank_list_view");
    table.setDataSource(nullptr);
    table.reloadData(true);
    if (tab == kArenaTab)
        guests.showArena(table, "publish/ui/youli/yl_pj_wb_list_v3.ccbi", { 604, 135 });
    else
        guests.showLeagues(table);
    askForList();
    refresh();
}

void RankingScene::refresh()
{
    scene()->setChildVisible("rank_list", isOwnTab());
    scene()->setChildVisible("rank_list_view", !isOwnTab());
    if (isOwnTab()) {
        showRankInfo();
    } else {
        m_tabs.selected() == kArenaTab ? showArena() : showLeague();
        reloadList("rank_list_view");
    }
    // This screen doesn't know the entries of the arena or the leagues, so it checks whether their
    // table has any cells in use. That's why the table is reloaded first.
    const bool isEmpty =
        isOwnTab() ? choice().entries().empty() : node<TableView>("rank_list_view").getUsedCells().empty();
    scene()->setChildVisible("nobody", isEmpty && isAnswered());
}

void RankingScene::showRankInfo()
{
    const auto list = choice();
    auto& file = *scene();
    file.setLableTTF("label_sort_allserver", list.scope == RankScope::server ? kTextOnServer : kTextAmongFriends);
    file.setChildVisible("label_zhanli", !list.isCampaign());
    file.setChildVisible("label_score", list.isCampaign());
    file.setLableTTF("label_score_zhanli", RankManager::Instance()->getServerValuebyType(list.type()));

    // Without a reply or older entries, the stored rank means nothing yet, so `place` becomes -1
    // and both the rank and "unranked" stay hidden. Once the reply is there, -1 shows "unranked".
    // A rank of 12 shows at once if older entries exist, even while a new reply is pending.
    const bool isKnown = isAnswered() || !list.entries().empty();
    const int place = isKnown ? RankManager::Instance()->getServerRankbyType(list.type()) : -1;
    file.setLableTTF("label_rank", place);
    file.fitChildWidth("label_rank", 72);
    file.setChildVisible("label_rank", place != -1);
    file.setChildVisible("rank_numberbg", place != -1);
    file.setChildVisible("label_norank", place == -1 && isAnswered());
    file.setChildVisible("label_score_zhanli", place != -1 || isAnswered());
    reloadList("rank_list");
}

void RankingScene::showArena()
{
    const int place = rankingHooks().arenaPlace();
    // No rank is 0 here, not -1 as in showRankInfo(). A known rank shows immediately, but "none"
    // waits for the reply.
    scene()->setChildVisible("pingjian_my_none", place == 0 && isAnswered());
    scene()->setChildVisible("pinjian_my_rank", place != 0);
    scene()->setLableTTF("pinjian_my_rank", place);
    scene()->setLableTTF("pingjian_my_power", Character::Instance()->getCombat());
}

void RankingScene::showLeague()
{
    auto* league = XianMengDPManager::Instance();
    const auto name = league->getXianmengName();
    showUntrustedLine(*scene(), "XMNameLabel", name.empty() ? StringManager::GetString(kTextNoLeague) : name, 400);
    // Values below 1 mean unranked. That text also waits for the reply.
    const int place = league->getMyRank();
    scene()->setChildVisible("XMRankLabel", place > 0 || isAnswered());
    scene()->setLableTTF("XMRankLabel",
        place < 1 ? StringManager::GetString(kTextUnranked) : StringManager::Format(kTextLeagueRank, place));
}
