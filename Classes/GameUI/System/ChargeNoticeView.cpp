/*
 * Fills a popup that has two layouts. The activity type decides in init() which one is loaded, and
 * m_isOpenTest keeps that choice for refresh() and onCharge(). The texts and rewards come from the
 * GiftManager and are written once, in init(). After that, refresh() changes only the amount
 * bought or the state of the button and the gold mark, each time the server syncs the rewards.
 */
#include "GameUI/System/ChargeNoticeView.h"

#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/reward.pb.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/things/ThingLookup.h"
#include "ModelManager/trade/GiftManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/protocol/RewardMessages.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;
using CProto::USER_REWARD_TYPE;

bool ChargeNoticeView::init()
{
    auto* gifts = GiftManager::Instance();
    const auto type = gifts->getCurChargeActivityType();
    m_isOpenTest = type == USER_REWARD_TYPE::secondCharge;
    // Without an activity the scene isn't even loaded, and the false result keeps the popup from
    // opening.
    if (type == USER_REWARD_TYPE::none
        || !loadScene(m_isOpenTest ? "publish/Common/UI/gongce.ccbi" : "publish/Common/UI/congzhi_ac.ccbi"))
        return false;
    bind({ { "closebtn", &Screen::close }, { "chargebtn", &ChargeNoticeView::onCharge } });
    // The texts may be missing. The popup then opens with what its layout contains, and
    // m_hasGoldBonus stays false.
    if (auto* texts = gifts->getRewardActivityDecsById(int(type)))
        m_isOpenTest ? showOpenTest(*texts) : showActivity(*texts);
    listen({ ZQCMD_REWARD_SYNC }, &Screen::refresh);
    return true;
}

void ChargeNoticeView::refresh()
{
    auto* gifts = GiftManager::Instance();
    if (!m_isOpenTest)
        return scene()->setLableTTF(
            "leiji_yuanbao", format("%u %s", gifts->getChargeTotal(), StringManager::GetString(kTextGold)));
    const int state = gifts->getOpenTestState();
    const bool isToBeEarned = state == GiftManager::kOpenTestNotEarned;
    const bool isWaiting = state == GiftManager::kOpenTestClaimable;
    scene()->setLableBMFont("label", isToBeEarned ? kTextGoRecharge : kTextClaimRechargeGift);
    // In a state other than these two, the button keeps the caption for claiming but can't be
    // pressed.
    scene()->setBtnEnable("chargebtn", isToBeEarned || isWaiting);
    if (isWaiting && m_hasGoldBonus)
        scene()->setChildVisible("yuanbaoflag1", true);
}

// One button serves both layouts. It claims the reward only if the test's reward is waiting.
// Otherwise it leads to the shop for gold, unless the check for guest accounts returns true.
void ChargeNoticeView::onCharge()
{
    auto* gifts = GiftManager::Instance();
    if (m_isOpenTest && gifts->getOpenTestState() == GiftManager::kOpenTestClaimable)
        gifts->requestFetch(USER_REWARD_TYPE::secondCharge, 0);
    else if (!LoginManager::Instance()->checkGuestInchargeTips())
        CGame::Instance()->ShowPopup(kRechargeView);
}

// The text wraps at the holder's width, so only its height varies. It hangs from the holder's
// upper edge. Empty markup leaves the holder untouched and counts as height 0.
float ChargeNoticeView::write(const std::string& holder, const std::string& markup)
{
    const auto room = scene()->getChildContentSize(holder);
    if (markup.empty())
        return 0;
    auto* text = fillPlaceholder(*scene(), holder, ZQText::Create(markup, int(room.width), 22, kInk));
    text->setSystemText(true);
    text->setPosition(0, room.height);
    return text->getContentSize().height;
}

// The position of each paragraph depends on the height of the one above.
void ChargeNoticeView::showActivity(const reward::reward_activity_list& texts)
{
    constexpr float kGap = 20;
    // Empty text stays without tags, because write() would otherwise take it for a paragraph.
    auto marked = [](const std::string& text) { return text.empty() ? text : "<S>" + text + "</S>"; };
    for (auto [label, text] : { std::pair { "subtitle", &texts.des2() }, { "content_des2", &texts.des4() } }) {
        scene()->setLableBMFont(label, *text);
        scene()->fitChildWidth(label, scene()->getChildContentSize("content_des1").width);
    }
    // Y grows upwards, so each step subtracts. If content_des1 is at 400 and its text is 60 high,
    // content_des2 goes to 400 - 60 - 20 = 320. If that is 30 high, content_des3 goes to 270.
    float y = node("content_des1").getPositionY() - write("content_des1", marked(texts.des3())) - kGap;
    scene()->setChildPosY("content_des2", y);
    y -= scene()->getChildContentSize("content_des2").height + kGap;
    scene()->setChildPosY("content_des3", y);
    write("content_des3", marked(texts.des5()));
    write("ps_node", texts.des6());
}

void ChargeNoticeView::showOpenTest(const reward::reward_activity_list& texts)
{
    constexpr int kSlots = 4, kGiftBagsTab = 2;
    bind("bugGiftLink", [] { ShopManager::Instance()->showDrawCardView(kGiftBagsTab); });
    // The division drops the remainder: 100 percent gives 2 times the gold, while 50 percent gives
    // 1, which counts as no bonus.
    const int times = GlobalManager::Instance()->getRechargeActivityPercent() / 100 + 1;
    m_hasGoldBonus = times > 1;
    if (m_hasGoldBonus) {
        showThingPicture(*scene(), "itemicon1", "publish/Common/UI/YUANBAO_PACK.png");
        showThingName(*scene(), "itemname1", StringManager::Format(kTextGoldTimes, times));
    }
    auto* rewards = GiftManager::Instance()->getGcRewardItemList();
    // The gold takes slot 1 if there is a bonus, so the first reward moves to slot 2 and only
    // three fit. Slots without a reward get a null pointer, which hides them.
    for (int slot = m_hasGoldBonus ? 2 : 1, index = 0; slot <= kSlots; ++slot, ++index)
        showReward(slot, rewards ? atIndex(rewards->award(), index) : nullptr);
    write("ps_node", texts.des6());
    write("ps2_node", texts.des5());
}

void ChargeNoticeView::showReward(int slot, const reward::reward_item* reward)
{
    auto part = [slot](const char* stem) { return format("%s%d", stem, slot); };
    // A null reward becomes a default Thing. The lines below the check read the reward directly,
    // so they rely on such a Thing having no content.
    const auto thing = reward ? ThingLookup::reward(reward->type(), reward->id()) : Thing();
    const auto content = thing.find();
    scene()->setChildVisible(part("rewardnode"), content.has_value());
    if (!content)
        return;
    showThingPicture(*scene(), part("itemicon"), content->icon);
    // For an amount, the number takes the place of the name, and the separate count is hidden
    // below.
    showThingName(*scene(), part("itemname"), thing.isAmount() ? std::to_string(reward->num()) : content->name);
    showThingCount(*scene(), part("num"), reward->num());
    scene()->setChildVisible(part("numnode"), !thing.isAmount() && reward->num() > 0);
    scene()->setChildVisible(part("yuan"), thing.kind == kIconSoul);
}
