/*
 * Fills an item popup with a fixed title, icon and hint. All of it happens in `init`, because
 * nothing depends on the chest that was tapped, and both buttons just close the popup.
 */
#include "GameUI/pve/BoxScene.h"

#include "Base/TextIds.h"
#include "GameUI/common/Arrange.h"
#include "ModelManager/Pictures.h"

bool BoxScene::init()
{
    if (!loadScene("publish/Common/UI/xiangqing_daoju.ccbi"))
        return false;
    bind("closebtn", &Screen::close);
    placeButton("confirm", kWideButton, kTextOk, &Screen::close, ButtonLook::Gold);
    scene()->setLableBMFont("itemname", kTextMysteryChest);
    scene()->setSprite("itemimg", Pictures::goodsIcon("D_ITEM_4411002"));
    showRichText(*scene(), "descNode", StringManager::GetString(kTextMysteryChestHint));
    return true;
}
