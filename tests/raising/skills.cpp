/*
 * Checks the upgrade of skills in two ways: the first two tests ask GrowingSkill for its forecast
 * and its gains, and the others play the screens. The forecast takes its experience limits from
 * the manager's table, so it holds no fixed totals. The test of the gains overwrites the manager's
 * rows and then builds the skill anew from them. In the played tests, each step relies on the
 * materials and the silver left by the steps before it.
 */
#include "Base/StringManager.h"
#include "engine/ui/control.h"
#include "GameUI/Skill/GrowingSkill.h"
#include "Model/skill.dynamic.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/skills/SkillManager.h"
#include "tests/support/play.h"

namespace {

class SkillUpgradeTest : public PlayTest {
protected:
    SkillUpgradeTest()
        : PlayTest(160, 240)
    {
    }

    SkillManager* skills = SkillManager::Instance();
};

TEST_F(SkillUpgradeTest, TheForecastStopsAtWhatIsOpen)
{
    auto at = [&](int level) { return skills->getSkillExpByGradeAndLevel(1, level, kForGeneralSkills); };
    const int band = at(4) - at(3);
    // The skill starts exactly at the threshold of level 3, so `band` is all it needs for level 4.
    GrowingSkill skill { kForGeneralSkills, "", "", 1, 3, at(3), 10, 6, 20 };
    // One point less than `band` still means level 3 and 99%. The percentage belongs to the
    // current level, so it stays at 100 when the forecast goes further. INT_MAX must neither
    // overflow when added to the experience nor pass level 6, the highest open one.
    for (auto [more, level, percent] : { std::tuple { 0, 3, 0 }, { band - 1, 3, 99 }, { band, 4, 100 },
             { at(6) - at(3) - 1, 5, 100 }, { INT_MAX, 6, 100 } }) {
        EXPECT_EQ(skill.levelWith(more), level) << more;
        EXPECT_EQ(skill.percent(more), percent) << more;
    }
    // 390 / 20 is 19.5, cut down to 19. A rate of 0 mustn't be divided by: the price is then the
    // experience itself.
    EXPECT_EQ(skill.priceOf(390), 19);
    skill.expPerSilver = 0;
    EXPECT_EQ(skill.priceOf(390), 390);
    skill.openLevel = 2;
    EXPECT_EQ(skill.levelWith(band), 2);
    // At level 10 nothing more can be gained: the level stays, although openLevel is still 2, and
    // the gauge is empty.
    skill.level = 10;
    EXPECT_EQ(std::pair(skill.levelWith(band), skill.percent(band)), std::pair(10, 0));
}

TEST_F(SkillUpgradeTest, TheTableSaysWhichNumbersAreShown)
{
    auto& skill = const_cast<skill::skilldata&>(*skills->getSkillDataByDynamicIndex(4));
    auto& info = const_cast<skill::skillinfo&>(*skills->getSkillInfoById(skill.id()));
    skill.mutable_current_data()->add_descvalue(7);
    skill.mutable_upgrade_data()->add_descvalue(8);
    auto title = [](auto& gain) { return gain ? gain->title : ""; };
    // An id of 0 stands for a gain that must be absent, and gives the same empty text as title()
    // does for one.
    auto text = [](int id) { return id ? StringManager::GetString(id) : ""; };
    const struct {
        int addsOn, type, id, type2, id2, first, second;
    } kCases[] = { { 1, 0, 1, 0, 2, 292, 0 }, { 0, 0, 0, 2, 4, 47, 172 }, { 0, -1, 0, 1, 6, 0, 168 },
        { 0, -1, 0, -1, 0, 613, 613 }, { 0, 0, 5, 2, 6, 0, 0 } };
    // Each row sets all five fields, so nothing is left over from the row before. find() must come
    // after that, because it works out the gains from them.
    for (auto& row : kCases) {
        info.set_addson(row.addsOn);
        info.set_attrtype(row.type);
        info.set_attrid(row.id);
        info.set_attrtype2(row.type2);
        info.set_attrid2(row.id2);
        auto gains = GrowingSkill::find({ kSkillOfBag, -1, 4 }).value().gains;
        EXPECT_EQ(title(gains[0]), text(row.first));
        EXPECT_EQ(title(gains[1]), text(row.second));
    }
}

TEST_F(SkillUpgradeTest, FiveAreTickedAndKeepTheirTicksThroughADrag)
{
    PLAY("show my pet \"Button\"; tap skilltable[0].iconButton; tap \"Upgrade\"; tap material3; until view "
         "SkillMaterial");
    for (int row = 0; row < 6; ++row)
        PLAY("tap skill_material_list[%d].selectedbtn", row);
    // The sixth tick was refused. Row 3 makes room for row 5, so row 3 is now empty between ticked
    // rows, which shows whether the drag mixes them up.
    PLAY(
        "until text $TooManyMaterials; tap skill_material_list[3].selectedbtn; tap skill_material_list[5].selectedbtn");
    PLAY("drag skill_material_list[4].selectedbtn by 0,-60; wait 1");
    for (int row : { 3, 4 }) {
        auto* tick = engine::as<engine::Control>(shown(engine::format("skill_material_list[%d].selectedbtn", row)));
        ASSERT_TRUE(tick);
        EXPECT_EQ(tick->isHighlighted(), row == 4);
    }
    PLAY("tap \"Back\"; expect label_cost 3700; back; tap skilltable[0].iconButton; tap \"Upgrade\"; expect label_cost "
         "0");
}

TEST_F(SkillUpgradeTest, WantAndRefusalLeaveItUsable)
{
    PLAY("show my skill \"Old Friends\"; tap \"Upgrade\"; tap button_auto; expect label_cost 500");
    PLAY("server push player silver=499; tap button_yanxi; until text $TooLittleSilver; tap \"Cancel\"; "
         "server push player silver=9000");
    PLAY("server refuse ASK_SKILL_LEVELUP No.; tap button_yanxi; until text No.; expect label_cost 500");
    PLAY("server give \"Dog-eared Primer\" -8; expect label_cost 0; until gone material1_icon");
    PLAY("tap material1; tap skill_material_list[0].selectedbtn; tap \"Back\"; server give skill \"Old Friends\" -1; "
         "tap button_yanxi");
    PLAY("until idle; tap backbtn; show my skill \"Anvil Song\"; tap \"Upgrade\"; tap button_auto; tap button_yanxi");
    PLAY("until text \"reaches level\"; tap button_auto");
    // The silver was last set to 9000, so any smaller amount proves that an upgrade was paid for.
    EXPECT_LT(Character::Instance()->getSilver(), 9000);
}

}
