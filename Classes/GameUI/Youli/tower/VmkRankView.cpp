// The tower's ranking, with the players who have reached the highest floors.

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/PlayerRow.h"
#include "ModelManager/adventures/VermoskaManager.h"
#include "ModelManager/campaign/CampaignRequests.h"
#include "ModelManager/Character.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "ModelManager/trade/ShopManager.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/ServerCommand.h"

namespace {

// Rows are filled on demand from VermoskaManager, and the view keeps no copy of the ranking. A
// reply with a ranking and a return to the foreground both lead to refresh, which updates the
// player's own lines and reloads the list.
class VmkRankView : public Screen {
public:
    bool init() override;
    void refresh() override;
    void onForGround() override { refresh(); } // the player may have found or removed a friend

private:
    static constexpr const char* kList = "yl_vmk_rank_view_list";

    static VermoskaManager* tower() { return VermoskaManager::Instance(); }
    static std::string ownBest(STR_CONST text);
    static std::string nameOf(const VmkRankItem& item);
    static void setItem(SceneCell& row, int index);
    void onShareButton();
};

bool VmkRankView::init()
{
    if (!loadScene("publish/ui/youli/yl_vmk_rank_view.ccbi"))
        return false;
    bind({ { "closebtn", &Screen::close }, { "action_btn", &VmkRankView::onShareButton } });
    // The sharing controls appear only while the character's getShare() allows it.
    scene()->setChildVisible("grp_show", Character::Instance()->getShare());
    showList<SceneCell>(kList,
        { .file = "publish/ui/youli/yl_vmk_rank_item.ccbi",
            .cellSize = { 558, 116 },
            .order = engine::TableView::BottomUp,
            .count = [] { return tower()->getRankItemCount(); },
            .fill = setItem,
            .touched =
                [](SceneCell&, int index) {
                    // The list may have changed since the row was drawn, so the item is looked up
                    // again by its index and may be missing.
                    if (auto* item = tower()->getRankItemByIndex(index))
                        DataPacketFactory::SendBasicUserInfo(item->guid);
                },
            .ifEmpty = &node("empty") });
    listen({ ZQCMD_CSC_RANKLIST }, &Screen::refresh);
    requestOnOpen(*this, [] {
        // Requests the ranking of friends again if it's missing, because its reply may have been lost with the
        // connection.
        if (RankManager::Instance()->getVmkFriendRank() < 1)
            DataPacketFactory::SendRank(CProto::RankScope::friends, CProto::RankKind::tower);
    });
    return true;
}

void VmkRankView::refresh()
{
    // Ranks start at 1. Anything lower is shown as the text for unranked, so 0 never appears as a
    // place.
    auto place = [](int rank) { return rank < 1 ? StringManager::GetString(kTextUnranked) : std::to_string(rank); };
    showRichText(*scene(), "yl_vmk_rank_view_miss", ownBest(kTextTowerBest));
    showRichText(*scene(), "yl_vmk_rank_view_rank",
        StringManager::Format(
            kTextTowerRanks, place(tower()->getVmkServerRank()), place(RankManager::Instance()->getVmkFriendRank())));
    reloadList(kList);
}

// Puts the same two progress values into the given text, so that the screen and the shared message
// agree.
std::string VmkRankView::ownBest(STR_CONST text)
{
    return StringManager::Format(text, tower()->getProgress().infoValue1, tower()->getProgress().infoValue2);
}

// A friend appears under the nickname from the friend list. The mark in the ranking item and that
// list can disagree, for example after a friend was removed, and then the item's name is used. The
// player's own row takes the character's current name instead of the one in the ranking.
std::string VmkRankView::nameOf(const VmkRankItem& item)
{
    auto* friends = FriendManager::Instance();
    if (item.isFriend)
        return friends->getFriendInfoByGuid(item.guid) ? friends->checkGetFriendNickName(item.guid) : item.name;
    return item.guid == UserManager::Instance()->getGuid() ? Character::Instance()->getName() : item.name;
}

void VmkRankView::setItem(SceneCell& row, int index)
{
    auto* item = tower()->getRankItemByIndex(index);
    if (!item)
        return;
    auto& file = *row.scene();
    PlayerRow::show(file, { item->guid, nameOf(*item), item->face, item->level, item->vip },
        { .head = "yl_vmk_rank_item_icon",
            .name = "yl_vmk_rank_item_name",
            .level = "yl_vmk_rank_item_level",
            .power = "",
            .friendMark = "yl_vmk_rank_item_friend",
            .nameWidth = 240 });
    file.setLableTTF("yl_vmk_rank_item_layer", item->floor);
    file.setLableTTF("yl_vmk_rank_item_mession", item->fights);
    // Positions 1 to 3 use the medal group and its number label, while position 4 and below use
    // the plain group. Only the label of the visible group is set.
    const bool medal = item->position <= 3;
    showMedal(file, item->position);
    file.setChildVisible("yl_vmk_rank_item_num1", medal);
    file.setChildVisible("yl_vmk_rank_item_num2", !medal);
    file.setLableBMFont(medal ? "yl_vmk_rank_item_numl1" : "yl_vmk_rank_item_numl2", item->position);
    // Captures the guid by value, because the item belongs to the manager and the button may be
    // pressed after the ranking was replaced.
    row.bind("yl_vmk_rank_item_button", [guid = item->guid] { DataPacketFactory::SendBasicUserInfo(guid); });
}

// Guests stop at the check, and the ranking stays open for them. For other players the ranking
// closes before the share popup opens.
void VmkRankView::onShareButton()
{
    if (LoginManager::Instance()->checkGuestMode())
        return;
    close();
    // After close(), the rest uses only managers and static functions, so it doesn't depend on
    // this view any more.
    const int amongFriends = RankManager::Instance()->getVmkFriendRank();
    auto* shop = ShopManager::Instance();
    // The rank among friends is preferred: with 5 among friends and 200 on the server, 5 is
    // shared. If there's no rank among friends, the server rank is used.
    shop->setShareRank(amongFriends > 0 ? amongFriends : tower()->getVmkServerRank());
    shop->setShareContent(ownBest(kTextTowerBestToShare));
    // The rank, the text and the scene type are stored in ShopManager before the popup is shown,
    // so that they're in place when it opens.
    shop->setShareSceneType(kShareTowerRank);
    CGame::Instance()->ShowPopup(kSharePhotoView, true);
}

}

// The class is local to its file, so other code opens the ranking through kTowerRankingView. This
// registration has to run before that.
void addTowerRanking()
{
    ViewRegistry::add<VmkRankView>(kTowerRankingView);
}
