#include "GameUI/pve/BoxScene.h"

#include "GameUI/common/Arrange.h"
#include "ModelManager/Pictures.h"

bool BoxScene::init()
{
    if (!loadScene("publish/Common/UI/xiangqing_daoju.ccbi"))
        return false;
    bind("closebtn", &Screen::close);
    placeButton("confirm", kWideButton, STR_CONST(152), &Screen::close, ButtonLook::Gold);
    scene()->setLableBMFont("itemname", STR_CONST(312));
    scene()->setSprite("itemimg", Pictures::goodsIcon("D_ITEM_4411002"));
    showRichText(*scene(), "descNode", StringManager::GetString(STR_CONST(313)));
    return true;
}
