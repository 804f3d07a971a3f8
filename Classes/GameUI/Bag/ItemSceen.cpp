/*
 * Describes one item, with details that depend on its kind. init() gets the item's id from the
 * ItemManager, along with whether to hide the "confirm" button. showItem() then adds the rating
 * and value of the whole piece for a fragment, or the required level and the remaining days for
 * any other item.
 */
#include "GameUI/Bag/ItemSceen.h"

#include "Base/TextIds.h"
#include "engine/text/bitmap_label.h"
#include "Framework/CGame.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/EquipValue.h"
#include "GameUI/common/Marks.h"
#include "Model/equip.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/ItemManager.h"

using namespace engine;

bool ItemSceen::init()
{
    if (!loadScene("publish/Common/UI/xiangqing_daoju.ccbi"))
        return false;
    bind("closebtn", &Screen::close);
    placeButton("confirm", kWideButton, kTextOk, &Screen::close, ButtonLook::Gold);

    auto [id, hideConfirm] = ItemManager::Instance()->getItemDetailViewData();
    auto* info = ItemManager::Instance()->getItemInfo(id);
    if (!info) {
        // An unknown id is logged, and the popup stays open without a description. Both closing
        // buttons are already connected.
        flaw("cannot find item info for id: %u", id);
        return true;
    }
    scene()->setChildVisible("confirm", !hideConfirm);
    if (hideConfirm)
        setButtonRow(*scene(), false);
    showItem(*info);
    return true;
}

void ItemSceen::showItem(const item::iteminfo& info)
{
    auto& card = *scene();
    if (info.listtype() == kFragments) {
        node<BitmapLabel>("itemname").setFontFile("publish/font/zhuangbei_name.fnt");
        card.setChildVisible("suipianFlag", true);
        // For a fragment, this parameter holds the id of the equipment that it belongs to.
        showWhole(int(info.usescriptparam2()));
    } else {
        showLimits(info);
    }
    card.setSprite("itemimg", ItemManager::Instance()->getSmallIconFullPath(int(info.id())));
    card.setLableBMFont("itemname", info.name());
    // A visible rating leaves the name 300 instead of 360 in width. So showWhole(), which makes
    // the rating visible, has to run before this line.
    card.fitChildWidth("itemname", node("pinjiccb").isVisible() ? 300 : 360);
    showRichText(card, "descNode", info.desc());
}

void ItemSceen::showWhole(int equipId)
{
    auto* whole = EquipManager::Instance()->getEquipInfo(equipId);
    if (!whole)
        return;
    showRating(*scene(), "pinjiccb", int(whole->quality2()));
    scene()->setChildVisible("pinjiccb", true);
    showOrHide(*scene(), "typenum", EquipValue(*whole).line());
}

void ItemSceen::showLimits(const item::iteminfo& info)
{
    constexpr int kDay = 86400;
    // Level 1 isn't worth mentioning, since it excludes nobody.
    if (info.level() > 1)
        showOrHide(*scene(), "itemlevel", format("%d%s", info.level(), StringManager::GetString(kTextLevelRequired)));
    // Zero means that the item doesn't expire.
    if (info.timeoutvalue() == 0)
        return;
    // Here, timeoutvalue is a point in time in seconds. Parts of a day are dropped: 200000 seconds
    // left show as 2 days.
    int64_t days = (int64_t(info.timeoutvalue()) - CGame::Instance()->GetTime()) / kDay;
    scene()->setLableTTF("usetime", format("%d%s", days, StringManager::GetString(kTextDurationDays)));
    scene()->setChildVisible("timePanelNode", true);
}
