/*
 * Shows the gifts of one tab and decides what a tap on a gift does. Choosing a tab stores its
 * present type in the manager and reloads m_rows. giveIfFitting() later reads that type back and
 * either sends the gift, shows a tip or lets the meeting warn the player. Sending hands the gift
 * to the open meeting and blocks taps for a second, while leaving blocks them for good.
 */
#include "GameUI/emotion/GiftScene.h"

#include "Base/TextIds.h"
#include "engine/action/actions.h"
#include "engine/base/log.h"
#include "engine/ui/button.h"
#include "GameUI/common/Cost.h"
#include "GameUI/emotion/Courting.h"
#include "GameUI/emotion/EmotionEntryScene.h"
#include "Model/generalAdmire.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/Pictures.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;
using namespace Courting;

namespace {

class GiftCell : public SceneCell {
public:
    bool init() override
    {
        if (!loadScene("publish/story/scene/gift_item.ccbi"))
            return false;
        bind("info", [this] { manager().showGiftOriginDataView(getTag()); });
        return true;
    }

    void setGiftInfo(const GiftCellInfo& gift)
    {
        setTag(gift.giftID);
        scene()->setLableBMFont("name", gift.getName());
        scene()->setSprite("icon", Pictures::giftIcon(gift.getIcon()));
        scene()->setLableTTF("goodwill", gift.getAdmire());
        scene()->setLableTTF("cnt", gift.count);

        auto [price, coin] = gift.getPrice();
        // The price appears only if the player has none and the gift has a price. A count of 0 at
        // price 50 shows the cost, while a count of 2, or a price of 0, shows the "give" group.
        const bool forSale = gift.count < 1 && price > 0;
        scene()->setChildVisible("grp_cost", forSale);
        scene()->setChildVisible("grp_give", !forSale);
        scene()->setSpriteFrame("moneyicon", coin == GiftCellInfo::kGold ? "zjm_icon_jing.png" : "zjm_icon_ying.png");
        Cost::showPrice(*scene(), "price", price);
    }
};

}

bool GiftScene::init()
{
    if (!loadScene("publish/story/scene/gift_table.ccbi"))
        return false;
    getChildByTag(kMaskLayerTag)->setOpacity(0); // the mask would darken the general's face
    bind("closeBtn", &GiftScene::onBack, kTouchDown);
    auto tab = [](const char* button) { return TabStrip::Tab { .holder = button, .button = button }; };
    m_tabs.setUp(*this, { tab("tag1"), tab("tag2"), tab("tag3") }, &GiftScene::onTagSeleceted);
    showList<GiftCell>("giftlist",
        { .cellSize = { 266, 116 },
            .count = [this] { return int(m_rows.size()); },
            .fill =
                [this](GiftCell& cell, int i) {
                    cell.setGiftInfo(m_rows[size_t(i)]);
                    // The id is captured by value from the tag, so this must follow setGiftInfo(),
                    // which sets the tag. Binding at each fill keeps the button in step with the
                    // row's gift.
                    cell.scene()->bind(this, { { "btn", [this, gift = cell.getTag()] { onClickGiftBtn(gift); } } });
                },
            .ifEmpty = &node("empty") });
    listen({ ZQCMD_CSC_USERINFO_SYN }, &GiftScene::updateMoney);
    tellGuideOnEnter({ "giftlist" });
    return true;
}

// Selecting the current tab again reloads its rows and returns the list to its start.
void GiftScene::refresh()
{
    refreshTipMsg();
    updateMoney();
    onTagSeleceted(m_tabs.selected());
}

void GiftScene::refreshTipMsg()
{
    // Shows what is left and not what was used: with a limit of 10 and 3 bought, the text starts
    // with "7/10".
    const int limit = manager().getGiftBuyLimitTot();
    scene()->setLableTTF(
        "buy", format("%d/%d%s", limit - manager().getGiftBuyNum(), limit, StringManager::GetString(kTextADay)));
}

void GiftScene::updateMoney()
{
    scene()->setLableTTF("money", Character::Instance()->getGoldString());
    scene()->setLableTTF("silver", Character::Instance()->getSilverString());
}

void GiftScene::onTagSeleceted(int tab)
{
    // The tab's index is added to the first type, so the tabs must stand in the order of the
    // enum's values. Tab 0 is kOrdinaryPresent, the only type with the purchase count and the
    // money on display.
    const auto type = USER_EMOTION_PRESENT_TYPE(kOrdinaryPresent + tab);
    for (auto* group : { "grp_buy", "grp_money" })
        scene()->setChildVisible(group, type == kOrdinaryPresent);
    manager().setGiftType(type);
    reloadGiftData(false);
}

// An update can keep the player's scroll position, whereas a change of tab starts from the
// beginning.
void GiftScene::reloadGiftData(bool keepOffset)
{
    m_rows = manager().getCurGenGiftsInfo();
    if (keepOffset)
        reloadList("giftlist");
    else
        reloadListFromStart("giftlist");
}

void GiftScene::onClickGiftBtn(int gift)
{
    if (m_frozen || m_leaving || !courted())
        return;
    giveIfFitting(gift, courted()->getBreakAdmireLvGiftID());
    tellGuide();
}

// Some affection levels have to be unlocked with a special gift. One point below such a level, only that gift can be
// given. At any other time, it can't be given.
void GiftScene::giveIfFitting(int gift, int breakGift)
{
    const bool ordinary = manager().getGiftType() == kOrdinaryPresent;
    // kTopLevel and kNoBreakGift are special values in place of a gift's id, so both are handled
    // before breakGift is compared with a gift.
    if (breakGift == EmotionAdmireInfo::kTopLevel)
        return tip(kTextCloseAsCanBe);
    if (breakGift == EmotionAdmireInfo::kNoBreakGift)
        return ordinary ? sendGift(gift) : tip(kTextSaveThisGift);
    // From here on a special gift is required. If it is 7, then 7 from a special tab is sent, 8
    // from there gets a tip that names the right gift, and an ordinary gift makes the meeting show
    // its warning.
    if (!ordinary && gift == breakGift)
        return sendGift(gift);
    if (!ordinary)
        return tip(StringManager::Format(kTextOnlyThisGift, courted()->getBreakAdmireLvGiftName()));
    if (auto* meeting = EmotionEntryScene::current())
        meeting->warnAdmireLvOver(breakGift);
}

void GiftScene::sendGift(int gift)
{
    log("giftid = %d", gift);
    // Set before the gift is handed over, so a quick second tap can't send another one. The timer
    // lifts it after one second.
    m_frozen = true;
    scheduleOnce(&GiftScene::onFreezenOver, 1);
    if (auto* meeting = EmotionEntryScene::current())
        meeting->giveOrOffer(gift);
}

void GiftScene::onBack()
{
    // Only the first call starts the slide. m_leaving stays true, which also makes
    // onClickGiftBtn() ignore taps during the slide.
    if (std::exchange(m_leaving, true))
        return;
    if (isFirstVisitGuided())
        GuideManager::Instance()->setGuideVisible(false);
    scene()->getAnimationManager()->stop(); // the panel may still be moving in
    auto& panel = node("panel");
    auto* slide = MoveTo::create(0.4f, { 450, panel.getPositionY() });
    // backToEmotion() comes last in the sequence, so the board has finished its 0.4 seconds of
    // sliding before the popup goes back.
    panel.runAction(Sequence::create(slide, Call::create(UiAction<>([this] { backToEmotion(); }).on(this))));
}

bool GiftOriInfoPanel::init()
{
    if (!loadScene("publish/Common/UI/xiangqing_gift.ccbi"))
        return false;
    bind("closebtn", &Screen::close, kTouchDown);
    placeButton("confirm", kWideButton, kTextOk, &Screen::close, ButtonLook::Gold);
    // The id was stored in the manager beforehand. If no gift matches it, the panel still opens,
    // just without details.
    if (auto* gift = manager().getGiftInfoByID(manager().getOriGiftID())) {
        scene()->setSprite("itemimg", Pictures::giftIcon(gift->icon()));
        scene()->setLableBMFont("itemname", gift->name());
        scene()->setLableTalk("itemdes", true, gift->des(), true, 0xFFFFFF);
        node<ZQTalkLabelTTF>("itemdes").setTouchEnable(false);
    }
    return true;
}

void GiftOriInfoPanel::onExit()
{
    // Resets the stored id, so it doesn't outlast the panel.
    manager().setOriGiftID(0);
    Screen::onExit();
}
