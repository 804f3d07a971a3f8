// The arena's popups: the top list, the exchange of prestige, and the results of fights. The ranking board uses the
// rows of the top list, too.

#include "GameUI/Youli/arena/PingjiaViews.h"

#include "Base/TextIds.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ScoreExchangeView.h"
#include "GameUI/common/ZQIconNode.h"
#include "GameUI/Rank/RankingHooks.h"
#include "ModelManager/adventures/PinjianManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/things/ThingLookup.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// A row of the top list. It shows a player and the generals in their formation.
class PinjianWuRankItem : public SceneCell {
public:
    // The caller chooses the file, because the popup and the ranking board use different layouts.
    // Each file must have the child names that init() and setItem() use.
    bool init(const std::string& file);
    void setItem(const PinjianWuBangItem& entry);
    void unhighlight();

private:
    Ref<ZQIconNode> addIcon(const std::string& holder);

    // The icons are created once in init(). setItem() only changes their content, so a row can be
    // filled again for another player.
    Ref<ZQIconNode> m_head;
    std::array<Ref<ZQIconNode>, 5> m_generals;
};

bool PinjianWuRankItem::init(const std::string& file)
{
    if (!loadScene(file))
        return false;
    m_head = addIcon("headicon");
    // The holders are named icon01 to icon05, one for each element of m_generals.
    for (int number = 1; auto& icon : m_generals)
        icon = addIcon(format("icon%02d", number++));
    return m_head; // all icons use the same scene file, so if one exists, all do
}

Ref<ZQIconNode> PinjianWuRankItem::addIcon(const std::string& holder)
{
    auto* icon = fillPlaceholder(*scene(), holder, ZQIconNode::createForRow());
    // The row has its own label for the player's name, so the icon's name would be a duplicate.
    if (icon)
        icon->setNameNodeVisible(false);
    return icon;
}

// A row can show one player after another. Everything that depends on the entry is therefore set
// in both directions, shown or hidden, so that nothing remains of the previous player.
void PinjianWuRankItem::setItem(const PinjianWuBangItem& entry)
{
    constexpr int kLastOnPodium = 3;
    constexpr uint32_t kLastGeneral = 9999;
    constexpr float kNameWidth = 220, kRankWidth = 64;
    auto& file = *scene();
    // The two groups have separate backgrounds and rank labels. Rank 3 uses yl_pj_wb_list_top1 and
    // yl_pj_wb_list_num1, rank 4 uses yl_pj_wb_list_top2 and yl_pj_wb_list_num2.
    const bool onPodium = entry.rank <= kLastOnPodium;
    showMedal(file, int(entry.rank));
    file.setChildVisible("yl_pj_wb_list_top1", onPodium);
    file.setChildVisible("yl_pj_wb_list_top2", !onPodium);
    auto* rank = onPodium ? "yl_pj_wb_list_num1" : "yl_pj_wb_list_num2";
    file.setLableTTF(rank, int(entry.rank));
    file.fitChildWidth(rank, kRankWidth);
    file.setLableTTF("yl_pj_wb_list_power", int(entry.combat_power));
    file.setChildVisible("friend_icon", FriendManager::Instance()->getFriendInfoByGuid(entry.guid));

    // Must come before showUntrustedLine() below, which reads the name back from the icon.
    m_head->setPlayerIcon(entry.guid, entry.avatar, std::string(entry.name));
    m_head->setLevel(entry.level, true);
    m_head->setLevelVisible(true);
    showUntrustedLine(file, "yl_pj_wb_list_name", m_head->getName(), kNameWidth);

    for (int place = 0; auto& icon : m_generals) {
        // Null when the formation has no such place. With three generals, the fourth and fifth
        // icons are hidden and keep their old content unseen.
        auto* id = atIndex(entry.formation, place++);
        icon->setVisible(id);
        // The id alone decides the kind of icon: 9999 is still a general, 10000 is an NPC.
        if (id)
            icon->setContent(*id > kLastGeneral ? kIconNpc : kIconGeneral, int(*id));
    }
}

// The table calls this through the unhighlighted callback in showArenaTopList(). It resets all
// icons, because any of them could be the highlighted one.
void PinjianWuRankItem::unhighlight()
{
    m_head->unHighlight();
    for (auto& icon : m_generals)
        icon->unHighlight();
}

// Used by the popup below and, through rankingHooks(), by the ranking board. The count and the
// entries are read from the manager whenever the table asks, so reloading the table is enough to
// show a new list.
void showArenaTopList(TableView& table, const std::string& rowFile, Size rowSize)
{
    auto* arena = PinjianManager::Instance();
    showList<PinjianWuRankItem>(&table,
        { .file = rowFile,
            .cellSize = rowSize,
            .order = TableView::BottomUp,
            .count = [=] { return arena->getTopListCount(); },
            .fill =
                [=](PinjianWuRankItem& row, int index) {
                    // An index that has no entry leaves the row as it is.
                    if (auto* entry = arena->getTopListItemByIndex(index))
                        row.setItem(*entry);
                },
            .unhighlighted = &PinjianWuRankItem::unhighlight });
}

class PingjiaWuRankView : public Screen {
public:
    bool init() override
    {
        if (!loadScene("publish/ui/youli/yl_pj_wb_main.ccbi"))
            return false;
        scene()->setLableBMFont("titlename", kTextDuellists);
        scene()->setChildVisible("grp_show", Character::Instance()->getShare());
        bind({ { "closebtn", &Screen::close }, { "action_btn", &PingjiaWuRankView::onShare } });
        showArenaTopList(node<TableView>("yl_pj_wb_list"), "publish/ui/youli/yl_pj_wb_list_v2.ccbi", { 558, 116 });
        // A newer list can arrive while the popup is open. Refreshing reloads the rows and also
        // the player's own rank and combat power.
        listen({ ZQCMD_CSC_PINJIAN_TOPLIST }, &Screen::refresh);
        return true;
    }
    void refresh() override
    {
        scene()->setLableTTF("yl_pj_wb_rank", arenaRankText(PinjianManager::Instance()->getPlayerRank()));
        scene()->setLableTTF("yl_pj_wb_fight", Character::Instance()->getCombat());
        scene()->setChildVisible("nobody", PinjianManager::Instance()->getTopListCount() == 0);
        reloadList("yl_pj_wb_list");
    }

private:
    // Closes this popup. The screen for sharing opens it again afterwards.
    void onShare()
    {
        // Guests stop here, before close(), so the popup stays open for them.
        if (LoginManager::Instance()->checkGuestMode())
            return;
        // After this call, the method uses only the managers and none of the popup's own nodes.
        close();
        auto* shop = ShopManager::Instance();
        // The rank, the text and the scene type are stored in ShopManager first, because the
        // sharing popup gets no such arguments when it is opened below.
        shop->setShareRank(PinjianManager::Instance()->getPlayerRank());
        shop->setShareContent(
            format("%s: %d", StringManager::GetString(kTextCombatPower), Character::Instance()->getCombat()));
        shop->setShareSceneType(kShareArenaRank);
        CGame::Instance()->ShowPopup(kSharePhotoView, true);
    }
};

// The base class presents the offers and gets the data through the overrides score(),
// offerCount(), offerAt() and exchange(). This class adds the award for the last rank, which is
// claimed with a separate button.
class PingjiaRewardView : public ScoreExchangeView {
public:
    bool init() override
    {
        if (!ScoreExchangeView::init())
            return false;
        scene()->setLableBMFont("btn_round_label1", kTextClaimRewardAbove);
        scene()->setLableBMFont("btn_round_label2", kTextClaimRewardBelow);
        bind("button", [] { arena()->getAward(); });
        // These messages change the prestige or the award, so the whole view is refreshed. The two
        // below concern the offers and go to showExchanged() instead.
        listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_CSC_PINJIAN_AWARD, ZQCMD_CSC_PINJIAN_OPEN }, &Screen::refresh);
        listen({ ZQCMD_CSC_PRESTIGE_EXCHANGE_LIST, ZQCMD_CSC_PRESTIGE_EXCHANGE }, [this] { showExchanged(); });
        listen({ kBackInGame }, [] { arena()->queryExchange(); }); // requests the list of offers again
        return true;
    }
    void refresh() override
    {
        ScoreExchangeView::refresh();
        scene()->setLableTTF("yl_pj_dj_lastrank", arenaRankText(arena()->getLastRank()));
        scene()->setLableTTF("yl_pj_dj_award", arena()->getRankAward());
        // The button disappears once the award has been claimed or if it amounts to nothing.
        scene()->setChildVisible("yl_pj_dj_button", arena()->IsRankAward() && arena()->getRankAward() != 0);
    }

private:
    static PinjianManager* arena() { return PinjianManager::Instance(); }

    int score() const override { return Character::Instance()->getPrestige(); }
    int offerCount() const override { return arena()->getExchangeListCount(); }
    void exchange(int id) override { arena()->exchangeItem(id); }
    // Translates the arena's entry into the form that the base class shows. A row without an entry
    // gives an empty offer.
    Offer offerAt(int row) const override
    {
        auto* entry = arena()->getExchangeItemByIndex(row);
        if (!entry)
            return {};
        // A daily limit above zero takes precedence over the overall limit. With limitTimes2 = 5
        // and usedTimes2 = 2, the text says 3 left today. With limitTimes2 = 0, limitTimes = 10
        // and usedTimes = 4, it says 6 left.
        const bool isDaily = entry->limitTimes2 > 0;
        const int left = isDaily ? entry->limitTimes2 - entry->usedTimes2 : entry->limitTimes - entry->usedTimes;
        // If more trades are counted than the limit allows, such as 6 of 5, the text shows 0 and
        // not -1.
        return { entry->exchangeId, ThingLookup::scoreOffer(int(entry->rewardKind), entry->rewardId),
            int(entry->rewardCount), int(entry->prestigeCost),
            StringManager::Format(isDaily ? kTextTradesLeftToday : kTextTradesLeft, std::max(0, left)) };
    }
};

// Its content comes entirely from the scene file; only the close button has behaviour.
class PingjiaResultsView : public Screen {
public:
    bool init() override
    {
        if (!loadScene("publish/ui/youli/yl_pj_zg_main.ccbi"))
            return false;
        bind("closebtn", &Screen::close);
        return true;
    }
};

}

std::string arenaRankText(int rank)
{
    // Only 0 becomes the word for unranked. Other values are printed as they are, so 12 gives
    // "12".
    return rank == 0 ? StringManager::GetString(kTextUnranked) : std::to_string(rank);
}

void addArenaPopups()
{
    ViewRegistry::add<PingjiaWuRankView>(kArenaRankingView);
    ViewRegistry::add<PingjiaRewardView>(kArenaRewardView);
    ViewRegistry::add<PingjiaResultsView>(kArenaResultView);
    // The ranking board reaches the arena only through these hooks: one draws the list, one
    // requests it, and one gives the player's own place.
    rankingHooks().showArena = showArenaTopList;
    rankingHooks().askArena = [] { PinjianManager::Instance()->queryWuBang(); };
    rankingHooks().arenaPlace = [] { return PinjianManager::Instance()->getPlayerRank(); };
}
