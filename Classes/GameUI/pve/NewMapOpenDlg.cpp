/*
 * Looks up the title of the chapter that comes next, then starts the animations that unroll the
 * scroll.
 */
#include "GameUI/pve/NewMapOpenDlg.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/action/actions.h"
#include "Extensions/ZQNumberTo.h"
#include "ModelManager/campaign/PveManager.h"

using namespace engine;

bool NewMapOpenDlg::init()
{
    if (!loadScene("publish/Common/UI/pve_tip.ccbi"))
        return false;
    auto* campaign = PveManager::Instance();
    // Indexes start at 0 but titles at 1: if the current index is 2, the section with index 3 is
    // announced as chapter 4. After the last chapter there is no next one, and the label keeps its
    // text.
    if (auto* next = campaign->getSectionInfo(campaign->getCurrentSectionIndex() + 1))
        scene()->setLableTTF("msg",
            StringManager::Format(
                kTextChapterTitle, ZQStringTool::GetChineseNumByDoubleDigit(next->m_index + 1), next->m_name));
    bind("action_btn", &Screen::close);
    playScrollAni();
    return true;
}

void NewMapOpenDlg::playScrollAni()
{
    constexpr float kSeconds = 0.6f;
    scene()->runAnimationByName("scroll");
    node("progress").runAction(ZQNumberFromTo::create(kSeconds, 0, 100));
    node("rightScroll").setPosition(-211, 3);
    // The roll moves 480 to the right in the same 0.6 seconds in which the progress goes from 0 to
    // 100. With different times, the two would drift apart.
    node("rightScroll").runAction(MoveTo::create(kSeconds, { 269, 3 }));
}
