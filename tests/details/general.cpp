// The detail screen of a general.

#include "engine/file/files.h"
#include "engine/text/bitmap_label.h"
#include "GameUI/common/GeneralActions.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "tests/details/details.h"

using namespace engine;

namespace {

// Ids in the table of generals. A stack of souls is selected by its position in the list instead.
constexpr int kAster = 125, kHazel = 16, kSkye = 32, kJuno = 103, kPearl = 121, kPlainOne = 44;
constexpr Color kWhite {}, kGreen { 0, 255, 0 };

using GeneralDetailTest = DetailTest;

}

// The screen was opened for a position in the list of souls. Taking all 31 of Tobin's souls
// removes his stack and shifts those behind it, yet the screen must go on showing Skye's 20 and
// summon Skye.
TEST_F(GeneralDetailTest, SoulsStayTheSameGeneralsWhenAnEarlierStackVanishes)
{
    PLAY("show my souls %d; server give soul \"Tobin\" -31; until idle; expect ownnum \"( 20 )\"", kSkye);
    PLAY("tap \"Summon\"; until view Summoned");
    EXPECT_EQ(generals().getGeneralJuhunID(), kSkye);

    // Summoning has used up all of Skye's souls. The button now opens the Practice screen for Skye.
    PLAY("back; expect ownnum \"( 0 )\"; tap xiulian_node.button; until view Practice");
    // The Practice screen is a plain view in these tests, so the test itself has YuanManager take
    // over the general that the button selected.
    YuanManager::Instance()->initFromGeneralMgr();
    EXPECT_EQ(YuanManager::Instance()->getGeneralID(), kSkye);

    PLAY("back; show my souls %d; server give soul \"Odette\" -16; until idle; tap xiulian_node.button", kAster);
    YuanManager::Instance()->initFromGeneralMgr();
    EXPECT_EQ(YuanManager::Instance()->getGeneralID(), kAster);
}

// Pearl starts with 46 souls of the 120 she costs, so the count is red and the tap only brings a
// message. The push of 74 makes exactly 120, which turns the open screen's count green and lets
// the same button summon her.
TEST_F(GeneralDetailTest, SummoningFollowsTheSoulsThatCome)
{
    PLAY("show my souls %d; tap \"Summon\"; until text $TooFewSouls; not until view Summoned", kPearl);
    EXPECT_EQ(shown("ownnum")->getColor(), (Color { 255, 0, 0 }));
    EXPECT_FALSE(shown("levelexpNode") || shown("chuangong_node") || shown("peiyang_node"));
    PLAY("server give soul %d 74; expect ownnum \"( 120 )\"", kPearl);
    EXPECT_EQ(shown("ownnum")->getColor(), kGreen);
    PLAY("tap \"Summon\"; until view Summoned");
    EXPECT_TRUE(generals().getGeneralDataByID(kPearl));
}

TEST_F(GeneralDetailTest, APositionWithoutSoulsShowsNobody)
{
    // No stack has position 99. The screen must still open, change tabs and close, without a
    // combat value for anybody.
    generals().setGeneralDetailData(99, kDetailOfSoul);
    generals().showMyGeneralDetailView();
    PLAY("not until member generalZhanli; tap \"Fates\"; tap closebtn; until view Home");
}

TEST_F(GeneralDetailTest, TheWaysToCultivateHimLeadBack)
{
    auto* yuan = YuanManager::Instance();
    PLAY("show my general %d", kAster);
    for (auto [button, view] : { std::pair { "chuangong_node.button", kTeachingView },
             { "peiyang_node.button", kTrainingView }, { "xiulian_node.button", kPracticeView } }) {
        // Both selections are set to something else before each tap. The expectations then hold
        // only if the screen itself writes its general and the origin of the visit again.
        yuan->setFrom(kCultivatedFromList);
        generals().setGeneralDetailData(kJuno); // a list behind this screen may select another general
        PLAY("tap %s; until view %d; back", button, view);
        EXPECT_EQ(generals().getGeneralDetailData().general, kAster);
        EXPECT_EQ(yuan->getFrom(), kCultivatedFromDetail);
    }
    // Going to the Fate screen closes this one, but the chosen tab is remembered.
    PLAY("tap level_add_btn; until view LevelUpItem; back; tap \"Fates\"; tap fujiaBtn; until view Fate");
    EXPECT_FALSE(game->GetViewByID(kGeneralView));
    EXPECT_EQ(generals().getGeneralDetailData().tab, kDetailFates);

    // Where a button or the close button leads depends on where the general was opened from: the
    // formation goes on to the list of generals, and a drawn card goes back to the draw.
    PLAY("show formation's general %d; tap \"Change\"; until view Generals", kAster);
    EXPECT_EQ(generals().getGenerallistType(), kDetailFromFormation);
    PLAY("show drawn general %d; tap closebtn; until view CardDraw", kAster);
}

TEST_F(GeneralDetailTest, TheBarSurvivesAnyExperience)
{
    PLAY("show my general %d", kAster);
    // A maximum of 0 must give an empty bar and no division by zero. Of the large pair,
    // 900,000,000 times 100 wouldn't fit in 32 bits, yet the bar has to show 50%.
    for (auto [exp, most, bar] : { std::tuple { 5, 0, "0%" }, { 900'000'000, 1'800'000'000, "50%" } }) {
        auto& own = doctored(generals().getGeneralDataByID(kAster));
        own.set_exp(exp);
        own.set_exp_max(most);
        // Changing the data doesn't touch the open screen; the announced command makes it read the
        // values again.
        announce(600);
        PLAY("expect g_expBar %s; expect expvalue %d/%d", bar, exp, most);
    }
}

TEST_F(GeneralDetailTest, OddRowsOfTheTableShowWhatTheyHave)
{
    auto& row = doctored(generals().getGeneralInfoByID(kJuno));
    row.clear_attr_basic();
    for (int value : { 100, 40, 30 })
        row.add_attr_basic(value);
    row.set_class_(6);
    // Read before the list is cleared, since it is the one usable entry, and put back behind two
    // odd ones.
    const int fate = row.fixfateid(0);
    row.clear_fixfateid();
    for (int position : { -1, 9999, fate })
        row.add_fixfateid(position);
    // Only three basic values were given, so the value that is missing shows as 0 and not as an
    // error.
    PLAY("show general %d; expect generalZhanli 82; expect generalSu 0; not until member btn_element", kJuno);
    PLAY("tap \"Fates\"");
    auto& rows = shown("xianyuanpanel")->getFirstChild()->getFirstChild()->getChildren();
    // An assertion and not an expectation, because the next line reads the second row.
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[1]->getPositionY(), -32);

    // Without practice data, both ways to practise answer with a message, and the second must
    // leave the player on this screen.
    doctored(generals().getGeneralInfoByID(kAster)).set_practice_data_id(-1);
    PLAY("show my general %d; tap practise_tab.action_btn; until text $CantPractiseMarkup", kAster);
    PLAY("tap \"Story\"; tap xiulian_node.button; until text $CantPractise; until view General");
}

TEST_F(GeneralDetailTest, ReachedStepsOfPracticeAreGreenOnlyForThePlayersOwn)
{
    auto* ladder = generals().getPractiseInfo(generals().getGeneralInfoByID(kAster)->practice_data_id());
    // Index 1 is the step +2. A step without a description gets no line, and those after it keep
    // their own numbers.
    doctored(ladder).mutable_practice_level(1)->clear_des();
    GeneralActions::choose(kAster, kDetailOfGeneral, kDetailFromList, kDetailPractice);
    generals().showMyGeneralDetailView();
    EXPECT_FALSE(shown("\"Practice+2\""));
    EXPECT_EQ(shown("\"Practice+4\"")->getColor(), kGreen);
    EXPECT_EQ(shown("\"Practice+5\"")->getColor(), kWhite);
    // This shows the general as the table has him, not the player's own, so the step +4 that was
    // green counts as not reached.
    generals().showGeneralOriginDetailView();
    EXPECT_EQ(shown("\"Practice+4\"")->getColor(), kWhite);
}

TEST_F(GeneralDetailTest, HintsGoOutOnceTheyAreFollowed)
{
    auto* notices = NoticeManager::Instance();
    // These flags and the two settings put all hints back to unseen, whatever was stored before.
    for (int feature : { 26, 52 })
        notices->setFunctionFirstInFlag(feature);
    for (auto* hint : { "isElementTipClicked", "isxiulianTipClicked" })
        Settings::setBool(hint, false);
    // Neither a general without anything to hint at nor another player's general may show a hint
    // or use it up, so the flag is still set afterwards.
    PLAY("show my general %d; not until member tip_yuan; tap \"Fates\"", kPlainOne);
    PLAY("show their general %d; not until member tip_skill", kHazel);
    EXPECT_TRUE(notices->isFunctionFirstIn(kAddedFatesFeature));

    PLAY("show my general %d; until member tip_skill; until member xiuliantip_bling", kAster);
    EXPECT_EQ(shown("elementBling")->getChildrenCount(), 1);
    // Each hint is put out by following that hint alone: tip_yuan is still there after the
    // practice hint was tapped, and goes when the Fates tab is opened.
    PLAY("tap bornskillbtn; until view SkillDetail; back; until gone tip_skill; tap btn_element; tap closeBtn");
    PLAY("tap btn_xiulian_tip; until text Practice+1; until member tip_yuan; tap \"Fates\"; until gone tip_yuan");
    EXPECT_FALSE(notices->isFunctionFirstIn(kAddedFatesFeature) || notices->isFunctionFirstIn(kInnateSkillFeature));
    // Opened anew, the screen must not light the hints again.
    PLAY("show my general %d; not until member xiuliantip_bling", kAster);
    EXPECT_EQ(shown("elementBling")->getChildrenCount(), 0);
}

// A Latin name stays in one line and is turned by 90 degrees, while a Chinese one stands upright
// with one character to a line. The bounding box includes the turn, so in both cases its height is
// the length that has to fit on the tablet.
TEST_F(GeneralDetailTest, ANameRunsDownItsTabletInAnyScript)
{
    for (auto [name, written, turn] :
        { std::tuple { "Éloïse of the Far Lantern Road", "Éloïse of the Far Lantern Road", 90 },
            { "剑侠", "剑\n侠", 0 } }) {
        doctored(generals().getGeneralInfoByID(kJuno)).set_name(name);
        PLAY("show general %d", kJuno);
        auto* letters = as<BitmapLabel>(shown("name"));
        EXPECT_EQ(letters->getString(), written);
        EXPECT_EQ(letters->getRotation(), turn);
        EXPECT_LT(letters->getBoundingBox().size.height, letters->getParent()->getContentSize().height);
    }
}

TEST_F(GeneralDetailTest, APartnerOfAFateIsATapAway)
{
    // The partner takes Aster's place in the same kind of screen, without the member optNode.
    PLAY("show my general %d; tap \"Fates\"; tap \"Wren\"; expect name Wren; not until member optNode", kAster);
}
