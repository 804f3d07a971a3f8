// The panel of the treasure bowl, the list of rewards for damage, and the result of a fight.

#include "Base/TextIds.h"
#include "Battle/BattleExits.h"
#include "engine/ui/scroll_view.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/ScrollColumn.h"
#include "Model/activity.pb.h"
#include "Model/stage.pb.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/TreasureBowlManager.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"
#include "ModelManager/adventures/YouliManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/Pictures.h"
#include "network/commands/Replies.h"
#include "network/protocol/ActivityRecords.h"
#include "network/protocol/GodGeneralMessages.h"

using namespace engine;

namespace {

TreasureBowlManager* treasureBowl()
{
    return TreasureBowlManager::Instance();
}

// The panel and the badge both use this, so they show the same number, and it's never negative.
int bowlFightsLeft()
{
    return std::max(0, treasureBowl()->getLastCount());
}

// Draws what TreasureBowlManager holds. init draws the stored state at once, and initData runs
// again after each of the commands it listens to. Selecting the panel requests fresh data, whose
// reply ends up in initData, too.
class TreasureBowlView : public HubPanel {
public:
    bool init() override;
    void SelectCallBackFunc() override;

private:
    // Looks the stage up again at each call, because a reply may change the stage. The result is
    // null if there's no row for the current id, and callers have to check that.
    static const stage::stageinfo* stageRow()
    {
        return PveManager::Instance()->getStageById(treasureBowl()->getStageID());
    }
    void initData();
};

bool TreasureBowlView::init()
{
    if (!loadScene("publish/ui/youli/yl_jbp.ccbi"))
        return false;
    scene()->setLableBMFont("label", kTextStart);
    // The first button needs no check of its own, because initData disables it when no fights are
    // left. kTreasureBowlView is the id of the popup with the rewards and not of this panel, which
    // the hub creates through adventureMode.
    bind({ { "button", [] { treasureBowl()->sendRequestChanllenge(); }, kTouchUp },
        { "btn_show_list", [] { CGame::Instance()->ShowPopup(kTreasureBowlView); }, kTouchUp } });
    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_ACTIVITYS_SYN, ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFO },
        &TreasureBowlView::initData);
    initData();
    // Has to come after initData, which makes the general visible. The next call of initData shows
    // the general again.
    if (stageRow()) // hides the general of the last visit, because the server's reply may name another one
        scene()->setChildVisible("sprite_general", false);
    return true;
}

void TreasureBowlView::SelectCallBackFunc()
{
    treasureBowl()->sendRequestOpen();
    // A fight's result waits in the manager until the panel is selected again. Without a new
    // result, this does nothing.
    treasureBowl()->maybeShowResult();
}

void TreasureBowlView::initData()
{
    auto* player = Character::Instance();
    auto& file = *scene();
    // Read once, so that the label, the button and the "all_used" message agree. Since it can't be
    // below zero, either the button is enabled or the message is visible.
    const int left = bowlFightsLeft();
    file.setLableTTF("label_silver", player->getSilverString());
    file.setLableTTF("label_jing", format("%d/%d", player->getEnergy(), player->getEnergyMax()));
    file.setLableTTF("label_already_count", treasureBowl()->getAlreadyCount());
    file.setLableTTF("label_last_count", left);
    file.setBtnEnable("button", left > 0);
    file.setChildVisible("all_used", left == 0);

    auto* row = stageRow();
    // Without a stage the counts above are still up to date; the general and the cost stay as they
    // were.
    if (!row)
        return;
    file.setSprite("sprite_general", Pictures::card(row->icon_key()));
    file.setChildVisible("sprite_general", true);
    // The price of a fight isn't in the stage's own row. The stage names a row in another table,
    // and if that's missing, the label keeps its text.
    if (auto* cost = PveManager::Instance()->getDepleteById(row->deplete_id()))
        Cost::showPrice(file, "label_jing_cost", int(cost->energy()));
}

class TreasureBowlPopup : public Screen {
public:
    bool init() override
    {
        constexpr float kStepHeight = 40;
        if (!loadScene("publish/ui/youli/yl_jbp_shuoming.ccbi"))
            return false;
        bind({ { "btn_ok", &Screen::close, kTouchUp }, { "btn_close", &Screen::close, kTouchUp } });
        ScrollColumn column(node<ScrollView>("scroll_view"));
        for (auto& step : VuzudIVArevovu::Instance()->getActivityListDat().jbpbonus()) {
            // A line that can't be created is skipped before anything is added to the column, so
            // it leaves no gap.
            if (auto* line = ZQCCBNode::create("publish/ui/youli/yl_jbp_step.ccbi")) {
                line->setLableTTF("damage", format("%s %d", StringManager::GetString(kTextDamage), step.damage()));
                line->setLableTTF(
                    "bonus", format("%s %d", StringManager::GetString(kTextDamageBonus), step.basebonus()));
                column.add(line, kStepHeight);
            }
        }
        return true;
    }
};

// Reads the numbers from the manager when it opens, so battleComplete has to have stored them
// before. maybeShowResult keeps to this order.
class TreasureBowlResultView : public Screen {
public:
    bool init() override
    {
        if (!loadScene("publish/ui/youli/yl_jbp_tip.ccbi"))
            return false;
        bind({ { "btn_ok", &Screen::close, kTouchUp }, { "btn_close", &Screen::close, kTouchUp } });
        scene()->setLableBMFont("label_hurt", treasureBowl()->getHurtCount());
        scene()->setLableBMFont("label_silver", treasureBowl()->getSilverCount());
        return true;
    }
};

}

void addTreasureBowl()
{
    adventureMode(kTreasureBowlAdventure) = { .panel = [] { return make<TreasureBowlView>(); },
        .badge = [] { return HubBadge { bowlFightsLeft() }; } };
    ViewRegistry::add<TreasureBowlPopup>(kTreasureBowlView);
    ViewRegistry::add<TreasureBowlResultView>(kTreasureBowlResultView);
    featureHooks().activityCounts[kTreasureBowlAdventure] = [](const CProto::stActivityData& day, int) {
        treasureBowl()->setCounts(day.usedCount, day.totalCount - day.usedCount);
    };
    // Runs when a fight in the treasure bowl ends, whether it was won or lost, as the argument is
    // ignored. If no result has been received, nothing is stored, so no popup follows. Otherwise
    // the popup appears when the panel is next selected.
    battleExit(CProto::eBattleType::treasureBowl).tell = [](bool) {
        if (auto* result = ResultManager::Instance(); result->getHasReceived())
            treasureBowl()->battleComplete(result->getTotalDamage(), result->getRewardMoney());
    };
    onReply(&TreasureBowlManager::parseOpen);
}
