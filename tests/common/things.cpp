/*
 * Follows a thing, which is a kind together with an id, from the numbers that name it to its icon,
 * its owned amount and the screen that it opens. The functions of ThingLookup turn a type and an
 * id into a Thing, and ResultDropItem and ThingIcon show it. Tests that tap an icon first call
 * watch(), which replaces the detail screen of that kind by a note of the id.
 */
#include "engine/input/input.h"
#include "engine/text/bitmap_label.h"
#include "engine/ui/button.h"
#include "GameUI/common/ResultDropItem.h"
#include "GameUI/common/ThingIcon.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ThingLookup.h"
#include "tests/common/shared.h"

using namespace engine;

namespace {

class ThingsTest : public SharedTest {
protected:
    static ZQCCBNode& fileOf(ResultDropItem* drop) { return *as<ZQCCBNode>(drop->getFirstChild()); }
    void tap(Node* button)
    {
        Input::tap(button);
        step();
    }
    // After this call, the detail screen of the given item or pet no longer opens. A tap on the icon only stores the id
    // in `opened`.
    void watch(_eIconTypeIndex kind, int id)
    {
        // The old content is looked up while the capture is made, before the new entry takes its
        // place. The new entry returns it for any id of this kind, so the kind keeps a name and a
        // picture although its screen is replaced.
        addContentKind({ kind },
            { [found = findContent(kind, id)](int) { return found; }, [this](int tapped) { opened = tapped; } });
    }

    int opened = 0;
};

}

TEST(ThingLookup, EachNumberingMapsKindsInItsOwnWay)
{
    using namespace ThingLookup;
    // Each row has a numbering, a type and the kind that the type means there. Type 8, for
    // example, is a skill fragment in a drop, silver in a reward and a skill in mail. Types
    // without a meaning, -1 among them, give kIconNothing.
    const std::tuple<Thing (*)(int, int), int, _eIconTypeIndex> cases[] = { { drop, 8, kIconSkillFragment },
        { drop, 9, kIconPet }, { drop, 17, kIconNothing }, { stageAward, 8, kIconSkillFragment },
        { stageAward, 6, kIconNothing }, { stageAward, 9, kIconNothing }, { stageAward, 18, kIconPetSoul },
        { reward, 8, kIconSilver }, { reward, 9, kIconGold }, { usedUp, 8, kIconSilver },
        { usedUp, 13, kIconSkillFragment }, { usedUp, 10, kIconPetSoul }, { mail, 0, kIconExperience },
        { mail, 8, kIconSkill }, { mail, 11, kIconNothing }, { exchange, 9, kIconGeneral },
        { exchange, 4, kIconNothing }, { mysticOffer, 1, kIconSoul }, { towerChest, 4, kIconGeneral },
        { recall, 15, kIconGift }, { drop, -1, kIconNothing } };
    for (int row = 0; auto [numbering, type, kind] : cases)
        EXPECT_EQ(numbering(type, 7), (Thing { kind, 7 })) << "row " << row++;

    EXPECT_EQ(drop(3, 1000000), (Thing { kIconEquipment, 1000000 }));
    for (int item : { 4000000, 4999998 })
        EXPECT_EQ(drop(3, item), (Thing { kIconItem, item }));
    // The ranges for type 3 end one early: 4999998 is still an item, but 4999999 isn't. The offer
    // below has no such gap and takes 1999999 as equipment.
    for (int neither : { 999999, 1999999, 3999999, 4999999 })
        EXPECT_NE(drop(3, neither).id, neither);
    EXPECT_EQ(mysticOffer(0, 1999999), (Thing { kIconEquipment, 1999999 }));
}

TEST_F(ThingsTest, AnOfferForScoreTellsFragmentsFromItems)
{
    // The same id can mean something else here: 4000000 is an item to drop() but equipment to
    // scoreOffer().
    for (auto [id, kind] :
        { std::pair { 4000000, kIconEquipment }, { kTicket, kIconItem }, { kPolePiece, kIconFragment } })
        EXPECT_EQ(ThingLookup::scoreOffer(12, id), (Thing { kind, id }));
}

TEST_F(ThingsTest, EveryNameFitsBelowItsIconWithoutShrinking)
{
    auto& icon = *ThingIcon::create(kGiftIcon, { kIconSilver });
    const std::tuple<_eIconTypeIndex, int, int> ids[] = { { kIconGeneral, 0, 1000 }, { kIconSkill, 0, 1000 },
        { kIconGift, 0, 1000 }, { kIconPet, 0, 1000 }, { kIconEquipment, 1000000, 1002000 },
        { kIconItem, 4400000, 4500000 } };
    // The ends are excluded, and ids without content are skipped. A name that is too wide would
    // get a smaller font, so size 20 shows that it fitted.
    for (auto [kind, first, end] : ids)
        for (int id = first; id < end; ++id)
            if (auto content = findContent(kind, id)) {
                showThingName(icon, "itemname", content->name);
                EXPECT_EQ(icon.member<Label>("itemname")->getFontSize(), 20) << content->name;
            }
}

TEST_F(ThingsTest, KnowHowManyAreOwned)
{
    EXPECT_EQ((Thing { kIconGeneral, kAster }.owned()), 1);
    EXPECT_EQ((Thing { kIconGeneral, 121 }.owned()), 0);
    EXPECT_EQ((Thing { kIconSoul, 121 }.owned()), 46);
    EXPECT_EQ((Thing { kIconSoul, 9999 }.owned()), 0);
    EXPECT_EQ((Thing { kIconOtherItem, kTicket }.owned()), InventoryManager::Instance()->getItemTotalOverlap(kTicket));
    PLAY("server push player gold=77");
    EXPECT_EQ(Thing { kIconGold }.owned(), 77);
    EXPECT_EQ(Thing { kIconChest }.owned(), 0);
}

TEST_F(ThingsTest, OneDropShowsEachKindInTurnWithoutTracesOfTheLast)
{
    auto* drop = staged(ResultDropItem::create(ResultDropItem::kBattle));
    auto& file = fileOf(drop);
    EXPECT_TRUE(drop->setItemBaseInfo(1, 15));
    EXPECT_EQ(drop->getDetailBtn(), nullptr) << "a type that means nothing shows nothing";

    // The meaning of a type depends on info: 9 is a general for kAsTowerExchange but gold for
    // kAsUsedUp. The id of a skill fragment joins two numbers: 65 * 8 + 5 = 525, and dividing by 8
    // gives back skill 65 and the remainder 5.
    const struct {
        int type, id;
        ResultDropItem::INFO_TYPE info;
        const char* name;
        Thing::Mark mark;
    } cases[] = { { 8, 65 * 8 + 5, ResultDropItem::kAsDrop, "Hearthfire Arc", Thing::kFragment },
        { 2, kAster, ResultDropItem::kAsDrop, "Aster", Thing::kSoul },
        { 9, kAster, ResultDropItem::kAsTowerExchange, "Aster", Thing::kUnmarked },
        { 18, 2, ResultDropItem::kAsUsedUp, "Biscuit", Thing::kPetSoul },
        { 3, kPolePiece, ResultDropItem::kAsDrop, "Lamplighter's Pole", Thing::kFragment },
        { 3, kPole, ResultDropItem::kAsDrop, "Lamplighter's Pole", Thing::kUnmarked },
        { 12, kPole, ResultDropItem::kAsTowerExchange, "", Thing::kUnmarked },
        { 6, 0, ResultDropItem::kAsDrop, "Treasure Chest", Thing::kUnmarked },
        { 9, 0, ResultDropItem::kAsUsedUp, "Gold", Thing::kUnmarked } };
    for (auto [type, id, info, name, mark] : cases) {
        SCOPED_TRACE(name);
        EXPECT_TRUE(drop->setItemBaseInfo(unsigned(id), type, info, type == 2));
        EXPECT_EQ(text(file, "label"), name);
        EXPECT_EQ(isSeen(file, "blingNode"), type == 2);
        EXPECT_EQ(isSeen(file, "grp_po"), mark == Thing::kPetSoul);
        // Souls and fragments share the sprite yuan and differ in its frame, so visibility alone
        // wouldn't tell them apart.
        EXPECT_EQ(isSeen(file, "yuan") && showsPicture(file, "yuan", frameOf(Thing::kSoul)), mark == Thing::kSoul);
        EXPECT_EQ(
            isSeen(file, "yuan") && showsPicture(file, "yuan", frameOf(Thing::kFragment)), mark == Thing::kFragment);
        EXPECT_LE(file.member("itemicon")->getBoundingBox().size.width, 96);
    }
    // None of these can be shown, and a refused call has to leave the drop as it was, with the
    // gold of the last row.
    for (auto [type, id] : { std::pair { 3, 3999999 }, { 1, 9999 }, { 8, 7 } })
        EXPECT_FALSE(drop->setItemBaseInfo(unsigned(id), type)) << id;
    EXPECT_EQ(text(file, "label"), "Gold");

    drop->setNum(3);
    EXPECT_EQ(textOf("num"), "3");
    drop->setNum(0);
    EXPECT_FALSE(isSeen(file, "num"));
}

TEST_F(ThingsTest, ADropHasSevenLayouts)
{
    // The loop needs the layouts to be consecutive, and one added after kBatchUse wouldn't be
    // covered.
    for (int layout = ResultDropItem::kBattle; layout <= ResultDropItem::kBatchUse; ++layout) {
        auto* drop = ResultDropItem::create(ResultDropItem::Layout(layout));
        ASSERT_TRUE(drop) << layout;
        EXPECT_TRUE(drop->setItemBaseInfo(kAster, 2));
        drop->setNum(1);
    }
    auto* falling = staged(ResultDropItem::create(ResultDropItem::kBattle));
    falling->setVisible(false);
    falling->playFallDownAnimation();
    EXPECT_TRUE(falling->isVisible());
}

TEST_F(ThingsTest, ADropOpensItsDetailFromLevelSix)
{
    watch(kIconEquipment, kPole);
    auto* drop = staged(ResultDropItem::create(ResultDropItem::kSweep));
    drop->setItemBaseInfo(kPole, 3);
    Character::Instance()->setLevel(5);
    tap(drop->getDetailBtn());
    EXPECT_EQ(opened, 0);
    Character::Instance()->setLevel(6);
    tap(drop->getDetailBtn());
    // The exchange also sets opened back to 0, so that the last check sees just its own tap.
    EXPECT_EQ(std::exchange(opened, 0), kPole);

    drop->setItemBaseInfo(500, 20);
    tap(drop->getDetailBtn());
    EXPECT_EQ(opened, 0) << "silver isn't taken for the equipment that was here before";
}

TEST_F(ThingsTest, SoulsAndFragmentsOpenAsSuch)
{
    Thing { kIconSoul, 121 }.open();
    EXPECT_EQ(GeneralManager::Instance()->getGeneralDetailData().type, kDetailOfSoul);
    // 212 * 8 + 4 = 1700 is fragment 4 of skill 212. The count starts at 0 in the id and at 1 on
    // the screen, hence ".5".
    Thing { kIconSkillFragment, 212 * 8 + 4 }.open();
    PLAY("until view Fragment; until text \"Anvil Song.5\"");
}

TEST_F(ThingsTest, AnIconFollowsItsLayout)
{
    EXPECT_EQ(ThingIcon::create(kGiftIcon, { kIconItem, 5 }), nullptr);
    auto& one = *ThingIcon::create(kGiftIcon, { kIconItem, kPolePiece });
    EXPECT_TRUE(isSeen(one, "suipian"));
    EXPECT_FALSE(isSeen(one, "yuan") || isSeen(one, "num") || isSeen(one, "num_bg"));
    // Silver shows its amount in place of a name, so the separate number stays hidden.
    auto& silver = *ThingIcon::create(kGiftIcon, { kIconSilver }, 5000);
    EXPECT_EQ(text(silver, "itemname"), "5000");
    EXPECT_FALSE(isSeen(silver, "num"));
    auto& souls = *ThingIcon::create(kMailAttachment, { kIconSoul, kAster }, 2);
    EXPECT_TRUE(isSeen(souls, "num") && isSeen(souls, "yuan"));
    auto& riches = *ThingIcon::create(kMailAttachment, ThingLookup::mail(1, 0), 250000);
    EXPECT_EQ(riches.member<BitmapLabel>("name")->getString(), "250k");
    EXPECT_FALSE(isSeen(riches, "black"));
    EXPECT_FALSE(isSeen(*ThingIcon::create(kStageAwardIcon, { kIconGeneral, kAster }), "yuanbg"));

    // If the item's own detail opened instead of the box, opened would hold its id.
    watch(kIconOtherItem, kTicket);
    ThingLookup::reward(6, kTicket).open();
    PLAY("until view StageBox; back");
    EXPECT_EQ(opened, 0) << "a chest keeps its secret";
    watch(kIconPet, 2);
    tap(staged(ThingIcon::create(kStageAwardIcon, { kIconPet, 2 }))->member("iconbtn"));
    EXPECT_EQ(opened, 2);
}
