#include "GameUI/common/CombatPowerView.h"

#include "Base/TextIds.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/CGame.h"

using namespace engine;

static constexpr int kCombatPowerTag = 5321;
static constexpr Point kBelowResults { 0, -140 }; // a ResultTip in the middle often says what brought the power

bool CombatPowerView::init(ECOMBATPOWERTYPE type, int value)
{
    setTag(kCombatPowerTag);
    setPosition(CGame::Instance()->getScreenScale() + kBelowResults); // it stands in the scene, not in a view
    auto* headline = ZQCCBNode::create("publish/Common/UI/jieguo_wenzi_donghua.ccbi");
    if (!headline)
        return true;
    headline->setPosition(320, 480);
    addChild(headline, getZOrder() + 10);
    headline->setChildVisible("resulttip", false);
    headline->setChildPosY("resultcontent", headline->getChildContentSize("band").height / 2);
    headline->with<BitmapLabel>("resultcontent", [&](BitmapLabel& label) {
        bool rose = type == kPowerRose;
        label.setFontFile(rose ? "publish/font/qianghua_jieguo_01.fnt" : "publish/font/qianghua_jieguo_03.fnt");
        label.setString(format(rose ? "%s +%d" : "%s -%d", StringManager::GetString(kTextCombatPower), value));
    });
    headline->setAnimationCompletedCallback([this](ZQCCBNode*, const std::string&) { removeFromParent(); });
    headline->runAnimationByName("Default Timeline");
    return true;
}
