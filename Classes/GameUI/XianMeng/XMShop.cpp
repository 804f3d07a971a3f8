// The league's store. Its two lists are tabs of the popup CommonListView.

#include "engine/ui/tap.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/CommonListView.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/general.pb.h"
#include "Model/item.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/league/XMShopManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/ContentKinds.h"
#include "ModelManager/things/ItemManager.h"
#include "network/commands/Replies.h"
#include "network/commands/Request.h"

using namespace CProto;
using namespace engine;

namespace {

// The values are compared with `kind` in the server's offers and are also positions in the table
// in thingOfOffer(), so the two orders must agree.
enum LeagueOfferKind { kOfferedItem, kOfferedSkill, kDescribedSkill, kOfferedGeneral };

Thing thingOfOffer(const stLeagueStoreItem& offer)
{
    // The two kinds of skill differ only in their description, so both lead to kIconSkill. A kind
    // beyond the table becomes kIconNothing instead of reading past its end.
    constexpr _eIconTypeIndex kKinds[] = { kIconItem, kIconSkill, kIconSkill, kIconGeneral };
    return { offer.kind < std::size(kKinds) ? kKinds[offer.kind] : kIconNothing, int(offer.goods_id) };
}

// Only items and kDescribedSkill have a description here. For kOfferedSkill and generals the text
// is empty.
std::string describeOffer(const stLeagueStoreItem& offer)
{
    const int id = int(offer.goods_id);
    if (auto* item = offer.kind == kOfferedItem ? ItemManager::Instance()->getItemInfo(id) : nullptr)
        return item->shortdesc();
    // Most short descriptions of skills contain "%d" for numbers that are known only if the player owns the skill. Such
    // a description is replaced by the long one.
    if (auto* skill = offer.kind == kDescribedSkill ? SkillManager::Instance()->getSkillInfoById(id) : nullptr)
        return skill->shortdesc().find("%d") == std::string::npos ? skill->shortdesc() : skill->desc();
    return "";
}

void exchangeOffer(int row)
{
    auto& shop = *XMShopManager::Instance();
    // The row is looked up at the time of the tap, because the list may have been replaced or
    // become shorter since the cell was filled. What is sent is the offer's grid id, not the row.
    auto* offer = atIndex(shop.shown(), row);
    if (offer)
        DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_STORE_EXCHANGE(shop.type, offer->gridid);
}

class XMShopCell : public SceneCell {
public:
    bool init() override { return loadScene("publish/xianmeng/liebiao_shangcheng_list.ccbi"); }

    void setData(int row)
    {
        auto* offer = atIndex(XMShopManager::Instance()->shown(), row);
        scene()->setVisible(offer);
        if (!offer)
            return;
        showGoods(*offer);
        auto* league = XianMengDPManager::Instance();
        auto& file = *scene();
        file.setLableTTF("label_num", offer->remaining);
        Cost::showPrice(file, "label_contribution", league->getMyContribution(), offer->price);
        // A store of exactly the required level is enough: with level 3 required, level 2 is
        // locked and level 3 isn't.
        const bool isLocked = offer->required_level > league->getMyBuildingLevel(eLeagueStore);
        file.setLableTTF("label_level", offer->required_level);
        Cost::markShort(file, "label_level", isLocked);
        file.setChildVisible("node_level", offer->required_level >= 0);
        file.setBtnEnable("btn_exchange", offer->remaining > 0 && !isLocked);
        // Captures the row and not the offer, because parseShopInfo() replaces the whole list and
        // a pointer into it would dangle.
        bind("btn_exchange", [row] { exchangeOffer(row); });
    }

private:
    void showGoods(const stLeagueStoreItem& offer)
    {
        auto& file = *scene();
        const auto thing = thingOfOffer(offer);
        const auto content = thing.find();
        file.setChildVisible("node_icon", content.has_value());
        if (content)
            showThingPicture(file, "icon", content->icon);
        bind("btn_icon", [thing] { thing.open(); });
        file.setLableTTF("label_name", content ? content->name : "");
        file.fitChildWidth("label_name", 290);
        showUntrustedLine(file, "label_scribe", describeOffer(offer), 290);
        file.setChildVisible("node_count", int8_t(offer.count) > 1);
        file.setLableTTF("label_count", int(offer.count));

        // Stays null for goods that aren't generals, which hides both nodes. A reused cell needs
        // this, as it may have shown a general before.
        auto* general = thing.kind == kIconGeneral ? GeneralManager::Instance()->getGeneralInfoByID(thing.id) : nullptr;
        file.setChildVisible("node_soul", general);
        file.setChildVisible("node_pinji", general);
        if (general)
            file.setLableBMFont("pingjiLv", general->classlevel());
    }
};

void runStoreClock(bool on)
{
    withView<CommonListView>(kSelectionView, [on](auto& view) { view.setTimer(on); });
}

void askForShopInfo(eLeagueStoreType type)
{
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_STORE_LIST(type);
    // The clock rests until parseShopInfo() has the reply. Otherwise passStoreSecond() could find
    // the countdown still over and send the same request again.
    runStoreClock(false);
}

int openStoreTab(int type)
{
    auto& shop = *XMShopManager::Instance();
    // Set before the request and the count, because exchangeOffer() sends this type along with the
    // grid id.
    shop.type = eLeagueStoreType(type);
    askForShopInfo(shop.type);
    // Counts the goods kept from an earlier reply, so a tab opened before has rows at once.
    // parseShopInfo() corrects the number when the new reply arrives.
    return int(shop.shown().size());
}

void passStoreSecond()
{
    // The reply to this request sets a new countdown, which ends the asking.
    if (XMShopManager::Instance()->renewal.isOver())
        askForShopInfo(eLeagueStoreType::renewed);
}

// Stores the goods. They're shown only if their tab is still open. The popup may show the other tab by now, or a list
// of generals.
void parseShopInfo(const ZQCMD_CSC_LEAGUE_STORE_LISTSC& reply)
{
    auto& shop = *XMShopManager::Instance();
    auto* stock = atIndex(shop.stocks, int(reply.type));
    if (!stock)
        return shop.refresh();
    const bool isRenewed = reply.type == eLeagueStoreType::renewed;
    // The exchange stores the new goods and hands back the old ones, which are needed for the
    // comparison below.
    const auto before = std::exchange(*stock, { reply.items.begin(), reply.items.end() });
    // The server's first offer moves to the last index, the one that `top` names further down:
    // with three offers it's at index 2.
    std::ranges::reverse(*stock);
    // Only the ids of the goods count, in order. A changed price or remaining number isn't a new
    // offer, and neither is the first list after an empty one.
    const bool hasNewOffers = !before.empty()
        && !std::ranges::equal(before, *stock, {}, &stLeagueStoreItem::goods_id, &stLeagueStoreItem::goods_id);
    for (auto& offer : *stock)
        log(isRenewed ? "xm shop 2: %d %d" : "xm shop: %d %d", offer.gridid, offer.price);
    // Set before the check of the open tab, so that the countdown is right even if the player is
    // looking at another list.
    if (isRenewed)
        shop.renewal = Countdown(int(reply.refresh_seconds));

    auto* list = ListManager::Instance();
    const auto type = isRenewed ? kListLeagueShopSecond : kListLeagueShop;
    if (list->getCurrentType() != type)
        return;
    list->setCommonListCount(int(stock->size()));
    // Runs for the renewed goods and stops for the others, which have no countdown.
    runStoreClock(isRenewed);
    const int top = int(stock->size()) - 1;
    withView<CommonListView>(kSelectionView, [=](auto& view) {
        view.reloadData(type, top);
        if (hasNewOffers)
            holdTaps(view); // the player may be about to buy what was in the same place
    });
}

// Updates how many of the goods are left. The reply contains this number even if the exchange has failed.
void parseExchange(const ZQCMD_CSC_LEAGUE_STORE_EXCHANGESC& reply)
{
    auto& shop = *XMShopManager::Instance();
    // The type is taken from the request, since shop.type may already name another tab.
    auto& stock = shop.stocks[size_t(lastRequest<ZQCMD_CSC_LEAGUE_STORE_EXCHANGECS>().type)];
    auto* offer = firstWhere(stock, [&](auto& one) { return one.gridid == reply.gridid; });
    if (!offer)
        return;
    // The stored offer is changed in place, so the order of the rows and their grid ids stay the
    // same.
    offer->remaining = reply.remaining;
    shop.refresh(); // doesn't scroll, because a second tap in the same place must buy the same thing
}

}

void addLeagueStore()
{
    // Both tabs use the same cell. It reads shown(), so the same row number can mean different
    // goods in each.
    for (auto type : { kListLeagueShop, kListLeagueShopSecond })
        CommonListView::addRows<XMShopCell>(type, &XMShopCell::setData);
    featureHooks().openLeagueShop = openStoreTab;
    featureHooks().leagueShopSecond = passStoreSecond;
    onReply(parseShopInfo);
    onReply(parseExchange);
}
