/*
 * Builds the content of one row in a list of rewards. setEventInfo picks a scene for the row's
 * type, sets the claim button according to the row's state, and puts an icon for each of the first
 * four rewards into the scene's placeholders. Rows for a series of logins also explain how VIP
 * level and membership raise the silver.
 */
#include "GameUI/gift/GiftEventCell.h"

#include "Base/TextIds.h"
#include "engine/draw/sprite.h"
#include "engine/text/label.h"
#include "Extensions/LabelFit.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ThingIcon.h"
#include "ModelManager/Character.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/ThingLookup.h"
#include "ModelManager/trade/GiftManager.h"
#include "network/protocol/RewardMessages.h"

#include <ranges>

using namespace engine;

namespace {

using RewardType = CProto::USER_REWARD_TYPE;

constexpr int kRewardsInRow = 4;

std::string layoutOfRewards(RewardType type)
{
    if (type == RewardType::levelUp)
        return Pictures::commonScene("gift_list_dj");
    return Pictures::commonScene(type == RewardType::loginSeries ? "gift_list_signin" : "gift_list");
}

// The multiplier is shown only from 2 upwards, since a multiplier of 1 changes nothing.
std::string vipMarkOf(const ZQRewardData& reward)
{
    auto level = format("V%s%d", StringManager::GetString(kTextRestOfVip), reward.vipLevel);
    return reward.vipMultiplier < 2 ? level : format("%s ×%d", level, reward.vipMultiplier);
}

// Describes how much silver a VIP level and a membership add to the reward for a login.
std::string silverBonusOf(const ZQRewardData& silver)
{
    constexpr unsigned kMembersSilverBadge = 8;
    auto* player = Character::Instance();
    auto* values = GlobalManager::Instance();
    std::string vip, member;
    // The multiplier includes the normal reward, so the bonus is one less: 3 times the silver is
    // shown as 200 percent more. The 64-bit type keeps a large multiplier from overflowing.
    if (silver.vipLevel >= 1 && silver.vipMultiplier >= 2)
        vip = StringManager::Format(kTextVipSilver, silver.vipLevel, (int64_t(silver.vipMultiplier) - 1) * 100);
    // The higher membership wins: a player with both sees only the percentage of the super
    // membership, never a sum.
    const bool isSuper = player->getSuperHuiyuan();
    const int percent = isSuper ? values->getSuperHuiyuanLoginSilverAdd() : values->getHuiyuanLoginSilverAdd();
    if (player->getIsHuiyuanShow(kMembersSilverBadge) && (isSuper || player->getHuiyuan()) && percent >= 1)
        member = StringManager::Format(isSuper ? kTextSuperMemberSilver : kTextMemberSilver, percent);
    // The separator appears only between two texts. If neither bonus applies, the result is empty.
    return vip.empty() || member.empty() ? vip + member : vip + ";  " + member;
}

Node* createRewardIcon(const ZQRewardData& reward, RewardType type)
{
    constexpr Size kNameRoom { 112, 48 }; // smaller than elsewhere, because the icons are closer together
    // A copy, so that removing the button for a box doesn't change the layout of other icons.
    auto layout = kGiftIcon;
    if (reward.kind == kRewardBox) // a box looks like an item, but has no details to open
        layout.button = nullptr;
    auto* icon = ThingIcon::create(layout, ThingLookup::reward(reward.kind, reward.id), reward.count);
    if (!icon)
        return Sprite::create(Pictures::equipIcon("t_weizhi")); // a question mark
    icon->with<Label>("itemname", [=](Label& name) {
        name.setDimensions(kNameRoom);
        shrinkToFit(name);
    });
    icon->setBtnSwallEvent("iconbtn", false);
    icon->setChildVisible("blingNode", reward.kind == kRewardGeneral || reward.kind == kRewardEquipment);
    // Login rows are left out because setEventInfo describes their VIP bonus for silver in a line
    // of its own.
    if (reward.vipLevel > 0 && type != RewardType::levelUp && type != RewardType::loginSeries)
        showOrHide(*icon, "vip", vipMarkOf(reward));
    return icon;
}

}

void GiftEventCell::setEventInfo(const ZQRewardItemInfo& row, const std::function<void()>& claim)
{
    // A cell can be filled again for another row, so the old scene must go first. If the new scene
    // can't be created, the cell stays empty.
    removeAllChildren();
    auto* layout = ZQCCBNode::create(layoutOfRewards(row.type));
    if (!layout)
        return;
    layout->setPosition(kSize.width / 2, kSize.height / 2);
    addChild(layout);

    layout->setLableBMFont("levelorday", row.index);
    // There are three looks: a reward not yet earned hides the button and its word, a claimable
    // one enables the button, and any other state shows it disabled with a different word.
    const bool claimable = row.state == ZQRewardItemInfo::kClaimable;
    for (auto* member : { "giftbtn", "giftbtnword" })
        layout->setChildVisible(member, row.state != ZQRewardItemInfo::kNotEarned);
    layout->setBtnEnable("giftbtn", claimable);
    layout->setSpriteFrame(
        "giftbtnword", format("publish/Common/UI/rewards.plist#%s.png", claimable ? "lingqu" : "yiling"));
    layout->bind(this, { { "giftbtn", claim } });

    // A view that copies nothing, so it is valid only as long as the row. Rewards after the fourth
    // are ignored both for the icons and for the silver bonus.
    const auto rewards = row.rewards | std::views::take(kRewardsInRow);
    if (row.type == RewardType::loginSeries) {
        std::string bonus;
        for (auto& reward : rewards)
            if (reward.kind == kRewardSilver)
                bonus = silverBonusOf(reward);
        layout->setLableTTF("cell_des1", kTextLoginGift);
        // Also called without a bonus, with an empty text.
        showOrHide(*layout, "silverPlusTip", bonus);
        layout->fitChildWidth("silverPlusTip", 460);
    }
    // The placeholders are numbered from 1, so the rewards fill itemnode1 to itemnode4 in order.
    // The row's type goes along because it decides whether an icon carries a VIP mark.
    for (int place = 1; auto& reward : rewards)
        fillPlaceholder(*layout, format("itemnode%d", place++), createRewardIcon(reward, row.type));
}
