/*
 * Fills a row of the ranking board. A RankingChoice turns its scope and kind into one of four list
 * types and fetches the entries from the RankManager. setCellData() looks the entry up again on
 * every call and passes it to showPlace() and showPlayer(), so the row keeps no data of its own
 * between calls. The share button reads the rank and the value when it's tapped, not when the row
 * is filled.
 */
#include "GameUI/Rank/RankingCell.h"

#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/PlayerRow.h"
#include "ModelManager/Character.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "ModelManager/UserManager.h"

using namespace CProto;
using namespace engine;

namespace {

std::string rankingFrame(const std::string& name)
{
    return "publish/Common/UI/liebiao/liebiao_02.plist#" + name + ".png";
}

bool isOwnEntry(const RankInfo& entry)
{
    // An entry that's marked as a friend doesn't count as the player's own, whatever its guid.
    return !entry.is_friend && entry.guid == UserManager::Instance()->getGuid();
}

// Returns the name to show in the entry's row. For a friend, that's the friend's name on the publisher's platform.
std::string nameOfEntry(const RankInfo& entry)
{
    // A friend whom the FriendManager can't find falls through to the name in the entry.
    if (entry.is_friend && FriendManager::Instance()->getFriendInfoByGuid(entry.guid))
        return FriendManager::Instance()->trimCheckGetFriendNickName(entry.guid);
    if (entry.guid == UserManager::Instance()->getGuid())
        return Character::Instance()->getName();
    // The name ends at the first '\0', or at the end of the field if there's none.
    return { entry.name.begin(), std::ranges::find(entry.name, '\0') };
}

void shareOwnPlace(RankingChoice list)
{
    if (LoginManager::Instance()->checkGuestMode())
        return;
    auto* ranks = RankManager::Instance();
    auto* shop = ShopManager::Instance();
    shop->setShareRank(ranks->getServerRankbyType(list.type()));
    shop->setShareContent(
        format("%s: %d", StringManager::GetString(list.valueName()), ranks->getServerValuebyType(list.type())));
    shop->setShareSceneType(list.isCampaign() ? kShareOtherRanking : kShareRanking);
    CGame::Instance()->ShowPopup(kSharePhotoView, true);
}

}

STR_CONST RankingChoice::valueName() const
{
    return isCampaign() ? kTextScore : kTextCombatPower;
}

RANK_TYPE RankingChoice::type() const
{
    if (scope == RankScope::server)
        return isCampaign() ? kServerPveRank : kServerCombatRank;
    return isCampaign() ? kFriendPveRank : kFriendCombatRank;
}

RankManager::Entries RankingChoice::entries() const
{
    auto* ranks = RankManager::Instance();
    auto all = ranks->ranklist(type());
    // The clamp keeps first() within the list. With 30 entries and an expected number of 50, it
    // returns all 30; a negative number returns none instead of becoming a huge size_t.
    return all.first(size_t(std::clamp(ranks->getListExpectNum(), 0, int(all.size()))));
}

void RankingCell::setCellData(RankingChoice list, int position)
{
    const auto entries = list.entries();
    auto* entry = atIndex(entries, position);
    // A position past the end hides the row. A later call with a valid position must show it
    // again, because the table reuses its cells.
    scene()->setVisible(entry);
    if (!entry)
        return;
    showPlace(position + 1);
    showPlayer(*entry);
    scene()->setLableTTF("rank_title", list.valueName());
    scene()->setLableTTF("rank_value", entry->values.empty() ? "" : std::to_string(entry->values[0]));

    const bool shares = isOwnEntry(*entry) && Character::Instance()->getShare();
    scene()->setChildVisible("btn_xuanyao", shares);
    // The lambda copies `list`, since the parameter is gone by the time of a tap.
    if (shares)
        placeButton("btn_xuanyao", kRowButton, kTextShare, [list] { shareOwnPlace(list); });
}

void RankingCell::showPlace(int place)
{
    constexpr const char* kBestBackgrounds[] = { "liebiao_rad", "liebiao_blue", "liebiao_green" };
    // Place 1 reads index 0. Place 4 reads index 3, which is past the end, so `best` is null and
    // the row gets the plain background and number.
    auto* best = atIndex(kBestBackgrounds, place - 1);
    scene()->setSpriteFrame("sprite_bg", rankingFrame(best ? *best : "liebiao"));
    for (auto* part : { "sprite_top_numberbg", "rank_number_top" })
        scene()->setChildVisible(part, best);
    for (auto* part : { "sprite_normal_numberbg", "rank_number_normal" })
        scene()->setChildVisible(part, !best);
    if (best)
        scene()->setSpriteFrame("rank_number_top", rankingFrame(format("ph_num%d", place)));
    scene()->setLableBMFont("rank_number_normal", place);
    scene()->fitChildWidth("rank_number_normal", 46);
}

void RankingCell::showPlayer(const RankInfo& entry)
{
    // The level and the friend mark have their own nodes, which are set below, so PlayerRow gets
    // no names for them.
    PlayerRow::show(*scene(), { entry.guid, nameOfEntry(entry), entry.avatar, entry.level, int8_t(entry.vip_level) },
        { .head = "rank_head", .name = "rank_name", .level = "", .power = "", .friendMark = "" });
    showLevelMark(*scene(), "label_rank_level", entry.level);
    scene()->setChildVisible("sprite_friend", entry.is_friend);
    // Copies the guid, because `entry` refers to a list that a later reply may replace.
    bind("btn_head", [guid = entry.guid] { PlayerRow::open(guid); });
}
