// The part of NoticeManager that adds badges, mostly red dots, to nodes and decides when they're visible.

#include "engine/node/node.h"
#include "Extensions/ZQCCBNode.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/affection/WorldMapManager.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/trade/GiftManager.h"

using engine::Node;
using engine::Point;

namespace {

const GiftManager& gifts()
{
    return *GiftManager::Instance();
}

// Distinguishes the badge that this file adds to a gift button from badges in the button's scene file.
constexpr int kGiftBadgeTag = 1010;
// In a row of kBadges, this matches whatever slot is asked for. The condition still receives the
// real slot number, which the Gift row converts to a GiftManager::Type.
constexpr int kAnySlot = -1;

bool open(int feature)
{
    return ButtonManager::Instance()->isOpened(feature);
}
bool isNew(int feature)
{
    return NoticeManager::Instance()->needShowFunctionFirstIn(feature);
}
bool notice(NOTICE_TYPE type)
{
    return NoticeManager::Instance()->getNoticeByType(type);
}
bool friendNews()
{
    return FriendManager::Instance()->hasNewFriend() || FriendManager::Instance()->hasNewPresent();
}

// Any one of the three reasons is enough. The caller checks whether the world map is open.
bool affectionNews()
{
    auto* affection = EmotionManager::Instance();
    return affection->getHasNewFriend() || affection->hasJealous() || WorldMapManager::Instance()->isHasFriendDrops();
}

// Used for both the drop-down list and the home screen, so that the two badges follow the same
// condition.
bool leagueNews()
{
    return XianMengDPManager::Instance()->isXianmengRedhit();
}

// A place that can have a badge, and the condition for showing the badge. Places that aren't listed in kBadges never
// have a badge.
struct Badge {
    // The group and the slot together identify the place. They are also the indexes under which
    // attach stores the badge and update finds it.
    BadgeGroup group;
    int slot;
    // Receives the slot number. If this is null, update leaves the badge's visibility alone.
    bool (*shown)(int slot);
    TAG_TYPE kind = kRedDot;
    // The badge's position inside the node that it's attached to.
    Point place = {};
    bool marksList = false; // whether this badge also causes a marker on the home screen's closed drop-down list
};
using enum BadgeGroup;
// badgeOf takes the first row that matches, so a row with kAnySlot must come after any rows for
// single slots of its group. Slot numbers must be below kSlots, because attach rejects higher
// ones. In the Bar group, a private chat in slot 2 also marks the closed list, while league news
// in slot 9 shows only its own dot.
const Badge kBadges[] = {
    // The home screen's drop-down list. Slot 0 is the marker that is visible while the list is closed. The home screen
    // shows and hides that marker.
    { Bar, 0, nullptr, kBarBadge },
    { Bar, 2, [](int) { return open(kChatFeature) && ChatManager::Instance()->getPrivateChatNum() != 0; }, kRedDot, {},
        true },
    { Bar, 3, [](int) { return open(kFriendsFeature) && friendNews(); }, kRedDot, {}, true },
    { Bar, 4, [](int) { return open(kMailFeature) && MailManager::Instance()->getHasNewMail(); }, kRedDot, {}, true },
    { Bar, 6, [](int) { return isNew(kWardsFeature); }, kNewBadge, {}, true },
    { Bar, 7, [](int) { return isNew(kComposingFeature); }, kNewBadge, {}, true },
    { Bar, 8, [](int) { return isNew(kMysticShopFeature); }, kNewBadge },
    { Bar, 9, [](int) { return leagueNews(); } },

    { BadgeGroup::ButtonBar, 1, [](int) { return BattleArrayManager::Instance()->bBattleArrayEquipGuid(); } },
    { BadgeGroup::ButtonBar, 3, [](int) { return notice(kComposeItem) || notice(kNewItem); } },
    { BadgeGroup::ButtonBar, 4, [](int) { return featureHooks().adventureNews(); } },
    { BadgeGroup::ButtonBar, 5, [](int) { return DrawCardManager::Instance()->hasFreeCard(); } },

    { Home, 0,
        [](int) {
            // Both reasons count only while the world map is open.
            return open(kWorldMapFeature)
                && (NoticeManager::Instance()->isFunctionFirstIn(kWorldMapFeature) || affectionNews());
        } },
    { Home, 2,
        [](int) {
            // Only the gallery award depends on the album. The other two notices show the badge
            // even while the album is closed.
            return notice(kSummonGeneral) || (open(kAlbumFeature) && notice(kGalleryAward)) || notice(kPractise);
        } },
    { Home, 3, [](int) { return isNew(kMeltingFeature); } },
    { Home, 4, [](int) { return leagueNews(); } },
    { Home, 5, [](int) { return gifts().isCommonGiftBtnShown() && gifts().isHasCommonGift_main(); } },
    { Home, 7, [](int) { return featureHooks().activityNews(); } },
    { Home, 8, [](int) { return gifts().isShowChong(); } },

    { Bag, 1, [](int) { return notice(kComposeItem) || notice(kNewItem); }, kNumberBadge, { 130, 50 } },

    { Generals, 1, [](int) { return featureHooks().ownGeneralsListed() && notice(kSummonGeneral); }, kRedDot,
        { 130, 50 } },
    { Generals, 2,
        [](int) { return featureHooks().ownGeneralsListed() && open(kAlbumFeature) && notice(kGalleryAward); }, kRedDot,
        { 130, 50 } },

    { Artifice, 1, [](int) { return isNew(kMysticShopFeature); }, kNumberBadge, { 50, 30 } },

    { Gift, kAnySlot, [](int kind) { return gifts().isHasCommonGift_subMenu(GiftManager::Type(kind)); }, kRedDot,
        { 110, 100 } },

    { League, 0, [](int) { return XianMengDPManager::Instance()->isApplicantTabRedHit(); }, kRedDot, { 30, 30 } },
    { League, 1, [](int) { return XianMengDPManager::Instance()->isApplicantTabRedHit(); }, kRedDot, { 50, 20 } },
    { League, 2, [](int) { return XianMengDPManager::Instance()->isXMGodRedHit(); }, kRedDot, { 100, 85 } },
    { League, 3, [](int) { return XianMengDPManager::Instance()->isXMTreeRedHit(); }, kRedDot, { -60, 104 } },
    { League, 4, [](int) { return XianMengDPManager::Instance()->isXMShilianRedHit(); }, kRedDot, { 67, 45 } },
};

// Returns null for a place without a badge. With the current table, slot 5 of Gift finds the row
// for any slot, and slot 1 of Home finds nothing.
const Badge* badgeOf(BadgeGroup group, int slot)
{
    return firstWhere(
        kBadges, [=](auto& badge) { return badge.group == group && (badge.slot == slot || badge.slot == kAnySlot); });
}

}

// The type is used directly as an index, so the files must stay in the order of TAG_TYPE's values,
// and a new type needs a file at its own position.
Node* NoticeManager::createTagByType(TAG_TYPE type)
{
    static const char* const files[] = { "publish/Common/UI/icon_numbg.ccbi",
        "publish/Common/Particles/texiao_yingdao03.ccbi", "publish/Common/Particles/texiao_yingdao04.ccbi",
        "publish/Home/UI/home_ui_02.ccbi", "publish/Common/UI/radtip.ccbi",
        "publish/Common/Particles/tip_dian_round.ccbi", "publish/Common/UI/icon_new.ccbi",
        "publish/Home/UI/home_ui_xintj.ccbi" };
    auto* badge = ZQCCBNode::create(files[type]);
    if (!badge)
        return nullptr;
    badge->setTag(type);
    // Only this type is hidden here. The others keep the state from their scene file until update
    // runs.
    if (type == kNumberBadge) {
        badge->setVisible(false);
        badge->setChildVisible("jiaobiao_num", false);
        badge->setChildVisible("mark", true); // shown in place of a number
    }
    return badge;
}

// Adds the badge for a place to `node` and stores it, so that later calls of update can show or
// hide it. The result is null if there is no node, no row for the place or no badge file, or if
// the slot is out of range. The range check also matters for Gift, whose row accepts any slot
// number.
Node* NoticeManager::attach(BadgeGroup group, int slot, Node* node)
{
    auto* row = badgeOf(group, slot);
    if (!node || !row || slot < 0 || slot >= int(kSlots))
        return nullptr;
    // A gift button can be attached repeatedly: the badge from an earlier call is found by its tag
    // and used again. In the other groups, each successful call adds another badge to the node.
    Node* badge = group == Gift ? node->getChildByTag(kGiftBadgeTag) : nullptr;
    if (!badge && (badge = createTagByType(row->kind))) {
        node->addChild(badge, 10);
        badge->setPosition(row->place);
        // Replaces the tag that createTagByType has set. Without this, the search above wouldn't
        // find the badge the next time.
        if (group == Gift)
            badge->setTag(kGiftBadgeTag);
    }
    // If the badge couldn't be created, this stores null, and update skips the slot.
    badges(group)[size_t(slot)] = badge;
    return badge;
}

// Evaluates the conditions of all attached badges in the group. Returns true if at least one
// visible badge also marks the closed list. As only rows of Bar have marksList set, the result is
// false for the other groups.
bool NoticeManager::update(BadgeGroup group)
{
    bool marksList = false;
    for (int slot = 0; slot < int(kSlots); ++slot) {
        Node* badge = badges(group)[size_t(slot)];
        auto* row = badge ? badgeOf(group, slot) : nullptr;
        // This also skips slot 0 of Bar, which has no condition of its own.
        if (!row || !row->shown)
            continue;
        bool shown = row->shown(slot);
        badge->setVisible(shown);
        marksList = marksList || (shown && row->marksList);
        // Runs the animation at each update while the badge is visible, not only when it first
        // appears.
        if (auto* animated = engine::as<ZQCCBNode>(badge); animated && shown && group == BadgeGroup::ButtonBar)
            animated->runAnimationByName("Default Timeline");
    }
    return marksList;
}

void NoticeManager::updateBarNotice()
{
    // update has to come first in this expression: it also sets the badges inside the list, which
    // must happen while the list is open. Only the marker depends on m_barOpen.
    featureHooks().markHomeList(update(Bar) && !m_barOpen);
}

// Only slot 0 can be set from outside, because update decides about the other slots. After the
// marker is shown, updateBarNotice tells the home screen whether there is still a reason for it.
void NoticeManager::setBarNoticeVisibleByType(int slot, bool visible)
{
    Node* badge = badges(Bar)[0];
    if (slot != 0 || !badge)
        return;
    badge->setVisible(visible);
    if (visible)
        updateBarNotice();
}
