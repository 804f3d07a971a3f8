/*
 * Lists the friends' campaign ranking from the RankManager and lets the player share the result or
 * tell a friend who was overtaken. init() builds the list and decides which buttons appear,
 * refresh() reloads the rows and selects the player's own, and onEnter() announces a rise in rank.
 * Sharing passes its data through the ShopManager to the share popup. Ranks count from 1, while
 * list cells count from 0.
 */
#include "GameUI/Battle/BattlePveRank.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/draw/frame.h"
#include "engine/draw/nine_slice.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/Battle/ResultParts.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/PlayerRow.h"
#include "ModelManager/campaign/RankManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "ModelManager/UserManager.h"

using namespace engine;

namespace {

// Both the list and refresh() use this limit, so refresh() never selects a row that the list
// doesn't have.
int countRankedFriends()
{
    auto* ranks = RankManager::Instance();
    return std::min(ranks->getRankCnt(kFriendPveRank), ranks->getListExpectNum());
}

// The player's own name and the names of known friends come from the local managers. Only for
// others, or for a friend whom the FriendManager doesn't find, is the name in the entry used. That
// one is a character field that ends at the first zero, or at its full length if there is none.
std::string rankedName(const CProto::RankInfo& entry)
{
    if (entry.guid == UserManager::Instance()->getGuid())
        return Character::Instance()->getName();
    if (auto* known = entry.is_friend ? FriendManager::Instance()->getFriendInfoByGuid(entry.guid) : nullptr)
        return std::string(std::string_view(known->name));
    return { entry.name.begin(), std::ranges::find(entry.name, '\0') };
}

void showRankedFriend(SceneCell& cell, int index)
{
    constexpr const char* kBackgrounds[] = { "_rad", "_blue", "_green", "" };
    constexpr int kPodium = 3;
    auto list = RankManager::Instance()->ranklist_pve_friend();
    auto* entry = atIndex(list, index);
    if (!entry)
        return;
    auto& row = *cell.scene();
    // The first three rows have backgrounds of their own, and all later ones share the last. For
    // example, index 5 becomes min(5, 3) = 3, whose empty suffix gives liebiao.png.
    cell.node<NineSlice>("bg").setFrame(
        FrameCache::find(format("publish/Common/UI/liebiao/liebiao%s.png", kBackgrounds[std::min(index, kPodium)])));
    PlayerRow::show(row, { entry->guid, rankedName(*entry), entry->avatar, entry->level, int8_t(entry->vip_level) },
        { .head = "icon", .level = "level", .power = "", .membership = "", .friendMark = "" });
    showMedal(row, index + 1);
    // Index 2 shows grp_rank0 and writes 3 into "rank0"; index 3 shows grp_rank1 and writes 4 into
    // "rank1". The conditions of the groups and of the label have to agree.
    row.setChildVisible("grp_rank0", index < kPodium);
    row.setChildVisible("grp_rank1", index >= kPodium);
    row.setLableBMFont(index < kPodium ? "rank0" : "rank1", index + 1);
    row.setLableTTF("score", entry->values.empty() ? 0 : entry->values[0]);
}

// Returns the player's rank or score, depending on `of`. It's taken from the ranking among friends. If the player
// isn't in that ranking, it's taken from the ranking of the whole server.
int ownStanding(int (RankManager::*of)(RANK_TYPE) const)
{
    auto* ranks = RankManager::Instance();
    const int amongFriends = (ranks->*of)(kFriendPveRank);
    // Anything below 1 counts as absent. This holds for scores too, so a score of 0 among friends
    // also leads to the server's ranking.
    return amongFriends >= 1 ? amongFriends : (ranks->*of)(kServerPveRank);
}

}

bool BattlePveRank::init()
{
    if (!loadScene("publish/Common/UI/zhandouph.ccbi"))
        return false;
    m_music = resultMusic();
    bind({ { "button", &BattlePveRank::onShare }, { "btn_tell", &BattlePveRank::onTell },
        { "closebtn", &BattlePveRank::onClose } });
    showList<SceneCell>("battle_rank_list",
        { .file = "publish/Common/UI/zhandouPh_list.ccbi",
            .cellSize = { 560, 120 },
            .count = countRankedFriends,
            .fill = showRankedFriend });
    offerSharing();
    return true;
}

// If sharing is off, only "cheer" appears. If it's on, level 19 gets grp_show with "opentip", and
// level 20 gets grp_show with btnShow instead. The button for telling a friend also needs the ID
// of an overtaken friend.
void BattlePveRank::offerSharing()
{
    constexpr int kSharingLevel = 20;
    auto* me = Character::Instance();
    const bool offered = me->getShare() && me->getLevel() >= kSharingLevel;
    scene()->setChildVisible("grp_show", me->getShare());
    scene()->setChildVisible("btnShow", offered);
    scene()->setChildVisible("opentip", me->getShare() && !offered);
    scene()->setChildVisible("grp_tell", offered && RankManager::Instance()->getOverFriendGuid() != 0);
    scene()->setChildVisible("cheer", !me->getShare());
    centreVisible(*scene(), { "grp_tell", "grp_show" }, 268);
}

void BattlePveRank::refresh()
{
    reloadList("battle_rank_list");
    const int place = RankManager::Instance()->getServerRankbyType(kFriendPveRank);
    // The rank may be below 1 or beyond the rows shown. Then no row is selected.
    if (place >= 1 && place <= countRankedFriends())
        node<ZQTableView>("battle_rank_list").selectCellByIndex(place - 1, false);
}

void BattlePveRank::onEnter()
{
    Screen::onEnter();
    if (int risen = RankManager::Instance()->getPveFriendRankIncr(false); risen >= 1)
        ZQTipManager::Instance()->ShowAwardEffect(StringManager::Format(kTextRisenAmongFriends, risen), "");
}

void BattlePveRank::onShare()
{
    if (LoginManager::Instance()->checkGuestMode())
        return;
    // The popup may close first because the rest uses only singletons and a free function, no
    // members. The ShopManager must have the rank, text and scene type before the share popup
    // opens.
    close();
    auto* shop = ShopManager::Instance();
    shop->setShareRank(ownStanding(&RankManager::getServerRankbyType));
    shop->setShareContent(
        format("%s:%d", StringManager::GetString(kTextScore), ownStanding(&RankManager::getServerValuebyType)));
    shop->setShareSceneType(kShareStageRank);
    CGame::Instance()->ShowPopup(kSharePhotoView, true);
}

void BattlePveRank::onTell()
{
    constexpr int kLongestName = 6;
    auto name = RankManager::Instance()->getOverFriendName();
    // A name of length 6 stays whole. From 7 on it's shortened, with 5 as the limit, and gets
    // three dots.
    if (ZQStringTool::GetStrLen(name) > kLongestName)
        name = format("%s...", ZQStringTool::GetSubString(name, 0, kLongestName - 1));
    ask({ .title = kTextWellDone,
        .text = StringManager::Format(kTextFriendOvertaken, name),
        .left = { kTextTell, [] { tip(kTextNotOpenYet); } },
        .right = { kTextKeepQuiet } });
}

void BattlePveRank::onClose()
{
    // In the battle scene, the result dialog still has to follow, so the view changes to it.
    // Elsewhere there's nothing to go on to, and the popup just closes.
    if (auto* game = CGame::Instance(); game->CurSceneID() == kBattleScene)
        game->ClosePopupsAndChangeView(kBattleScene, kBattleResultView);
    else
        close();
}
