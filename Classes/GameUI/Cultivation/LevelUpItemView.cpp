/*
 * Lets the player use experience items on a general and shows what was gained. The buttons pass an
 * item id and a count to the YuanManager, and showCCBResult() displays the experience and levels
 * that come back. The counts are redrawn when the bag is synchronised.
 */
#include "GameUI/Cultivation/LevelUpItemView.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/GeneralActions.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

// The items' ids are consecutive, so an index from 0 to 2 gives 4445001 to 4445003.
static constexpr int kExpItems = 3, kFirstExpItem = 4445001;

bool LevelUpItemView::init()
{
    if (!initCCBRoot("publish/Common/UI/jingyandaoju_layer.ccbi"))
        return false;
    YuanManager::Instance()->initFromGeneralMgr();
    for (int i = 0; i < kExpItems; ++i) {
        // The callbacks run long after the loop, so they hold copies of `i` and `count`. For `i` =
        // 1, "btn_02" uses one item 4445002 and "btn_102" uses ten.
        auto use = [i](int count) { return [=] { YuanManager::Instance()->item2LevelUp(kFirstExpItem + i, count); }; };
        bind({ { format("btn_0%d", i + 1), use(1), kTouchUp }, { format("btn_10%d", i + 1), use(10), kTouchUp } });
    }
    bind(
        { { "btn_close", &Screen::close, kTouchUp }, { "btn_chuangong", &LevelUpItemView::onClickExpItem, kTouchUp } });
    listen({ ZQCMD_SC_USERBAG_SYN }, &Screen::refresh);
    listen({ kBackInGame }, [this] { showCCBResult(false, 0, 0); }); // clears a result from before the reconnect
    showCCBResult(false, 0, 0);
    return true;
}

void LevelUpItemView::refresh()
{
    for (int i = 0; i < kExpItems; ++i) {
        auto [item, exp] = GlobalManager::Instance()->getExpItemEffect(i);
        // The two names count differently: item 0 fills "item_num_01" but "exp0".
        getLabel(format("item_num_0%d", i + 1), InventoryManager::Instance()->getItemTotalOverlap(item));
        getLabel(format("exp%d", i), format("+%d", exp));
    }
}

void LevelUpItemView::showCCBResult(bool show, int gained, int levels)
{
    scene()->setChildVisible("ccb_result", show);
    if (!show)
        return;
    getLabelBM("font_str", format("%s+%d", StringManager::GetString(kTextExperience), gained));
    getLabelBM("level_str", format("%s+%d", StringManager::GetString(kTextLevelsGained), levels));
    // Hides the line about levels if the experience wasn't enough for a new one.
    scene()->setChildVisible("level_str", levels > 0);
    playAnim(getNode("ccb_result"), "Default Timeline");
}

void LevelUpItemView::onClickExpItem()
{
    if (!GeneralActions::isOpen(kTeachingFeature))
        return;
    // The next popup is about the general whose details were opened last, which may have been a teacher's.
    GeneralActions::choose(YuanManager::Instance()->getGeneralID(), kDetailOfGeneral);
    YuanManager::Instance()->setFrom(kCultivatedFromDetail);
    CGame::Instance()->ShowPopup(kTeachingView, true);
}
