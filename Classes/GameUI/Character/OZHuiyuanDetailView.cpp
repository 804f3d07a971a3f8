/*
 * Presents two memberships, with a purchase button, a list of advantages and gift box icons. The
 * whole view is filled once in init() and has no refresh of its own, so the button texts and the
 * choice of request reflect the membership at the time of opening. Purchases go out through the
 * VipManager after the popup has closed, and a tap on a gift icon opens a preview on top.
 */
#include "GameUI/Character/OZHuiyuanDetailView.h"

#include "Base/TextIds.h"
#include "engine/action/actions.h"
#include "engine/base/format.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "GameUI/Character/PrivilegeLine.h"
#include "GameUI/common/ScrollColumn.h"
#include "GameUI/common/ThingIcon.h"
#include "ModelManager/Character.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/things/TreasureManager.h"
#include "ModelManager/VipManager.h"

using namespace engine;

// Returns a name such as "Privilege One:". There are texts only for the numbers up to ten, so later privileges have no
// name.
static std::string nameOfMemberPrivilege(int index)
{
    constexpr int kNumerals = 10;
    if (index >= kNumerals)
        return "";
    // The numeral texts need consecutive ids: index 2 takes kTextOne + 2, the third numeral.
    return format("%s%s:", StringManager::GetString(kTextPerk), StringManager::GetString(kTextOne + index));
}

static void previewMemberGift(int itemId)
{
    // ShowPopup() gets only a view id, so the item is handed over through the TreasureManager and
    // has to be stored first.
    TreasureManager::Instance()->setGiftBoxData(kBoxItem, itemId);
    CGame::Instance()->ShowPopup(kGiftPreviewView);
}

bool OZHuiyuanDetailView::init()
{
    if (!loadScene("publish/Common/UI/vip_cj_tequan.ccbi"))
        return false;
    bind("closebtn", &Screen::close);
    scene()->setLableBMFont("titlename", kTextMembership);
    showOffers();
    showPrivileges();
    const auto super = GlobalManager::Instance()->getSuperHuiyuanGiftBox();
    const auto ordinary = GlobalManager::Instance()->getHuiyuanGiftBox();
    // The super membership's boxes start at giftNode1 and the ordinary one's at giftNode3, so each
    // pair has two holders to itself.
    showGiftBoxes({ super.first, super.second }, 1);
    showGiftBoxes({ ordinary.first, ordinary.second }, 3);
    return true;
}

void OZHuiyuanDetailView::showOffers()
{
    auto* me = Character::Instance();
    // One switch governs both offers, so they appear or disappear together.
    for (auto* part : { "pay1btn", "pay1label", "pay2btn", "pay2label" })
        scene()->setChildVisible(part, me->getIsHuiyuanShow(4));
    // An ordinary member sees "renew" on pay1 and "become" on pay2, and pay2 then sends the
    // upgrade request. A super member sees "renew" on both, and pay2 sends the normal request, as
    // it does for a player with no membership.
    const bool super = me->getSuperHuiyuan(), upgrades = me->getHuiyuan() && !super;
    offer("pay1", super || me->getHuiyuan(), kTextMember, [] { VipManager::Instance()->requestOZhuiyuanPay_normal(); });
    offer("pay2", super, kTextSuperMember, [upgrades] {
        auto* vip = VipManager::Instance();
        upgrades ? vip->requestSuperHuiyuanPay_forOZhuiyuan() : vip->requestSuperHuiyuanPay_normal();
    });
}

// Sets up a button that buys a membership. A tap closes this popup, and a moment later sends the request. The popup no
// longer exists by then, so the timer runs on the scene.
void OZHuiyuanDetailView::offer(
    const std::string& name, bool isHeld, STR_CONST membership, const std::function<void()>& request)
{
    scene()->setLableBMFont(name + "label",
        StringManager::GetString(isHeld ? kTextRenew : kTextBecome) + StringManager::GetString(membership));
    // Keeps the text 30 units narrower than its button. The text has to be set before it's fitted.
    scene()->fitChildWidth(name + "label", scene()->getChildContentSize(name + "btn").width - 30);
    // `request` refers to a temporary that ends with the call in showOffers(), so the handler
    // captures a copy.
    bind(name + "btn", [this, request] {
        ZQSceneManager::Shared()->CurrScene()->runAction(Sequence::create(Delay::create(0.2f), Call::create(request)));
        close();
    });
}

void OZHuiyuanDetailView::showPrivileges()
{
    auto* globals = GlobalManager::Instance();
    ScrollColumn column(node<ScrollView>("vipcontent"));
    for (int index = 0; index < globals->getHuiyuanTequanDescLen(); ++index) {
        auto* line = ZQCCBNode::create("publish/Common/UI/vip_cj_tequan_list.ccbi");
        // A line that fails to load is left out, but the later ones keep their numbers, since the
        // name depends on `index`.
        if (!line)
            continue;
        line->setLableTTF("tequan_name", nameOfMemberPrivilege(index));
        // The name's width is known only once its text is set, and it determines where the
        // description goes.
        line->setChildPosX("tequan_desNode", line->getChildContentSize("tequan_name").width);
        column.add(line, showPrivilege(*line, "tequan_desNode", globals->getHuiyuanTequanDesc(index)));
    }
}

void OZHuiyuanDetailView::showGiftBoxes(std::initializer_list<int> itemIds, int firstHolder)
{
    // `holder` advances only when an icon is placed, so unused ids leave no hole: { 0, 57 } with
    // firstHolder 1 puts item 57 in giftNode1.
    for (int holder = firstHolder; int id : itemIds) {
        auto* icon = id > 0 ? ThingIcon::create(kGiftIcon, { kIconItem, id }) : nullptr;
        if (!icon)
            continue;
        icon->bind(this, { { kGiftIcon.button, [id] { previewMemberGift(id); } } });
        fillPlaceholder(*scene(), format("giftNode%d", holder++), icon);
    }
}
