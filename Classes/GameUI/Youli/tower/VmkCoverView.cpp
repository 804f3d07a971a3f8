/*
 * Shows the player's progress in the tower and starts or continues a climb. On entering, the cover
 * asks the server for the progress, and until the answer arrives the progress text is hidden and
 * the start button disabled. The start button either plays at once or opens VmkFloorDialog, and
 * both ways end in VermoskaManager::play() with the number of floors to skip.
 */
#include "GameUI/Youli/tower/VmkCoverView.h"

#include "Base/TextIds.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Placeholders.h"
#include "ModelManager/adventures/VermoskaManager.h"
#include "ModelManager/NoticeManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

bool VmkCoverView::init()
{
    if (!loadScene("publish/ui/youli/yl_vmk_view.ccbi"))
        return false;
    scene()->setPosition(0, 0);
    bind({ { "button", onStartButtonAction }, { "action_btn", [] { VermoskaManager::Instance()->queryRank(); } },
        { "btn_exchange", [] { VermoskaManager::Instance()->onExgList(); } } });
    scene()->setLableBMFont("cmpBtnWenzi", kTextRanking);
    scene()->setChildVisible("yl_vmk_view_dialog", false);
    // Disabled until it's known whether the player can climb the tower again today.
    scene()->setBtnEnable("button", false);
    fillPlaceholder(*scene(), "exchange_mark", NoticeManager::createTagByType(kRedDot));
    listen({ ZQCMD_QUERY_PROGRESS }, &VmkCoverView::setProgress);
    listen({ ZQCMD_SC_ACTIVITYS_SYN }, [this] { // also arrives on a new day, which allows new climbs
        // The text becomes visible only after the first answer. Before that, this message must not
        // enable the start button on progress that isn't known yet.
        if (node("yl_vmk_view_dialog").isVisible())
            setProgress();
    });
    listen({ ZQCMD_SC_USERBAG_SYN, ZQCMD_VMK_EXCHANGE, ZQCMD_VMK_EXCHANGE_QUERY, ZQCMD_VMK_RANK_REWARD },
        &VmkCoverView::updateExgTip);
    return true;
}

void VmkCoverView::onEnter()
{
    SceneOwner::onEnter();
    scene()->runAnimationByName("appear");
    VermoskaManager::Instance()->queryProgress();
    // Sets the mark from what is known now. The listeners correct it when newer data arrives.
    updateExgTip();
}

void VmkCoverView::setProgress()
{
    auto& run = VermoskaManager::Instance()->getProgress();
    // A climb that stands on floor 7 gives the text for being on a floor, filled with 7. The
    // result becomes the last part of the longer text below.
    const auto state = StringManager::Format(run.inRun ? kTextOnFloor : kTextStairsWaiting, run.floor);
    const auto text = StringManager::Format(
        kTextTowerProgress, run.usedTimes, run.remainTimes, run.infoValue1, run.infoValue2, state);
    const auto room = scene()->getChildContentSize("yl_vmk_view_text");
    fillPlaceholder(*scene(), "yl_vmk_view_text", ZQText::Create(text, int(room.width), 22, kInk))
        ->setPosition(0, room.height);
    scene()->setLableBMFont("label", run.inRun ? kTextContinue : kTextStart);
    // Also tells the listener for activities that the progress is known.
    scene()->setChildVisible("yl_vmk_view_dialog", true);
    scene()->setBtnEnable("button", true);
}

void VmkCoverView::updateExgTip()
{
    scene()->setChildVisible("exchange_mark", VermoskaManager::Instance()->hasExgOrAward());
}

void VmkCoverView::onStartButtonAction()
{
    auto* tower = VermoskaManager::Instance();
    // A climb under way continues, and with jumpFloors at 0 or 1 there is nothing to choose, so
    // both play without skipping. With jumpFloors at 6 and no climb, the dialog asks first.
    if (tower->getProgress().inRun || tower->getProgress().jumpFloors <= 1)
        tower->play(0);
    else
        CGame::Instance()->ShowPopup(kTowerFloorView);
}

bool VmkFloorDialog::init()
{
    if (!loadScene("publish/Common/UI/main_01.ccbi"))
        return false;
    auto* tower = VermoskaManager::Instance();
    auto& run = tower->getProgress();
    // Copies the number of floors, so the button skips as many as the text below promises, even if
    // the progress changes while the dialog is open.
    bind({ { "closebtn", &Screen::close }, { "main_01_floor_bt1", [this] { start(0); } },
        { "main_01_floor_bt2", [this, floors = run.jumpFloors] { start(floors); } } });
    scene()->setLableTTF(
        "main_01_floor_2", StringManager::Format(kTextStartOnFloor, run.jumpFloors, run.jumpStartFights));
    Cost::showPrice(*scene(), "main_01_money", tower->getJumpMoney());
    return true;
}

void VmkFloorDialog::start(int floorsToSkip)
{
    // After close(), only the parameter is used and no member, so it doesn't matter whether the
    // dialog still exists.
    close();
    VermoskaManager::Instance()->play(floorsToSkip);
}
