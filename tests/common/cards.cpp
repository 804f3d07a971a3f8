/*
 * Creates general cards, slots, equipment texts and the speech bubble and compares what they show
 * with the data of the managers. Where a test needs special data, it may edit the managers' own
 * objects through const_cast. SpeechTest replaces the remarks of a general in this way and
 * collects what the bubble says over many tries.
 */
#include "engine/draw/nine_slice.h"
#include "GameUI/common/EquipValue.h"
#include "GameUI/common/GeneralCard.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/PopGeneralDialog.h"
#include "GameUI/common/SlotFrame.h"
#include "GameUI/Pet/PetCard.h"
#include "Model/equip.pb.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/Elements.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/things/EquipManager.h"
#include "tests/common/shared.h"

#include <set>

using namespace engine;

namespace {

using CardsTest = SharedTest;

// Changes the remarks of Aster, a general of level 30, for one test.
class SpeechTest : public SharedTest {
protected:
    struct Line {
        const char* text;
        unsigned type = 2, level = 0, stage = 0;
    };
    void teach(int general, std::initializer_list<Line> lines)
    {
        // The bubble takes the remarks from the manager, so they are replaced there. The general
        // needs an entry already, as the pointer is used at once.
        auto& taught =
            const_cast<general::generaldialogarray&>(*GeneralManager::Instance()->getDialogArrayByID(general));
        taught.Clear();
        for (auto& line : lines) {
            auto* row = taught.add_dialogs();
            row->set_content(line.text);
            row->set_type(line.type);
            row->set_limit_general_level(line.level);
            row->set_limit_pve_stage(line.stage);
        }
    }
    using Texts = std::set<std::string>;
    Texts allSaidBy(int general, int type)
    {
        Texts said;
        bubble->setType(type);
        // The bubble picks among the suitable lines by chance. If two are equally likely, 40 tries
        // miss one of them in about 2 of 2^40 cases. Tries without a bubble add nothing, so
        // silence gives an empty set.
        for (int i = 0; i < 40; ++i) {
            // Without this, the bubble would stay hidden from the second try on, because the same
            // general doesn't speak twice in a row.
            bubble->clearGeneralID();
            bubble->showDialog(general);
            if (bubble->isVisible())
                said.insert(text(file(), "talkstring"));
        }
        return said;
    }
    ZQCCBNode& file() { return *as<ZQCCBNode>(bubble->getFirstChild()); }

    void SetUp() override
    {
        SharedTest::SetUp();
        bubble = staged(PopGeneralDialog::create());
    }
    PopGeneralDialog* bubble = nullptr;
};

}

TEST_F(CardsTest, EveryGeneralHasBothCards)
{
    auto* generals = GeneralManager::Instance();
    for (auto& general : generals->getStaticList().generals()) {
        const int id = int(general.id());
        // Odd ids get the card with a soul and even ids the one without, so the list covers both
        // forms.
        auto *card = GeneralCard::create(id), *won = GeneralCard::createWon(id, id % 2);
        ASSERT_TRUE(card && won) << id;
        EXPECT_EQ(card->member("stars")->getChildrenCount(), general.class_()) << id;
        EXPECT_TRUE(showsPicture(*card, "icon_element", markFrame(Elements::icon(general.element())))) << id;
        EXPECT_TRUE(showsPicture(*card, "spt_dizuo", generals->getBottomFullPath(id))) << id;
        EXPECT_EQ(isSeen(*won, "node_soul"), id % 2 == 1) << id;
        EXPECT_LE(won->member("general_name")->getBoundingBox().size.height, 300)
            << "its ribbon is too short for " << id;
    }
    // An unknown id gives no card. kNobody is different: create() makes a card without an element,
    // while createWon() refuses it.
    EXPECT_EQ(GeneralCard::create(9999), nullptr);
    EXPECT_EQ(GeneralCard::createWon(GeneralCard::kNobody), nullptr);
    EXPECT_FALSE(isSeen(*GeneralCard::create(GeneralCard::kNobody), "icon_element"));
    EXPECT_TRUE(PetCard::createPinzhiCard2CCB("pet_2", 5, kElementWind)) << "also while nobody holds the sheet";
}

TEST_F(CardsTest, ACardsPedestalFollowsItsPractice)
{
    auto& card = *GeneralCard::create(kAster);
    auto& own = const_cast<general::generaldata&>(*GeneralManager::Instance()->getGeneralDataByID(kAster));
    // The pedestal follows steps of the practice level, not the number itself: level 3 has the
    // second picture and level 4 the third. The card is reused, so showGrowth() has to replace the
    // picture.
    for (auto [level, pedestal] : { std::pair { 1u, "dizuo_ji" }, { 3, "dizuo_ji_2" }, { 4, "dizuo_ji_3" } }) {
        own.set_practice_level(level);
        GeneralCard::showGrowth(card, kAster);
        EXPECT_TRUE(showsPicture(card, "spt_dizuo", format("publish/Card/%s.png", pedestal))) << level;
    }
    EXPECT_TRUE(isSeen(card, "generalLevel"));
}

TEST_F(CardsTest, ASlotKeepsNothingOfWhatItShowedBefore)
{
    auto& holder = *ZQCCBNode::create("publish/Common/UI/buzhen_touxiang.ccbi");
    auto& slot = SlotFrame::in(holder, "head_cornernotice");
    slot.showSkill(65, 0).setNew(true);
    EXPECT_TRUE(isSeen(slot, "itemlevel"));
    EXPECT_TRUE(isSeen(slot, "element") && showsPicture(slot, "element", markFrame("shuxin_huo.png")));

    EXPECT_EQ(&SlotFrame::in(holder, "head_cornernotice"), &slot);
    // The slot still holds the level, the element and the new mark of the skill, and showing
    // equipment has to clear them.
    slot.showEquipment(0, kPole, 0);
    EXPECT_FALSE(isSeen(slot, "itemlevel") || isSeen(slot, "leveldi") || isSeen(slot, "element"));
    EXPECT_EQ(slot.member("new_mark")->getChildrenCount(), 0);

    slot.showWorn(2, 9999).setLocked(true);
    EXPECT_TRUE(showsPicture(slot, "border", markFrame("kk_yi.png")));
    slot.showSkill(99999, 3);
    EXPECT_TRUE(showsPicture(slot, "border", "publish/Equip/SkillIcon/D_SKILL_NAME028.png"));
    EXPECT_EQ(text(slot, "itemlevel"), "3 lvl");
    EXPECT_FALSE(isSeen(slot, "lock"));
}

TEST_F(CardsTest, EquipmentSaysWhatItAdds)
{
    auto kind = *EquipManager::Instance()->getEquipInfo(kPole);
    kind.set_attrvalue(50);
    EXPECT_EQ(EquipValue(kind).line(), "Attack +50");
    auto* steps = EquipManager::Instance();
    // The gain is the base value plus the additions for the second and third argument, 2 and 1. If
    // these added 20 and 30, the text would be "+100", from 50 + 20 + 30.
    EXPECT_EQ(EquipValue(kind, 2, 1).gain(),
        format(
            "+%d", 50 + steps->getEquipSolidInfo(1, 5, 2)->addvalue() + steps->getEquipGradeInfo(1, 5, 1)->addvalue()));
    kind.set_attrid(5);
    EXPECT_EQ(EquipValue(kind).line() + EquipValue(kind).gain() + EquipValue(kind).attribute(), "");
    EXPECT_EQ(skillUserText(-1), "");
}

TEST_F(SpeechTest, OnlyTheHardestWonLinesAreSaid)
{
    ASSERT_TRUE(PveManager::Instance()->getStageFinished(0, 1, 2));
    // Aster has level 30, so 31 is too high, and stage 999999 isn't won. Of the remaining lines of
    // type 2, those with the highest stage are said: 10203 beats 10101 and the line without
    // limits. The lines of type 0 answer a request for type 1 and ignore the level, as "hi" with
    // 99 shows.
    teach(kAster,
        { { "hello", 0 }, { "free" }, { "late", 2, 0, 10203 }, { "early", 2, 30, 10101 }, { "later", 2, 0, 10203 },
            { "hi", 0, 99 }, { "nowhere", 2, 0, 999999 }, { "too old", 2, 31, 10203 } });
    EXPECT_EQ(allSaidBy(kAster, 1), (Texts { "hello", "hi" }));
    EXPECT_EQ(allSaidBy(kAster, 2), (Texts { "late", "later" }));

    teach(kAster, { { "free" }, { "grown", 2, 30 } });
    EXPECT_EQ(allSaidBy(kAster, 2), (Texts { "grown" }));
    // General 121 isn't owned, so even a limit of level 1 rules a line out.
    teach(121, { { "free" }, { "owned", 2, 1 } });
    EXPECT_EQ(allSaidBy(121, 2), (Texts { "free" }));
    EXPECT_EQ(allSaidBy(121, 0), Texts {}) << "without a line to choose from, it's silent";

    // With dialog id 9999 the bubble takes the lines under 10 instead, whatever type and level
    // they have.
    teach(10, { { "lent", 0 }, { "whatever it asks", 2, 99 } });
    const_cast<general::generalinfo*>(GeneralManager::Instance()->getGeneralInfoByID(121))->set_dialog_id(9999);
    EXPECT_EQ(allSaidBy(121, 0), (Texts { "lent", "whatever it asks" }));
    teach(10, {});
    EXPECT_EQ(allSaidBy(121, 0), Texts {});
}

TEST_F(SpeechTest, TheBubbleFitsItsTextAndGoesByItself)
{
    for (auto [line, width] : { std::pair { "Hi!", 180 }, { "Look up!", 240 }, { "Twelve signs", 270 } }) {
        teach(kAster, { { line, 0 } });
        allSaidBy(kAster, 0);
        EXPECT_EQ(file().member<NineSlice>("bg")->getContentSize().width, width) << line;
    }
    bubble->showDialog(kAster);
    EXPECT_FALSE(bubble->isVisible()) << "the same general again";
    bubble->showDialog(PopGeneralDialog::kSameText);
    // The text is still found after 24 steps of 0.1 seconds, and the bubble is gone after 30, so
    // it lasts between 2.4 and 3 seconds.
    step(0.1, 24);
    EXPECT_EQ(textOf("talkstring"), "Twelve signs");
    step(0.1, 6);
    EXPECT_FALSE(bubble->isVisible());
}
