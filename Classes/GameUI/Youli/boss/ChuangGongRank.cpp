// The damage rankings of the world bosses.

#include "Base/TextIds.h"
#include "Extensions/UntrustedText.h"
#include "Framework/Reconnect.h"
#include "Framework/Screen.h"
#include "Framework/TabStrip.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Marks.h"
#include "ModelManager/adventures/ChuangGongManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;
using CProto::RankItem;

namespace {

// Choosing a tab requests that boss's ranking and draws what the manager already has. When a reply
// arrives, the listener set up in init draws the panel again. The rankings stay in the manager;
// the dialog holds a merged and sorted copy of the players for its list.
class ChuangGongRankDialog : public Screen {
public:
    bool init() override;
    void onEnter() override;

private:
    static ChuangGongManager* bosses() { return ChuangGongManager::Instance(); }
    static void setRankInfo(ZQCCBNode& row, const RankItem& player, int index);
    void onChoseTab(int index);
    const CProto::RankList* ranking() const; // ranking for the selected boss; null if it hasn't arrived yet
    void updatePanelData();
    void updateLocalList(const CProto::RankList& ranking);

    TabStrip m_tabs;
    // The rows of the list, in the order shown. updateLocalList rebuilds them from the ranking and
    // the player's own damage.
    std::vector<RankItem> m_players;
    bool m_waiting = false; // whether the selected boss's ranking was requested and hasn't arrived yet
};

bool ChuangGongRankDialog::init()
{
    if (!loadScene("publish/ui/youli/boss_ph_tip.ccbi"))
        return false;
    bind("closebtn", &Screen::close);
    std::vector<TabStrip::Tab> tabs;
    // The tabs follow the manager's bosses until it returns null. A new tab isn't in the vector
    // yet when its name is built, so boss 0 gets tab01Node and boss 1 gets tab02Node.
    while (auto* boss = bosses()->getBossItemByIndex(int(tabs.size())))
        tabs.push_back({ format("tab0%dNode", tabs.size() + 1), boss->name });
    m_tabs.setUp(*this, std::move(tabs), &ChuangGongRankDialog::onChoseTab, kWindowTab);
    showList<SceneCell>("tablelist",
        { .file = "publish/ui/youli/boss_ph_tip_list.ccbi",
            .cellSize = { 604, 135 },
            .count = [this] { return int(m_players.size()); },
            .fill = [this](SceneCell& row, int index) { setRankInfo(*row.scene(), m_players[index], index); } });
    listen({ ZQCMD_CSC_BOSS_LIST }, [this] {
        if (!m_waiting)
            return;
        auto* chosen = ranking();
        // Keeps waiting if the reply is for another boss. The screen below may have requested that boss's ranking.
        m_waiting = !chosen || chosen->boss != bosses()->latestRanking();
        updatePanelData();
    });
    return true;
}

void ChuangGongRankDialog::onEnter()
{
    Screen::onEnter();
    requestOnOpen(*this, [this] { onChoseTab(m_tabs.selected()); });
}

void ChuangGongRankDialog::onChoseTab(int index)
{
    bosses()->requestBOSS_LIST_SC(index, true);
    // Has to be set before updatePanelData, which shows "empty" only if no reply is awaited.
    // Otherwise the message would appear while the ranking is still on its way.
    m_waiting = true;
    updatePanelData();
}

// Looks for the ranking by the boss's index in the list, then by the boss's id, because the server's reply may contain
// either.
const CProto::RankList* ChuangGongRankDialog::ranking() const
{
    auto* boss = bosses()->getBossItemByIndex(m_tabs.selected());
    auto* byPlace = bosses()->getRankList(m_tabs.selected());
    return byPlace || !boss ? byPlace : bosses()->getRankList(int(boss->id));
}

void ChuangGongRankDialog::updatePanelData()
{
    auto* boss = bosses()->getBossItemByIndex(m_tabs.selected());
    auto* ranking = this->ranking();
    // Without a ranking, an empty one clears the list, so that the players of the previous tab
    // don't remain.
    updateLocalList(ranking ? *ranking : CProto::RankList {});
    reloadListFromStart("tablelist");
    scene()->setChildVisible("empty", m_players.empty() && !m_waiting);
    scene()->setChildVisible("kill_caption", boss && !boss->killer.empty());
    scene()->setLableTTF(
        "num_gamer", format("%d%s", ranking ? ranking->participants : 0, StringManager::GetString(kTextPlayers)));
    if (boss) {
        showUntrustedLine(*scene(), "kill_name", boss->killer, 220);
        showUntrustedLine(*scene(), "limit_time", boss->time_text, 560);
    }
}

// Copies the ranking and merges the player's own damage into it. An entry with the player's guid
// is updated; if there's none, one is appended and the sort moves it to its place. With 900 and
// 700 in the list and an own damage of 800, the player ends up second.
void ChuangGongRankDialog::updateLocalList(const CProto::RankList& ranking)
{
    m_players.assign(ranking.players.begin(), ranking.players.end());
    if (ranking.own_rank > 0 && ranking.own_damage > 0) {
        const uint64_t guid = UserManager::Instance()->getGuid();
        if (auto* own = firstWith(m_players, &RankItem::guid, guid))
            own->damage = ranking.own_damage;
        else
            m_players.push_back({ guid, Character::Instance()->getName().c_str(), ranking.own_damage });
    }
    // Players with equal damage keep the server's order, and an appended own entry comes after its
    // equals.
    std::ranges::stable_sort(m_players, std::greater(), &RankItem::damage);
}

void ChuangGongRankDialog::setRankInfo(ZQCCBNode& row, const RankItem& player, int index)
{
    // The number shown is the place in the sorted list. Index 2 shows 3 in num1Label, and index 3
    // shows 4 in num2Label. Both nodes are set each time, so nothing depends on what the row
    // showed before.
    const bool honoured = index < 3;
    showUntrustedLine(row, "yl_pj_wb_list_name", player.name, 420);
    row.setLableTTF("valueLabel", player.damage);
    showMedal(row, index + 1);
    row.setChildVisible("top1Node", honoured);
    row.setChildVisible("top2Node", !honoured);
    row.setLableBMFont(honoured ? "num1Label" : "num2Label", index + 1);
}

}

void addBossRanking()
{
    ViewRegistry::add<ChuangGongRankDialog>(kBossChallengeRankingView);
}
