/*
 * Lists the rewards that the player can still collect and sends a request when a row's button is
 * tapped. The dialog keeps no list of its own: the row count and fillAward() both read HDXManager
 * each time. When a sync or a reply arrives, refreshList() either fills the rows again or closes
 * the dialog.
 */
#include "GameUI/Activity/divination/HDXAwardDlg.h"

#include "Base/TextIds.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQText.h"
#include "GameUI/common/Arrange.h"
#include "Model/title.pb.h"
#include "ModelManager/activities/HDXManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/TitleManager.h"
#include "network/protocol/ServerCommand.h"

using namespace CProto;

namespace {

// The text for a title needs both the friend and the title. If either can't be found, it's empty,
// but the row keeps its icon and button, so the reward can still be requested.
std::string wordsOfAward(E_HDX_REWARD_TYPE award)
{
    auto* signs = HDXManager::Instance();
    if (award == E_HDX_REWARD_TYPE::gold)
        return StringManager::Format(kTextGoldFromSign, signs->getRwdGold());
    auto* named = FriendManager::Instance()->getFriendInfoByGuid(signs->getTitleFriendGuid());
    auto* title = TitleManager::Instance()->getTitleInfoById(signs->getRwdTitleID());
    if (!named || !title)
        return {};
    return StringManager::Format(kTextTitleThanksTo, withoutMarkup(std::string(named->name)), title->name());
}

void fillAward(SceneCell& row, int index)
{
    const auto awards = HDXManager::Instance()->getAwards();
    auto* award = atIndex(awards, index);
    auto& file = *row.scene();
    // Sets the visibility both ways, so a row hidden for a missing award appears again when it's
    // filled with a real one.
    file.setVisible(award);
    if (!award)
        return;
    file.setChildVisible("gold_icon", *award == E_HDX_REWARD_TYPE::gold);
    file.setChildVisible("title_icon", *award == E_HDX_REWARD_TYPE::title);
    file.setLableTalk("label", true, asMarkup(wordsOfAward(*award), kInk), true, -1);
    // In a row 140 high, a label 40 high gets y = 90, which leaves 50 above it and 50 below if the
    // text hangs down from that point.
    file.setChildPosY("label", (file.getContentSize().height + file.getChildContentSize("label").height) / 2);
    // Copies the award, because the pointer leads into the local list, which is gone when this
    // function returns.
    row.bind("btn_gain", [award = *award, guid = HDXManager::Instance()->getTitleFriendGuid()] {
        HDXManager::Instance()->requestHDXGetReward(award, guid);
    });
}

}

bool HDXAwardDlg::init()
{
    if (!loadScene("publish/ui/youli/yaoqian_liebiao.ccbi"))
        return false;
    bind({ { "btn_close", &Screen::close } });
    showList<SceneCell>("table",
        { .file = "publish/ui/youli/yaoqian_list2.ccbi",
            .cellSize = { 570, 140 },
            .count = [] { return int(HDXManager::Instance()->getAwards().size()); },
            .fill = fillAward });
    fitWindow(*scene(), "table", 140);
    listen({ ZQCMD_CSC_HDX_SYNC, ZQCMD_CSC_HDX_GET_REWARD },
        &HDXAwardDlg::refreshList); // listens to both messages, because the sync can arrive before or after the reply
    return true;
}

void HDXAwardDlg::refreshList()
{
    HDXManager::Instance()->hasAward() ? reloadList("table") : close();
}
