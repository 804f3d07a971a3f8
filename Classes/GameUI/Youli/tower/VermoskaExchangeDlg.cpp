// The tower's exchange. The player exchanges tickets for prizes, and claims the reward for yesterday's rank.

#include "Base/TextIds.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ResultDropItem.h"
#include "Model/vmk.pb.h"
#include "ModelManager/adventures/AdventureRequests.h"
#include "ModelManager/adventures/VermoskaManager.h"
#include "ModelManager/adventures/VmkManager.h"
#include "ModelManager/things/ThingLookup.h"
#include "network/protocol/ServerCommand.h"

namespace {

// Keeps no state of its own except the sorted offers. refresh() reads the tickets, offers and rank
// reward from the managers again, and the list reads m_offers by index, so a change to m_offers
// must be followed by a reload of the list.
class VermoskaExchangeDlg : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    static VermoskaManager* tower() { return VermoskaManager::Instance(); }
    static void setExchangeInfo(SceneCell& row, const vmk::exchangeinfo& offer);
    static void exchange(int slot);
    void showRankReward();

    std::vector<const vmk::exchangeinfo*> m_offers; // offers that the player can get come first
};

bool VermoskaExchangeDlg::init()
{
    if (!loadScene("publish/ui/youli/yl_vmk_dj_main.ccbi"))
        return false;
    scene()->setLableBMFont("titlename", kTextExchange);
    bind({ { "closebtn", &Screen::close }, { "btn_gain", [] { tower()->onExgReward(); } } });
    // The callbacks look at m_offers when the list asks, not now. It is still empty here, and
    // refresh() fills it before reloading the list.
    showList<SceneCell>("table",
        { .file = "publish/ui/youli/yl_vmk_dj_list.ccbi",
            .cellSize = { 560, 120 },
            .count = [this] { return int(m_offers.size()); },
            .fill = [this](SceneCell& row, int index) { setExchangeInfo(row, *m_offers[index]); } });
    // Each refresh sorts the offers and reloads the whole list, so messages that come close
    // together should share one.
    listenDebounced({ ZQCMD_SC_USERBAG_SYN, ZQCMD_VMK_EXCHANGE, ZQCMD_VMK_EXCHANGE_QUERY, ZQCMD_VMK_RANK_REWARD },
        &Screen::refresh);
    tellGuideOnEnter();
    return true;
}

void VermoskaExchangeDlg::refresh()
{
    scene()->setLableBMFont("yl_vmk_tick_num", tower()->getExgTickNum(true));
    m_offers = VmkManager::Instance()->getExgInfos();
    // The partition is stable, so both groups keep the manager's order. If only B and D of the
    // offers A, B, C, D can be had, the list becomes B, D, A, C.
    std::ranges::stable_partition(m_offers, [](auto* offer) { return tower()->checkExgValide(offer); });
    reloadList("table");
    showRankReward();
}

void VermoskaExchangeDlg::showRankReward()
{
    // A negative rank means unranked, and the reward then counts as 0. For a ranked player, a
    // negative reward means that it was already claimed. So rank 5 with reward 200 shows both
    // numbers and the button, while rank 5 with reward -1 shows the text for claimed and no
    // button.
    const int rank = tower()->getYesterdayRank(), reward = rank < 0 ? 0 : tower()->getRankRewardNum();
    scene()->setLableTTF("yl_vmk_lastrank", rank < 0 ? DisplayText(kTextUnranked) : rank);
    scene()->setLableTTF("yl_vmk_dj_award", reward < 0 ? DisplayText(kTextClaimed) : reward);
    scene()->setChildVisible("grp_btn_gain", reward > 0);
}

void VermoskaExchangeDlg::setExchangeInfo(SceneCell& row, const vmk::exchangeinfo& offer)
{
    auto& file = *row.scene();
    if (auto* prize = fillPlaceholder(file, "pos_item", ResultDropItem::create(ResultDropItem::kTowerExchange))) {
        prize->setItemBaseInfo(offer.award_id(), offer.award_type(), ResultDropItem::kAsTowerExchange);
        prize->setNum(offer.award_num());
        prize->setName(""); // the row shows the name beside the picture
        prize->setBtnSwapEvent(false);
    }
    // If the lookup finds nothing, the name stays empty and the rest of the row is still filled.
    file.setLableTTF(
        "name", ThingLookup::exchange(offer.award_type(), offer.award_id()).find().value_or(Content {}).name);
    file.fitChildWidth("name", 270);
    Cost::showPrice(file, "cost", tower()->getExgTickNum(false), offer.consume_num());
    // A limit on the total goes before a daily one: an offer with 10 in total and 2 a day gets the
    // text for the total. With both at 0, the text says that there is no limit.
    const auto limit = offer.total_xch_num() > 0 ? kTextTicketTradesLeft
        : offer.daily_xch_num() > 0              ? kTextTicketTradesLeftToday
                                                 : kTextNoLimit;
    file.setLableTTF("dh_cnt", StringManager::Format(limit, tower()->getExgLeftNum(offer.id())));
    file.setChildVisible("out_of_reach", !tower()->checkExgValide(&offer));
    // Captures the offer's id instead of the row's index, because refresh() can move the offer to
    // another row.
    row.bind("btn_gain", [slot = offer.id()] { exchange(slot); });
}

void VermoskaExchangeDlg::exchange(int slot)
{
    // Having no tickets at all is answered here with a tip. With one or more, the request goes out
    // without comparing the price, and a negative id is ignored silently.
    if (tower()->getExgTickNum(false) <= 0)
        tip(kTextNoTowerTickets);
    else if (slot >= 0)
        DataPacketFactory::SendVmkExchange(slot);
}

}

void addTowerExchange()
{
    ViewRegistry::add<VermoskaExchangeDlg>(kTowerExchangeView);
}
