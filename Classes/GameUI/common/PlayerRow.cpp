/*
 * Fills a row with a player's data. Apart from the name, each member is optional: an empty member
 * name skips that part, so rows with different layouts can share this code. Data that depends on
 * the relation to the player, such as friendship and membership, is looked up by guid.
 */
#include "GameUI/common/PlayerRow.h"

#include "engine/draw/sprite.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Marks.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "ModelManager/UserManager.h"

using namespace engine;

namespace {

enum Membership { kNoMember, kMember, kSuperMember };

// The friend flag is returned as it is and compared with Membership later, so both must use the
// same numbers. For the player's own guid, a super membership takes precedence over an ordinary
// one.
int membershipOf(uint64_t guid)
{
    auto* me = Character::Instance();
    if (!me->getIsHuiyuanShow(0))
        return kNoMember;
    if (guid != UserManager::Instance()->getGuid())
        return FriendManager::Instance()->getFriendHuiyuanFlagByGuid(guid);
    return me->getSuperHuiyuan() ? kSuperMember : me->getHuiyuan() ? kMember : kNoMember;
}

// The label's type in the scene file decides which setter is used.
void showText(ZQCCBNode& row, const std::string& label, const std::string& text)
{
    if (as<BitmapLabel>(row.member(label)))
        row.setLableBMFont(label, text);
    else
        row.setLableTTF(label, text);
}

void placeBehindName(ZQCCBNode& row, const std::string& sign, const std::string& label)
{
    constexpr float kGap = 8;
    auto* name = row.member(label);
    if (!name)
        return;
    // The box includes the name's scale, so the name must be fitted before this runs. A box that
    // starts at 100 and is 80 wide puts a sign 40 wide at 100 + 80 + 8 + 20 = 208.
    auto box = name->getBoundingBox();
    row.setChildPos(
        sign, { box.origin.x + box.size.width + kGap + row.getChildContentSize(sign).width / 2, name->getPositionY() });
}

}

void PlayerRow::show(ZQCCBNode& row, const Player& player, const Members& members)
{
    // The smallest scale of a long name. A name that is still too wide at this scale is cut.
    constexpr float kSmallestName = 0.66f;
    // Cuts the text at the width that still fits after scaling: for a nameWidth of 132, the limit
    // is 200. fitChildWidth then shrinks the rest.
    showUntrustedLine(row, members.name, player.name, members.nameWidth / kSmallestName);
    row.fitChildWidth(members.name, members.nameWidth);
    if (!members.head.empty())
        row.setSprite(members.head, GeneralManager::Instance()->getFaceFullPath(player.avatar));
    if (!members.vip.empty()) {
        showVip(row, members.vip, player.vip);
        placeBehindName(row, members.vip, members.name);
    }
    if (!members.level.empty())
        showText(row, members.level, levelText(player.level));
    if (!members.power.empty()) {
        row.setLableTTF(members.power, player.power);
        // A negative power hides the whole group, or just the number if the row has no group.
        row.setChildVisible(members.powerGroup.empty() ? members.power : members.powerGroup, player.power >= 0);
    }
    if (!members.membership.empty())
        showMembership(row, members.membership, player.guid);
    if (!members.friendMark.empty())
        row.setChildVisible(members.friendMark, FriendManager::Instance()->getFriendInfoByGuid(player.guid));
}

// The player's own guid opens their own view at once. For others a request goes to the server, and
// 0 does nothing.
void PlayerRow::open(uint64_t guid)
{
    if (guid == UserManager::Instance()->getGuid())
        CGame::Instance()->ShowPopup(kPlayerView);
    else if (guid != 0)
        DataPacketFactory::SendBasicUserInfo(guid);
}

void PlayerRow::showVip(ZQCCBNode& file, const std::string& sprite, int level)
{
    file.setChildVisible(sprite, level > 0);
    if (level > 0)
        file.setSpriteFrame(sprite, vipFrame(level));
}

void PlayerRow::showMembership(ZQCCBNode& file, const std::string& sprite, uint64_t guid)
{
    const int membership = membershipOf(guid);
    // Any other value, including an unknown friend flag, hides the sprite.
    file.setChildVisible(sprite, membership == kMember || membership == kSuperMember);
    file.setSpriteFrame(
        sprite, format("publish/Common/UI/vip.plist#%s_icon.png", membership == kSuperMember ? "cjhy" : "ozhy"));
}
