/*
 * Shows the open wards with their present and next bonus, and sends the request to raise one.
 * refresh collects the ids of the open wards in m_wards and reloads the list, whose callbacks read
 * m_wards and fill each cell from the user tables. After a successful upgrade, updateResult notes
 * that new player values are expected and redraws the list with disabled buttons. The arrival of
 * those values runs refresh again.
 */
#include "GameUI/wards/WardsScene.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/ResultTip.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "Model/user.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/ServerCommand.h"

#include <algorithm>

using namespace engine;

namespace {

// Gives null both for an id that isn't in the table and for a ward whose unlock level is above the
// player's. A ward is open from exactly its unlock level.
const user_zqcard::enchantmentinfo* openWard(int id)
{
    return firstWhere(UserManager::Instance()->getUserInfo().enchantments(),
        [id](auto& ward) { return int(ward.id()) == id && ward.unlock_level() <= Character::Instance()->getLevel(); });
}

const user_zqcard::enchantmentlevelinfo* wardAt(int id, int level)
{
    return firstWhere(UserManager::Instance()->getUserInfo().enchantmentlevels(),
        [=](auto& step) { return int(step.id()) == id && step.level() == level; });
}

std::string wardFrame(const std::string& name)
{
    return "publish/Common/UI/common_n07.plist#" + name + ".png";
}

void setWardsUIInfo(SceneCell& cell, int id)
{
    constexpr int kAttributes = 5;
    auto* ward = openWard(id);
    if (!ward)
        return;
    auto* player = Character::Instance();
    auto& row = *cell.scene();
    // A negative level counts as 0, so the lookup of the next level begins at level 1.
    const int level = std::max(numberAt(player->getEnchantmentLevel(), id), 0);
    row.setSpriteFrame("icon", wardFrame(ward->icon_id()));
    row.setChildVisible("icon_icon", ward->enhance_type() == 1);
    if (ward->enhance_type() == 1)
        row.setSpriteFrame("icon_icon", wardFrame(ward->icon_id() + "_y"));
    row.setSpriteFrame("name_icon", wardFrame(ward->name_id()));
    row.setLableTTF("level", format("%d%s", level, StringManager::GetString(kTextWardLevel)));
    row.setLableTTF("des", ward->desc());

    // Either row can be missing. Without a row for the present level the bonus is 0. Without a
    // next row the ward can't rise further, so the present value is shown again and both prices
    // are 0. For example, with 30 at level 3 and 40 at level 4, the cell shows +30 and +40; if
    // level 4 had no row, it would show +30 twice.
    auto *reached = wardAt(id, level), *next = wardAt(id, level + 1);
    const int value = reached ? reached->val() : 0;
    const auto attribute = ward->attr_id() >= 0 && ward->attr_id() < kAttributes
        ? StringManager::GetString(kTextFirstAttribute + ward->attr_id())
        : "";
    row.setLableTTF("addition", format("%s +%d", attribute, value));
    row.setLableTTF("nextadd", format("%s+%d", attribute, next ? next->val() : value));
    Cost::showPrice(row, "yuanqi", player->getYuanQi(), next ? next->yuanqi() : 0);
    Cost::showPrice(row, "silver", player->getSilver(), next ? next->silver() : 0);

    auto onWardsBtn = [id] { DataPacketFactory::SendEnchantmentLevelUp(id); };
    auto& button = cell.placeButton("injectbtn", kRowButton, kTextRaise, onWardsBtn, ButtonLook::Gold);
    button.setBtnSwallEvent(kRowButton.button, false);
    button.setBtnEnable(kRowButton.button, !isPushPending(ZQCMD_CSC_USERINFO_SYN));
}

}

bool WardsScene::init()
{
    if (!loadScene("publish/Common/UI/jj_bg.ccbi"))
        return false;
    m_music = "zhujiemian";
    if (!ButtonManager::Instance()->isNeedHidden(kMeltingFeature))
        placeButton("right_btn", kShortButton, kTextMelting,
            [] { CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kMeltingView); });
    showList<SceneCell>("tablelist",
        { .file = "publish/Common/UI/jj_list.ccbi",
            .cellSize = { 606, 176 },
            .count = [this] { return int(m_wards.size()); },
            .fill = [this](SceneCell& cell, int row) { setWardsUIInfo(cell, m_wards[size_t(row)]); },
            .ifEmpty = &node("empty") });
    // After the reply to an upgrade, the server sends the player's new values. They are shown when they arrive.
    listen({ ZQCMD_CSC_USERINFO_SYN }, &Screen::refresh);
    tellGuideOnEnter();
    return true;
}

void WardsScene::onEnter()
{
    Screen::onEnter();
    NoticeManager::Instance()->chechClearFunctionFirstIn(kWardsFeature);
}

void WardsScene::refresh()
{
    auto* player = Character::Instance();
    scene()->setLableTTF("wine_num", player->getYuanQiString());
    scene()->setLableTTF("gold_num", player->getGoldString());
    scene()->setLableTTF("silver_num", player->getSilverString());
    // A ward's id is its position in the player's list of levels, but locked wards get no row, so
    // rows and ids can differ. If wards 0 and 2 are open and 1 is locked, row 1 shows ward 2. The
    // list must be complete before reloadList, whose callbacks read it.
    m_wards.clear();
    for (int id = 0; id < int(player->getEnchantmentLevel().size()); ++id)
        if (openWard(id))
            m_wards.push_back(id);
    reloadList("tablelist");
}

void WardsScene::updateResult(int result)
{
    if (result != 0)
        return;
    // The push has to be marked as expected before refresh, because the cells check for it when
    // they are filled. In the opposite order their buttons would stay enabled while the old level
    // and prices are still on show.
    expectPush(ZQCMD_CSC_USERINFO_SYN);
    ResultTip::show(*this, ResultTip::create(kTextDone));
    refresh();
}
