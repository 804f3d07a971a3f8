/*
 * Sets up the defeat popup from a table that ties each button to a follow-up. init() takes one
 * BattleEnd, binds every button to follow(), and hides the groups that isOfferedOnDefeat()
 * rejects. While the popup is on stage, closing through CGame is disabled, so a follow-up is the
 * way out.
 */
#include "GameUI/Battle/FailDlg.h"

#include "Battle/BattleMovie.h"
#include "Framework/CGame.h"
#include "GameUI/Battle/FollowUps.h"
#include "GameUI/Battle/ResultParts.h"
#include "GameUI/common/Arrange.h"

namespace {

// The two buttons for Close have no group and so are never hidden. The player can always leave.
constexpr struct {
    const char* button;
    FollowUp action;
    const char* group = nullptr; // the node that is hidden if the follow-up isn't offered
} kDefeatButtons[] = {
    { "replay", FollowUp::Replay, "grp_replay" },
    { "again", FollowUp::Again, "grp_again" },
    { "close", FollowUp::Close },
    { "closebtn", FollowUp::Close },
    { "equip", FollowUp::Equipment, "grp_equip" },
    { "partten", FollowUp::Formation, "grp_partten" },
    { "jiejie", FollowUp::Enchantment, "grp_jiejie" },
    { "practise", FollowUp::Practice, "grp_practise" },
};

}

bool FailDlg::init()
{
    if (!loadScene("publish/Common/UI/js_shibai_ac.ccbi"))
        return false;
    auto* result = ResultManager::Instance();
    const auto end = BattleEnd::last();
    if (end.lost && !gradeWord(result->getResultFlag()).empty())
        scene()->setLableBMFont("title", gradeWord(result->getResultFlag()));
    scene()->setChildVisible("grp_reputation", end.type == CProto::eBattleType::arena);
    scene()->setLableBMFont("reputation", result->getReputation());

    for (auto& [button, action, group] : kDefeatButtons) {
        // Copies the action into the handler, which outlives this loop.
        bind(button, [chosen = action] { follow(chosen); });
        if (group)
            scene()->setChildVisible(group, isOfferedOnDefeat(action, end));
    }
    // Stands in for the advice at low levels. Equipment is among the first advice offered, from
    // level 11, so level 10 sees "comfort" and level 11 doesn't.
    scene()->setChildVisible("comfort", !isOfferedOnDefeat(FollowUp::Equipment, end));
    // Both rows are centred only after the loop has settled which groups are visible.
    centreVisible(*scene(), { "grp_equip", "grp_partten", "grp_jiejie", "grp_practise" }, 132);
    centreVisible(*scene(), { "grp_replay", "grp_again", "grp_close" }, 182);
    return true;
}

void FailDlg::onEnter()
{
    Screen::onEnter();
    // onExit() must undo this, or closing would stay disabled after the popup has gone.
    CGame::Instance()->setCloseEnable(false);
}

void FailDlg::onExit()
{
    Screen::onExit();
    BattleMovie::Instance()->setInBattle(false);
    CGame::Instance()->setCloseEnable(true);
}
