#include "GameUI/shop/MysticScene.h"

#include "Base/TextIds.h"
#include "engine/text/bitmap_label.h"
#include "engine/ui/tap.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/general.pb.h"
#include "Model/mysticdynamic.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/things/ThingLookup.h"
#include "network/protocol/ServerCommand.h"
#include "network/protocol/StoreMessages.h"

using namespace engine;

namespace {

constexpr Thing kRestockToken { kIconItem, 4443001 };
constexpr int kRestockGold = 10; // price of new stock if the player has no token

const auto& mysticStock()
{
    return ShopManager::Instance()->getMysticList().item_data();
}

const char* coinOfMoneyType(int type) // returns the picture of the coin, or null for an unknown type
{
    switch (type) {
    case 1: return "publish/Common/UI/common_m.plist#coin_silver.png";
    case 2: return "publish/Common/UI/common_m.plist#coin_gold.png";
    case 4: return "publish/Common/UI/store.plist#icon_yushi.png";
    default: return nullptr;
    }
}

// If the tables don't contain the goods, the slot keeps its question mark. The player can still buy them.
void showMysticGoods(ZQCCBNode& slot, Thing goods)
{
    auto content = goods.find();
    if (!content)
        return;
    showThingPicture(slot, "icon", content->icon);
    slot.with<BitmapLabel>("name", [&](BitmapLabel& name) { name.setFontFile(goods.nameFont()); });
    showThingName(slot, "name", content->name);
    slot.setChildVisible("yuan", goods.mark() == Thing::kSoul);
    slot.setChildVisible("sui", goods.mark() == Thing::kFragment);
    auto* general = goods.kind == kIconGeneral ? GeneralManager::Instance()->getGeneralInfoByID(goods.id) : nullptr;
    if (general && general->class_() == 5)
        fillPlaceholder(slot, "iconfire", ZQCCBNode::create("publish/Common/Particles/tx_iconfire.ccbi"));
}

}

MysticScene::~MysticScene()
{
    NoticeManager::Instance()->clearArtificeNotice();
}

bool MysticScene::init()
{
    if (!loadScene("publish/Common/UI/yiyushangren.ccbi"))
        return false;
    placeButton("btn1", kWideButton, kTextMelting,
        [] { CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kMeltingView); });
    m_restockButton = &placeButton("btn2", kWideButton, kTextRefresh, &MysticScene::onRestock);
    m_offers.setUp(*this,
        { .pager = "pageview",
            .ifEmpty = "empty",
            .count = [] { return mysticStock().size(); },
            .icon = [this](int index) { return createOffer(index); } });
    // Updates the player's gold, silver, crystal and tokens. After a purchase, the server sends the new amounts
    // separately from its reply.
    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERBAG_SYN }, &MysticScene::showRiches);
    return true;
}

void MysticScene::onEnter()
{
    Screen::onEnter();
    ShopManager::Instance()->setMysticDelegate(this);
    NoticeManager::Instance()->chechClearFunctionFirstIn(kMysticShopFeature);
    // The guide only notices views, but the hub shows this screen as a panel. So the panel reports itself as a view.
    GuideManager::Instance()->onViewChange(0, kMysticShopView);
}

void MysticScene::onExit()
{
    ShopManager::Instance()->setMysticDelegate(nullptr);
    Screen::onExit();
}

void MysticScene::refresh()
{
    showRiches();
    scene()->setLabelTimerCnt("time_02", ShopManager::Instance()->getMysticRefreshSeconds());
    m_offers.reload();
    std::vector<std::pair<unsigned, unsigned>> stock;
    for (auto& offer : mysticStock())
        stock.emplace_back(offer.box_id(), offer.id());
    // The server also sends the stock after each purchase. Then the other buttons still buy the same things.
    if (std::exchange(m_stock, stock) != stock)
        debounceTaps(*this);
}

void MysticScene::showRiches()
{
    auto* player = Character::Instance();
    scene()->setLableTTF("gold", player->getGoldString());
    scene()->setLableTTF("silver", player->getSilverString());
    scene()->setLableTTF("green_num", player->getCrystalString());

    const auto tokens = kRestockToken.owned();
    scene()->setChildVisible("costitem", tokens > 0);
    scene()->setChildVisible("costgold", tokens <= 0);
    scene()->setLableTTF("costcount", tokens > 0 ? format("%d/%d", tokens, 1) : Cost::priceText(kRestockGold));
    m_restockButton->setBtnEnable(kWideButton.button, !isPushPending(ZQCMD_SC_USERBAG_SYN));
}

Node* MysticScene::createOffer(int index)
{
    auto& offer = mysticStock()[mysticStock().size() - 1 - index];
    auto* slot = ZQCCBNode::create("publish/Common/UI/yiyushangren_list.ccbi");
    if (!slot)
        return nullptr;
    const auto goods = ThingLookup::mysticOffer(int(offer.type()), int(offer.subid()));
    showMysticGoods(*slot, goods);
    showThingCount(*slot, "num", offer.count());

    auto* coin = coinOfMoneyType(int(offer.moneytype()));
    slot->setChildVisible("costicon", coin != nullptr);
    if (coin)
        slot->setSpriteFrame("costicon", coin);
    Cost::showPrice(*slot, "needsilver", offer.money());
    slot->fitChildWidth("needsilver", 88);
    slot->setLableBMFont("content_str", kTextBuy);
    slot->setBtnEnable("action_btn", offer.canbuy() == 1);

    const CProto::stMysticStoreItem seen { uint32_t(offer.box_id()), uint32_t(offer.id()), uint32_t(offer.gridid()) };
    slot->bind(this,
        { { "action_btn",
              [this, seen] {
                  m_restockRequested = false; // if it was still true, the server has refused new stock
                  ShopManager::Instance()->requestMysticBuy({ &seen, 1 });
              } },
            { "iconbtn", [goods] { goods.open(); } } });
    return slot;
}

void MysticScene::onRestock()
{
    m_restockRequested = true;
    ShopManager::Instance()->requestMysticRefresh();
    // New stock costs a token or gold. If it costs a token, waits for the new number of tokens, which decides the next
    // price.
    if (kRestockToken.owned() > 0)
        expectPush(ZQCMD_SC_USERBAG_SYN);
}

void MysticScene::onMysticRefresh()
{
    refresh();
    if (std::exchange(m_restockRequested, false))
        m_offers.turnTo(0);
}

void MysticScene::onMysticBuyResult(int result)
{
    if (result == 0)
        showRiches();
}
