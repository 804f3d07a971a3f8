// Strengthening and refining equipment.

#include "Framework/SysMsgManager.h"
#include "Model/equip.pb.h"
#include "ModelManager/ReplyViews.h"
#include "ModelManager/things/EquipManager.h"
#include "tests/bag/bag_test.h"

namespace {

class WorkshopTest : public BagScreenTest {
protected:
    static constexpr int kRocket = 1000041; // an epic weapon of level 10 and grade 1

    // Each manager keeps its own note of the piece being worked on. Setting both lets one helper
    // open either view, and it must happen before the popup is built.
    void open(unsigned view)
    {
        bag().setStrengthenGridId(gridOf(kRocket));
        EquipManager::Instance()->setcurEquipGridID(gridOf(kRocket));
        game->ShowPopup(view);
    }
    // The message is parsed first, so that the lines are already stored when the screen is
    // notified.
    void pushLines(const std::vector<std::string>& texts) const
    {
        CProto::ZQCMD_SC_HIGHLIGHT_TIPSC message;
        for (auto& text : texts) {
            CProto::stHighlightMsgUnit line;
            line.message = text;
            message.lines.push_back(line);
        }
        SysMsgManager::Instance()->parseHightlightTip(message);
        announce(908);
    }
    // Sends the event straight to the control, so that a test can press twice in a row without a
    // step of PLAY in between.
    void press(const char* button) { engine::as<engine::Control>(shown(button))->sendEvents(engine::kTouchUpInside); }
    size_t childrenOf(const char* member) const { return top().node(member).getChildren().size(); }
};

}

TEST_F(WorkshopTest, TheResultWaitsForTheHammerAndShowsFourLines)
{
    open(kStrengthenView);
    // With the real reply suppressed, the lines and the 302 below are the only answer to the
    // press.
    PLAY("server ignore ITEM_OPER; wait 0.3");
    press("node_qianghua.button");
    pushLines({ "one", "two", "three", std::string(1000, 'x'), "five" });
    announce(302);
    // No time has passed since the press, so the hammer is still swinging and the result must be
    // held back.
    EXPECT_EQ(childrenOf("node_result"), 0u);
    PLAY("expect result1 one; expect result4 %s; not until text five", std::string(254, 'x'));
}

TEST_F(WorkshopTest, EachHammerTakesItselfAway)
{
    open(kStrengthenView);
    PLAY("wait 0.3");
    press("node_qianghua.button");
    press("node_qianghua.button"); // ignored, because the screen still processes the first press
    EXPECT_EQ(childrenOf("node_texiao"), 1u);
    announce(302);
    PLAY("wait 0.3");
    press("node_qianghua.button");
    // The reply allows another press while the first hammer is still playing, so for a moment
    // there are two.
    EXPECT_EQ(childrenOf("node_texiao"), 2u);
    // Two accepted presses lead from level 10 to 12. The ignored one would have made it 13.
    PLAY(R"(expect label_level_before "12 lvl"; wait 1)");
    EXPECT_EQ(childrenOf("node_texiao"), 0u);
}

TEST_F(WorkshopTest, RefiningSurvivesAStepThatNeedsNothingAndEndsWithAFullBar)
{
    // A requirement of 0 would be the divisor of the progress. It must be set before the view
    // opens and computes the bar.
    doctored(EquipManager::Instance()->getEquipGradeInfo(kWeapon, 4, 2)).set_refinevalue(0);
    open(kRefineView);
    PLAY("expect equipprogress 0%%");
    doctored(bag().getEquipDynamicDataById(kRocket)).set_equipgradelevel(10);
    announce(301);
    PLAY(
        R"(expect equipprogress 100%%; expect tolevel "10 grade"; not until member grp_cost; not until member progressnum)");
}

TEST_F(WorkshopTest, OnlyAcceptedMaterialsOfThisPieceFly)
{
    open(kRefineView);
    // The wait lets the effect of this real feeding disappear, so that the counts below start from
    // 0.
    PLAY("tap forgingbtn; expect num 34; wait 2");
    auto& forge = *engine::as<RefineView>(&top());
    // This result has the right piece but isn't an accepted one, and the next is for another
    // piece. Neither may launch anything.
    forge.updateResult(2, gridOf(kRocket));
    forge.updateResult(0, gridOf(kRocket) + 1);
    EXPECT_EQ(childrenOf("tmpnode"), 0u);
    forge.updateResult(1, gridOf(kRocket));
    EXPECT_EQ(childrenOf("tmpnode"), 1u);
}

TEST_F(WorkshopTest, FeedingTheOnlyMaterialOfTheLastPageTurnsBack)
{
    // With the 35 already in the bag this makes 3997, which is four full stacks of 999 and a
    // single one that starts the second page.
    PLAY("server give \"Whetstone\" %d", 4 * 999 + 1 - 35);
    open(kRefineView);
    PLAY("tap rightbtn; wait 0.5; tap itempage[1].forgingbtn; expect progressnum \"130/250\"");
    PLAY("expect num 999; until gone leftbtn; until gone rightbtn");
}
