#include "GameUI/common/CombatPowerView.h"

#include "Base/TextIds.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/CGame.h"

using namespace engine;

static constexpr int kCombatPowerTag = 5321;
// Leaves room for the ResultTip in the middle, which often says why the power has changed.
static constexpr Point kBelowResults { 0, -140 };

bool CombatPowerView::init(ECOMBATPOWERTYPE type, int value)
{
    setTag(kCombatPowerTag);
    // The game's screens are moved by getScreenScale(), to fit this device. This node isn't part of a screen, so it has
    // to add the same offset.
    setPosition(CGame::Instance()->getScreenScale() + kBelowResults);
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
