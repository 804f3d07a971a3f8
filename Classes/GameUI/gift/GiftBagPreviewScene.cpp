/*
 * Lays out the contents of one gift bag on a sheet when the screen is initialised. Amounts of gold
 * and silver stand in a row at the top, and the entries in a row below. A part that can't be
 * created is null and isn't added to the sheet.
 */
#include "GameUI/gift/GiftBagPreviewScene.h"

#include "GameUI/common/ThingIcon.h"
#include "ModelManager/things/ThingLookup.h"
#include "ModelManager/things/TreasureManager.h"
#include "ModelManager/trade/GiftManager.h"

using namespace engine;

namespace {

Node* createGiftBagAmount(const char* coin, int amount)
{
    auto* line = ZQCCBNode::create("publish/Common/UI/tip_jiangli_list01.ccbi");
    if (line) {
        line->setSpriteFrame("addicon", format("publish/Common/UI/common_m.plist#%s.png", coin));
        line->setLableTTF("addvalue", format("+%d", amount));
    }
    return line;
}

Node* createGiftBagEntry(const GiftBagData::Entry& entry)
{
    // Kinds of reward beyond kRewardGift get no icon.
    if (entry.type > kRewardGift)
        return nullptr;
    auto* icon = ThingIcon::create(kChestContent, ThingLookup::reward(entry.type, entry.id), entry.num);
    return icon ? icon : ZQCCBNode::create(kChestContent.path); // the empty scene file shows a question mark
}

}

bool GiftBagPreviewScene::init()
{
    if (!loadScene("publish/Common/UI/tip_jiangli.ccbi"))
        return false;
    bind("btn_close", &Screen::close);
    scene()->setChildVisible("scrollview", false); // only for chests; here it would block taps
    auto& bag = TreasureManager::Instance()->getGiftBoxData();
    scene()->setLableBMFont("title", bag.title);
    scene()->fitChildWidth("title", 320);
    showContents(bag, node("contents"));
    return true;
}

// Needs no scrolling, because a bag's contents always fit on the sheet. The sheet has 548 x 210 points.
void GiftBagPreviewScene::showContents(const GiftBagData& bag, Node& sheet)
{
    auto put = [&](Node* part, float x, float y) {
        if (!part)
            return;
        part->setPosition(x, y);
        sheet.addChild(part);
    };
    // x is the place of the next amount, and std::exchange hands out the old value while moving
    // on. Gold stands at 38 and silver at 208, but without gold, silver takes 38.
    float x = 38;
    for (auto [coin, amount] : { std::pair { "coin_gold", bag.gold }, { "coin_silver", bag.silver } })
        if (amount > 0)
            put(createGiftBagAmount(coin, amount), std::exchange(x, x + 170), 183);

    const bool hasAmounts = bag.gold > 0 || bag.silver > 0;
    x = 76;
    // Entries stand at 76, 200, 324 and 448. They move up from 86 to 144 when there is no row of
    // amounts, so that no gap stays above them.
    for (auto& entry : bag.entries)
        if (entry.type > kRewardNothing)
            put(createGiftBagEntry(entry), std::exchange(x, x + 124), hasAmounts ? 86 : 144);
    // x has moved on from 76 only if the loop met an entry that isn't kRewardNothing.
    const bool hasEntries = x > 76;
    scene()->setChildVisible("separator", hasAmounts && hasEntries);
    scene()->setChildVisible("empty", !hasAmounts && !hasEntries);
}
