// The panel of the daily missions. It shows the day's score on a bar with reward boxes, and a list of missions below.

#include "engine/base/format.h"
#include "Extensions/ZQGraySprite.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/ExpBar.h"
#include "GameUI/common/Hub.h"
#include "GameUI/common/Placeholders.h"
#include "Model/activity.pb.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/activities/DailyTaskManager.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/things/TreasureManager.h"
#include "network/commands/Replies.h"
#include "network/protocol/DailyMissionMessages.h"

using namespace engine;

namespace {

DailyTaskManager* missions()
{
    return DailyTaskManager::Instance();
}

// Keeps no mission data of its own and reads everything from the manager. Selecting the panel
// sends a request, and the reply triggers `refresh`. The reply to a collected reward redraws only
// the boxes, so the list of missions isn't reloaded.
class DailyTaskView : public HubPanel {
public:
    bool init() override;
    void refresh() override;
    void SelectCallBackFunc() override { missions()->sendRequestDailyTaskInfo(); }

private:
    // The scene has the members box0 to box4, and score0 to score4 for their labels.
    static constexpr int kShownBoxes = 5;

    static void fillMission(SceneCell& row, int index);
    static void onBoxClicked(int box);
    void showBoxes();
    void showBox(int box);

    // A member, so that the sheet is loaded before `init` opens the scene, and is held for as long
    // as the panel exists.
    LoadedSheets m_sheet { "publish/ui/youli/mrmb.plist" };
};

bool DailyTaskView::init()
{
    if (!loadScene("publish/ui/youli/mrmb.ccbi"))
        return false;
    showList<SceneCell>("tasktable",
        { .file = "publish/ui/youli/mrmb_list.ccbi",
            .cellSize = { 604, 187 },
            .order = TableView::BottomUp,
            .count = [] { return missions()->getMyTaskCount(); },
            .fill = fillMission });
    listen({ ZQCMD_CSC_DAILYMISSION_QUERY }, &Screen::refresh);
    listen({ ZQCMD_CSC_DAILYMISSION_GETAWARD }, &DailyTaskView::showBoxes);
    return true;
}

void DailyTaskView::refresh()
{
    scene()->setLableTTF("curScore", missions()->getCurScore());
    scene()->setLableTTF("targetScore", format("/%d", missions()->getTotalScore()));
    // The bar is measured against the score of the final box, not against the total in the label.
    // The boxes are placed on the same scale, so the bar reaches a box when the player has its
    // score.
    scene()->setProgress("scoreProgressBar", ExpBar::percent(missions()->getCurScore(), missions()->getFinalBoxScoe()));
    showBoxes();
    reloadList("tasktable");
}

void DailyTaskView::showBoxes()
{
    const float left = node("score_left").getPosition().x, right = node("score_right").getPosition().x;
    const int finalScore = missions()->getFinalBoxScoe();
    for (int box = 0; box < kShownBoxes; ++box) {
        // Without a final score there is no scale to place the boxes on, and the division below
        // would be by zero. So all boxes are hidden.
        auto* detail = finalScore > 0 ? missions()->getTaskRewardDetail(box) : nullptr;
        for (auto& member : { format("box%d", box), format("score%d", box) }) {
            scene()->setChildVisible(member, detail);
            // Box and label share a position between the two end markers. With markers at 100 and
            // 500 and a final score of 100, a box for 25 points is placed at 200.
            if (detail)
                scene()->setChildPosX(member, left + float(detail->score()) * (right - left) / float(finalScore));
        }
        if (detail) {
            scene()->setLableTTF(format("score%d", box), detail->score());
            showBox(box);
        }
    }
}

void DailyTaskView::showBox(int box)
{
    auto& file = place(
        format("box%d", box), "publish/ui/youli/mrmb_baoxiang.ccbi", { { "boxBtn", [box] { onBoxClicked(box); } } });
    const auto state = missions()->getAwardBitStatus(box);
    file.setChildVisible("taskbox_new", state == DailyTaskManager::kReached);
    file.setChildVisible("taskbox_gained", state == DailyTaskManager::kCollected);
    // Only a box that hasn't been reached gets the grey picture. For the other states no sprite is
    // created, so the block below, which uses it, must not run.
    auto* grey = state == DailyTaskManager::kNotReached ? ZQGraySprite::create() : nullptr;
    if (fillPlaceholder(file, "taskbox_icon", grey)) {
        grey->initWithFrameName("mrmb_icon1.png");
        grey->setAnchorPoint({ 0, 0 });
        grey->setGray(true);
    }
}

void DailyTaskView::onBoxClicked(int box)
{
    // The state is read at the press, not when the box was drawn, so a box that has been collected
    // meanwhile doesn't send another request. Boxes in the other states show a preview of their
    // contents.
    if (missions()->getAwardBitStatus(box) == DailyTaskManager::kReached)
        return missions()->sendRequestGainReward(box);
    if (auto* detail = missions()->getTaskRewardDetail(box)) {
        // The popup is opened by its id alone, so its contents must be set beforehand.
        TreasureManager::Instance()->setGiftBoxData(kAwardList, detail->ref_id());
        CGame::Instance()->ShowPopup(kGiftPreviewView);
    }
}

void DailyTaskView::fillMission(SceneCell& row, int index)
{
    // The row number is a place in the sorted list, not a mission id. A row without a mission is
    // hidden, and is shown again when it's filled with one.
    const int id = missions()->getTaskIdBySortedIndex(index);
    auto* mission = missions()->getDailyTaskById(id);
    auto& file = *row.scene();
    file.setVisible(mission);
    if (!mission)
        return;
    const int target = mission->count(), progress = missions()->getTaskCurProgress(id);
    // Progress beyond the target is capped in the text: 7 of 5 is shown as (5/5).
    file.setLableTTF("task_name", format("%s(%d/%d)", mission->name(), std::min(progress, target), target));
    file.fitChildWidth("task_name", 440);
    file.setLableTTF("task_desc", mission->desc());
    file.setLableTTF("task_finalScore", mission->score());
    file.setSprite("task_icon", missions()->getTaskIconFullPath(id));
    // Exactly one of the two nodes is visible. A mission with a target of 0 counts as finished
    // from the start.
    file.setChildVisible("qianwangNode", progress < target);
    file.setChildVisible("finishedNode", progress >= target);
    // The button lets touches through, so that a drag that starts on it can still scroll the list.
    file.setBtnSwallEvent("taskbtn_light", false);
    // `url` holds the number of a feature as text; `atoi` turns text without a leading number into
    // 0. The number is copied into the function, which therefore doesn't depend on the mission's
    // data later.
    row.bind("taskbtn_light",
        [feature = atoi(mission->url().c_str())] { ButtonManager::Instance()->openOrTellWhyNot(feature); });
}

}

void addDailyMissions()
{
    activityPanel(kDailyMissionsPanel) = { .create = [](int) { return make<DailyTaskView>(); } };
    onReply(&DailyTaskManager::parseDailyTaskInfo);
    onReply(&DailyTaskManager::parseDailyTaskGainRewardResult);
    // The activity screen listens for the same command and then refreshes its icons.
    onCommand(ZQCMD_CSC_DAILYMISSION_ALL_AWARD_COLLECTED, [] { missions()->setRedHintStatus(false); });
}
