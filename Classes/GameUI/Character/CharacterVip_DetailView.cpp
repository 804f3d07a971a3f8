/*
 * Shows a paged view of what the VIP levels grant, along with the player's own progress. Two
 * things change independently: turnTo() picks the page kept in m_page and rebuilds the list of
 * privileges, while refresh() updates the progress from Character and VipManager whenever user
 * info is pushed. The view opens on the player's present level, and recharge() leads on to the
 * payment screen.
 */
#include "GameUI/Character/CharacterVip_DetailView.h"

#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/Character/PrivilegeLine.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/ScrollColumn.h"
#include "Model/vip.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/VipManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

static std::string vipLevelText(int level)
{
    return format("V%s%d", StringManager::GetString(kTextRestOfVip), level);
}

bool CharacterVip_DetailView::init()
{
    if (!loadScene("publish/Common/UI/vip_tequan.ccbi"))
        return false;
    bind({
        { "closebtn", &Screen::close },
        { "action_btn", &CharacterVip_DetailView::recharge },
        { "previpbtn", [this] { turnTo(m_page - 1); } },
        { "nextvipbtn", [this] { turnTo(m_page + 1); } },
    });
    scene()->setLableBMFont("titlename", "V" + StringManager::GetString(kTextRestOfVip));
    scene()->setLableBMFont("content_str", kTextRecharge);
    turnTo(Character::Instance()->getVipLevel());
    listen({ ZQCMD_CSC_USERINFO_SYN }, &Screen::refresh);
    return true;
}

void CharacterVip_DetailView::refresh()
{
    auto* me = Character::Instance();
    auto* vip = VipManager::Instance();
    const int level = me->getVipLevel();
    scene()->setLableBMFont("myviplevel", vipLevelText(level));
    scene()->setChildVisible("vip_expValue", level < vip->getVipMaxLevel());
    // At the top level there's no next level to pay for, so this label is hidden, though its text
    // is still set.
    scene()->setLableBMFont(
        "vip_expValue", format("%d/%d", me->getChargeRMB(), vip->getvipChargeValueByLevel(level + 1)));
    // With no percentage the bar stays as it was, whereas a percentage of 0 is still shown.
    if (auto percent = vip->getVipChargePercent())
        scene()->setProgress("vipprogress", *percent);
    showOrHide(*scene(), "chargetip", vip->getVipChargeTips());
}

void CharacterVip_DetailView::turnTo(int level)
{
    const int top = VipManager::Instance()->getVipMaxLevel();
    // Pages start at 1, so a player at level 0 sees page 1. This clamp also keeps m_page - 1 from
    // becoming negative in showPrivileges().
    m_page = std::max(1, std::min(level, top));
    scene()->setLableBMFont("desc_viplevel", vipLevelText(m_page));
    scene()->setChildVisible("previpbtn", m_page > 1);
    scene()->setChildVisible("nextvipbtn", m_page < top);
    showPrivileges();
}

void CharacterVip_DetailView::showPrivileges()
{
    constexpr float kGap = 5;
    ScrollColumn column(node<ScrollView>("vipcontent"));
    // The loop ends at the first index without a privilege, so the indexes must have no gaps.
    for (int index = 0; auto* privilege = VipManager::Instance()->getvipAddInfoByIndex(index); ++index) {
        // Each privilege lists its grants by level from index 0: page 3 reads entry 2. Levels with
        // no entry, or with show() at 0, take up no space in the column.
        auto* granted = atIndex(privilege->vip(), m_page - 1);
        if (!granted || granted->show() == 0)
            continue;
        // The privilege's description is itself the format string, into which the level's content
        // is inserted.
        if (auto* line = ZQCCBNode::create("publish/Common/UI/vip_desclist.ccbi"))
            column.add(line, showPrivilege(*line, "desc_listunit", format(privilege->des(), granted->content())));
        column.skip(kGap);
    }
}

void CharacterVip_DetailView::recharge()
{
    // After this call only the CGame singleton is used, so nothing below depends on this popup.
    close();
    CGame::Instance()->ClosePopup(kRechargeView); // the player may have come from that screen
    CGame::Instance()->ShowPopup(kRechargeView);
}
