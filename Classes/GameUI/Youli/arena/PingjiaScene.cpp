// The arena's panel in the hub. It shows four rivals and the player's own rank.

#include "Base/TextIds.h"
#include "Battle/BattleExits.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/Youli/arena/PingjiaViews.h"
#include "Model/general.pb.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/PinjianManager.h"
#include "ModelManager/adventures/YouliManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/commands/Replies.h"
#include "network/protocol/MailMessages.h"
#include "network/protocol/SharedRecords.h"

using namespace engine;

namespace {

// Works in two stages. init() loads the scene with its buttons hidden, and nothing about the
// rivals is drawn yet. When ZQCMD_CSC_PINJIAN_OPEN arrives, showRival() fills the cards and
// reveals the buttons.
class PingjiaScene : public HubPanel {
public:
    bool init() override;
    void onEnter() override;
    // Only sends the request. The cards change when ZQCMD_CSC_PINJIAN_OPEN arrives.
    void SelectCallBackFunc() override { arena()->queryRivalList(); }
    void refresh() override; // updates the player's own rank, prestige and other numbers

private:
    static PinjianManager* arena() { return PinjianManager::Instance(); }
    static void openPopup(ViewId view);
    static void openBattleReports();

    void showRival();
    void showCard(int slot);
    void showAwardMark();

    // Part of the exchange button's own scene. The reference doesn't keep it alive, so it must be
    // checked before each use.
    WeakRef<Node> m_awardMark;
};

bool PingjiaScene::init()
{
    if (!loadScene("publish/ui/youli/yl_pj_view.ccbi"))
        return false;
    m_awardMark =
        placeButton("yl_pj_view_button_1", kShortButton, kTextExchange, [] { arena()->queryExchange(); }).member("tip");
    placeButton("yl_pj_view_button_3", kShortButton, kTextDuellists, [] { arena()->queryWuBang(); });
    placeButton("yl_pj_view_button_2", kShortButton, kTextRefresh, [] { arena()->queryRivalList(); });
    // The buttons stay hidden until showRival() has drawn the rivals.
    for (int button = 1; button <= 3; ++button)
        scene()->setChildVisible(format("yl_pj_view_button_%d", button), false);
    bind("btn_reports", openBattleReports);

    // These two messages change only numbers, so the cards of the rivals aren't built again.
    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_ACTIVITYS_SYN }, &Screen::refresh);
    listen({ ZQCMD_CSC_PINJIAN_OPEN }, &PingjiaScene::showRival);
    listen({ ZQCMD_CSC_PINJIAN_AWARD }, &PingjiaScene::showAwardMark);
    // The buttons for these two popups only send a query. The popup opens when the reply arrives,
    // so its list is already there to be shown.
    listen({ ZQCMD_CSC_PINJIAN_TOPLIST }, [] { openPopup(kArenaRankingView); });
    listen({ ZQCMD_CSC_PRESTIGE_EXCHANGE_LIST }, [] { openPopup(kArenaRewardView); });
    return true;
}

void PingjiaScene::onEnter()
{
    HubPanel::onEnter();
    arena()->setScene(this);
}

void PingjiaScene::refresh()
{
    constexpr int kArenaToken = 4440002;
    auto* player = Character::Instance();
    auto& file = *scene();
    file.setLableTTF("yl_pj_view_rank", arenaRankText(arena()->getPlayerRank()));
    file.setLableTTF("yl_pj_view_prestige", player->getPrestige());
    file.setLableTTF("yl_pj_view_fight", player->getCombat());
    file.setLableTTF("yl_vmk_mg_view_lvnum",
        StringManager::Format(kTextOutOf, arena()->getPlayCount(), arena()->getPlayTotalCount()));
    file.setLableTTF(
        "yl_vmk_mg_view_biwuling", format("x%d", InventoryManager::Instance()->getItemTotalOverlap(kArenaToken)));
    file.setLableTTF("shen", format("%d/%d", player->getSpirit(), player->getSpiritMax()));
    file.fitChildWidth("yl_pj_view_rank", 94); // "unranked" is wider than a number, and needs a gap behind it
    // Both labels share one column width, so a long number is drawn smaller instead of running
    // into its neighbours.
    for (auto* label : { "yl_pj_view_prestige", "yl_pj_view_fight" })
        file.fitChildWidth(label, 104);
}

// Runs for every ZQCMD_CSC_PINJIAN_OPEN, so it must also work when the cards and buttons are
// already on the screen.
void PingjiaScene::showRival()
{
    for (int slot = 0; slot < PinjianManager::kRivals; ++slot)
        showCard(slot);
    refresh();
    for (int button = 1; button <= 3; ++button)
        scene()->setChildVisible(format("yl_pj_view_button_%d", button), true);
    // The award may have been known before this message, so the mark doesn't wait for
    // ZQCMD_CSC_PINJIAN_AWARD.
    showAwardMark();
    // The guide is told last, when the cards and buttons that it may point at are in place.
    if (auto* guide = GuideManager::Instance(); guide->showId() == kArenaGuide)
        guide->onViewChange(0, kAdventureView);
}

void PingjiaScene::showCard(int slot)
{
    // A name that is wider than the column is drawn smaller. A name that is wider than kLongestName is cut first.
    constexpr float kColumnWidth = 140, kLongestName = 172;
    // Null if the slot has no rival. Then no card is created, and the return below keeps the rest
    // from reading the missing rival.
    auto* rival = arena()->getRival(slot);
    // Slots 0 and 2 use the left-hand file, slots 1 and 3 the right-hand one. Both files need the
    // same child names, because the code below fills either.
    auto* file = slot % 2 ? "publish/ui/youli/yl_pj_rankitem_r.ccbi" : "publish/ui/youli/yl_pj_rankitem_l.ccbi";
    // The holders are numbered from 1 and in reverse: with four rivals, slot 0 goes to
    // yl_pj_view_rank_item_4 and slot 3 to yl_pj_view_rank_item_1.
    auto* card = fillPlaceholder(*scene(), format("yl_pj_view_rank_item_%d", PinjianManager::kRivals - slot),
        rival ? ZQCCBNode::create(file) : nullptr);
    if (!card)
        return;
    showUntrustedLine(*card, "yl_pl_rankitem_name", std::string(rival->name), kLongestName);
    card->fitChildWidth("yl_pl_rankitem_name", kColumnWidth);
    card->setLableTTF("yl_pl_rankitem_level", StringManager::Format(kTextRivalLevel, int(rival->level)));
    card->setLableTTF("yl_pl_rankitem_fight", StringManager::Format(kTextRivalPower, int(rival->combat_power)));
    card->fitChildWidth("yl_pl_rankitem_fight", kColumnWidth);
    card->setLableTTF("yl_pl_rankitem_rank", StringManager::Format(kTextRivalRank, int(rival->rank)));
    // A negative avatar isn't looked up. Without a matching general, the card keeps the picture
    // from its scene file.
    if (auto* general = rival->avatar >= 0 ? GeneralManager::Instance()->getGeneralInfoByID(rival->avatar) : nullptr)
        card->setSprite("yl_pl_rankitem_juese", Pictures::card(general->model_res()));
    // The button remembers the slot, not the rival's address, so it holds no pointer into a list
    // that a later reply may replace.
    card->bind(this, { { "button", [slot] { arena()->pvpBattle(slot); } } });
}

void PingjiaScene::showAwardMark()
{
    // The mark needs both a pending award and an amount above zero. An award of 0 shows no mark.
    if (m_awardMark)
        m_awardMark->setVisible(arena()->IsRankAward() && arena()->getRankAward() > 0);
}

// Does nothing if the view is already open. The top list, for example, can be requested again
// while its popup is showing; that popup listens to the same message and refreshes itself, so a
// second one must not be stacked on it.
void PingjiaScene::openPopup(ViewId view)
{
    if (auto* game = CGame::Instance(); !game->GetViewByID(view))
        game->ShowPopup(view);
}

void PingjiaScene::openBattleReports()
{
    // The mail type is set before the view changes, so it is already in place when the mail view
    // is created.
    MailManager::Instance()->setMailType(CProto::eMailBattleRec);
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kMailView);
}

}

void addArena()
{
    // The hub creates the panel through this function and shows the number of remaining fights as
    // the badge.
    adventureMode(kArenaAdventure) = { .panel = [] { return make<PingjiaScene>(); },
        .badge = [] { return HubBadge { PinjianManager::Instance()->getRemainPlayCount() }; },
        .marksButtonBar = true };
    // Stores the day's counts in the manager. The hook's second argument isn't needed here.
    featureHooks().activityCounts[kArenaAdventure] = [](const CProto::stActivityData& day, int) {
        PinjianManager::Instance()->setPlayCounts(day.usedCount, day.totalCount);
    };
    // The manager is told that the battle is over, whatever the bool says.
    battleExit(CProto::eBattleType::arena).tell = [](bool) { PinjianManager::Instance()->battleComplete(); };
    onReply(&PinjianManager::parseZQCMD_CSC_PINJIAN_OPEN);
    onReply(&PinjianManager::parseZQCMD_CSC_PINJIAN_TOPLIST);
    onReply(&PinjianManager::parseZQCMD_CSC_PINJIAN_AWARD);
    onReply(&PinjianManager::parseZQCMD_CSC_PRESTIGE_EXCHANGE_LIST);
    onReply(&PinjianManager::parseZQCMD_CSC_PRESTIGE_EXCHANGE);
    addArenaPopups();
}
