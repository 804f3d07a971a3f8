/*
 * Checks how PetCard::setPetShowInfoByID fills a card that the test has put together by hand. A
 * test adds nodes under the member names that it wants the card to have, lets the server tell of a
 * pet, fills the card and reads the nodes back. The pet has to be told before the card is filled,
 * since the expected level, stage and souls come from that message. One test uses a card with many
 * members, the other a card with a single one.
 */
#include "Base/TextIds.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ZQProgressView.h"
#include "GameUI/common/Marks.h"
#include "GameUI/Pet/PetCard.h"
#include "Model/pet.pb.h"
#include "tests/pets/pet_test.h"

using namespace engine;

namespace {

constexpr int kOtter = 4, kItsClass = 2;
constexpr float kMarkWidth = 7; // the width of the marks' pictures in these tests

class PetCardTest : public KeeperTest {
protected:
    PetCardTest()
    {
        // Default member initialisers run before this body, so the card already exists here.
        scene()->addChild(card);
        auto* texture = Sprite::create("publish/Card/pet_4_icon.png")->getTexture();
        // The width of 7 lets a test recognise this frame by the size of the sprite that shows it.
        FrameCache::addFrame("b_shouhu.png", SpriteFrame::create(texture, { 0, 0, kMarkWidth, 1 }));
    }
    ~PetCardTest() override { FrameCache::dropUnused(); }

    void add(const char* name, Node* member)
    {
        card->addChild(member);
        card->onAssignCCBMemberVariable(card, name, member);
    }
    // Texts live in two kinds of label; the cast gives null for a bitmap label, which is then read
    // through its own type.
    std::string label(const char* name) const
    {
        auto* plain = as<Label>(card->member(name));
        return plain ? plain->getString() : card->member<BitmapLabel>(name)->getString();
    }
    bool shows(const char* name) const { return card->FindNodeByName(name)->isVisible(); }

    ZQCCBNode* card = make<ZQCCBNode>();
};

}

TEST_F(PetCardTest, OneCardShowsAPetItsSoulsAndItsKind)
{
    for (auto* name : { "petname", "num", "exp", "petzhanli", "pethp", "petspeed" })
        add(name, Label::create("", "publish/font/youyuan.ttf", 20));
    for (auto* name : { "level", "calllevel", "petjie", "expvalue" })
        add(name, BitmapLabel::create("", "publish/font/caption.fnt"));
    for (auto* name : { "icon_state", "model_icon", "starNode", "star1", "star2", "star3" })
        add(name, Sprite::create());
    add("progress_exp", ZQProgressView::create());

    // The experience of a level 12 pet counts from the need of level 11, so start + span is
    // exactly the need of level 12 and fills the bar to 100.
    int start = pets->getPetLevelUpInfoByLv(kItsClass, 11)->need_exp();
    int span = pets->getPetLevelUpInfoByLv(kItsClass, 12)->need_exp() - start;
    auto otter = pet(1, kOtter, 12, CProto::petGuarding);
    otter.stage = 2;
    otter.exp = uint32_t(start + span);
    otter.attributes = { 100, 20, 30, 15, 10 };
    tellPets({ otter }, { { kOtter, 6 } });

    PetCard::setPetShowInfoByID(card, kOtter, kMyPet, kDetailOfPet);
    // The labels are joined, so "+212" is stage 2 followed by level 12.
    EXPECT_EQ(label("petname") + label("petjie") + label("level"), "Puddle+212" + text(kTextLevel));
    EXPECT_EQ(label("pethp") + ' ' + label("petspeed") + ' ' + label("petzhanli"), "100 10 79");
    EXPECT_EQ(label("expvalue"), format("%d/%d", span, span));
    EXPECT_EQ(card->member<ZQProgressView>("progress_exp")->getPercentage(), 100);
    // A pet of class 2 shows only star2, not star1 and star2 together.
    EXPECT_TRUE(shows("icon_state") && shows("petjie") && shows("star2") && !shows("star1") && !shows("star3"));
    EXPECT_EQ(card->FindNodeByName("icon_state")->getContentSize().width, kMarkWidth);
    EXPECT_GT(card->FindNodeByName("model_icon")->getContentSize().width, 0);

    // The same card is filled again, so whatever belongs to the owned pet has to be hidden. The
    // 200 is what one soul of a class 2 pet gives.
    PetCard::setPetShowInfoByID(card, kOtter, kMyPet, kDetailOfSouls);
    EXPECT_EQ(
        label("num") + label("calllevel") + label("exp"), "6" + text(kTextTimes) + "6" + text(kTextLevel) + "200");
    EXPECT_FALSE(shows("icon_state") || shows("petjie"));
    EXPECT_TRUE(shows("expvalue"));

    PetCard::setPetShowInfoByID(card, kOtter, kPetOfTable, kDetailOfPet);
    EXPECT_FALSE(shows("expvalue"));
}

TEST_F(PetCardTest, TheFigureStandsInTheFrameOfItsClassOnACardWithNothingElse)
{
    auto* stand = Node::create();
    add("node_model", stand);
    tellPets({ pet(1, kOtter, 12, CProto::petFighting) });

    // Filling the card twice must leave one figure, not two on top of each other.
    for (auto type : { kDetailOfPet, kDetailOfSouls })
        PetCard::setPetShowInfoByID(card, kOtter, kMyPet, type);
    ASSERT_EQ(stand->getChildren().size(), 1u);
    auto* framed = as<ZQCCBNode>(stand->getFirstChild());
    EXPECT_EQ(framed->member("stars")->getChildrenCount(), kItsClass);
    EXPECT_EQ(framed->member<Sprite>("generalModel")->getTexture(), TextureCache::load("publish/Card/pet_4.png"));
    EXPECT_EQ(framed->member<Sprite>("icon_element")->getTextureRect(),
        Sprite::createWithFrame(FrameCache::find(markFrame("shuxin_shui.png")))->getTextureRect());

    // The figure of the previous pet has to go even though there is none to replace it.
    PetCard::setPetShowInfoByID(card, 999, kPetOfTable, kDetailOfPet);
    EXPECT_FALSE(stand->getFirstChild()) << "a stranger has no class";
}
