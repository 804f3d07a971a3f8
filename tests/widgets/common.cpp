/*
 * Checks icons, text links, award messages and the notice about combat power inside a running
 * game. The fixture registers invented things for several kinds of icon: one function finds a
 * thing by its id, and another notes which id was opened. Icon tests set a content, read the
 * labels and sprites of the icon's scene by name, and tap its button. Views that remove themselves
 * are held by a reference, so that they can still be asked afterwards.
 */
#include "Base/TextIds.h"
#include "engine/draw/sprite.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "Extensions/ZQTextLink.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/AwardView.h"
#include "GameUI/common/CombatPowerView.h"
#include "GameUI/common/ZQIconNode.h"
#include "ModelManager/UserManager.h"
#include "tests/shell/game.h"

using namespace engine;

namespace {

// Uses invented things with ids up to 9. The thing 5 is a fragment.
class CommonTest : public GameTest {
protected:
    CommonTest()
    {
        auto find = [](int id) -> std::optional<Content> {
            // Ids above 9 find nothing, which is how a test asks for a thing that doesn't exist.
            if (id > 9)
                return {};
            return Content { format("Thing %d", id), "publish/Card/t_weizhi.png", id == 5 };
        };
        addContentKind({ kIconGeneral, kIconSoul, kIconItem, kIconFragment, kIconSkill, kIconPet, kIconPetSoul },
            { find, [this](int id) { opened = id; } });
    }

    // Stays -1 until a thing is opened, so a test can tell "nothing opened" from the ids it uses.
    int opened = -1;
};

// Puts one icon above the rest of the game's scene, so that taps reach it. The helpers use what
// they find without a check, so each name must exist in the icon's scene file.
class IconTest : public CommonTest {
protected:
    IconTest()
    {
        icon->setPosition(320, 480);
        scene()->addChild(icon, 1000);
        step();
    }
    bool isSeen(const char* member) { return icon->getCCBNode()->FindNodeByName(member)->isVisible(); }
    std::string text(const char* member) { return icon->getCCBNode()->member<Label>(member)->getString(); }
    void tapIcon() { tap(icon->getCCBNode()->FindNodeByName("iconButton")); }

    ZQIconNode* icon = ZQIconNode::create("publish/Phase2/iconView_01.ccbi");
};

}

// One icon goes through the cases in their order, and what an earlier case left behind counts. The
// unknown kind and the unknown id 99 both still show "Thing 6" from the case before them, but
// without a picture. A case put in between would change these names.
TEST_F(IconTest, ShowsAThingAndOpensIt)
{
    expectFlaw("nowhere.ccbi");
    struct {
        _eIconTypeIndex kind;
        int id, count;
        // Asks for the number to be shown even if the count is 0.
        bool zero;
        std::string name;
        bool picture, number;
        // Names the one small sign that must be visible, or is empty if all three must be hidden.
        const char* mark;
    } cases[] = {
        { kIconItem, 1, 7, false, "Thing 1", true, true, "" },
        { kIconItem, 2, 0, false, "Thing 2", true, false, "" },
        { kIconItem, 3, 0, true, "Thing 3", true, true, "" },
        { kIconSilver, 0, 500, false, "500", true, false, "" },
        { kIconSoul, 4, 1, false, "Thing 4", true, true, "yuanIcon" },
        { kIconFragment, 5, 1, false, "Thing 5", true, true, "suiPianIcon" },
        { kIconPetSoul, 6, 1, false, "Thing 6", true, true, "jingpoIcon" },
        // The kind is unknown, so the previous name stays.
        { _eIconTypeIndex(12), 6, 1, false, "Thing 6", false, true, "" },
        { kIconItem, 99, 1, false, "Thing 6", false, true, "" },
        { kIconPet, 7, 1, false, "Thing 7", true, true, "" },
    };
    for (auto& [kind, id, count, zero, name, picture, number, mark] : cases) {
        icon->setContent(kind, id, count, zero);
        EXPECT_EQ(text("nameLabel"), name);
        EXPECT_EQ(isSeen("iconSprite"), picture) << name;
        EXPECT_EQ(isSeen("numNode"), number) << name;
        // The number's text is set even where its node is hidden.
        EXPECT_EQ(text("numLabel01"), std::to_string(count)) << name;
        for (const char* other : { "yuanIcon", "suiPianIcon", "jingpoIcon" })
            EXPECT_EQ(isSeen(other), std::string(other) == mark) << name;
        EXPECT_FALSE(isSeen("maskSprite")) << name;
    }
    // The plate behind the level must survive hiding the other sign, so the order of these two
    // calls matters.
    icon->setLevelVisible(true);
    icon->setYuanIconVisible(false);
    EXPECT_TRUE(isSeen("maskSprite")) << "a level keeps its plate";
    EXPECT_EQ(icon->getCCBNode()->FindNodeByName("iconSprite")->getPositionY(), 51) << "a pet raises it once";

    tapIcon();
    EXPECT_EQ(opened, 7);
    Object* tapped = nullptr;
    // With a handler of its own, the icon no longer opens its content. It now shows thing 1, yet
    // the last opened id stays 7.
    icon->setButtonEvents([&](Object* sender, int) { tapped = sender; });
    icon->setContent(kIconItem, 1);
    tapIcon();
    EXPECT_EQ(tapped, icon);
    EXPECT_EQ(opened, 7) << "the screen's own handler comes in its place";
    EXPECT_EQ(ZQIconNode::create("publish/nowhere.ccbi"), nullptr);
}

// The numbers -1 and -2 choose between two built-in heads. A loaded picture then takes their
// place, and the next player must not inherit its frame size or scale.
TEST_F(IconTest, ShowsAPlayersHead)
{
    auto* picture = icon->getCCBNode()->member<Sprite>("iconSprite");
    icon->setPlayerIcon(0, -1, "Lina");
    EXPECT_EQ(picture->getTexture(), TextureCache::load("publish/Card/t_nvzhujue.png"));
    // A download that brought no texture must not show the frame.
    icon->handleHeadLoaded("", nullptr, true);
    EXPECT_FALSE(isSeen("icon_kuang"));
    // A picture of 240 x 390 pixels.
    icon->handleHeadLoaded("", TextureCache::load("publish/Common/UI/exit_girl.png"), true);
    EXPECT_TRUE(isSeen("icon_kuang"));
    // The longer side is made to fit 80: 80 / 390 is about 0.205, and the width uses the same
    // factor.
    EXPECT_FLOAT_EQ(picture->getScaleX(), 80 / 390.0f);
    icon->setPlayerIcon(0, -2, "Leon");
    EXPECT_EQ(picture->getScaleX(), 1);
    EXPECT_EQ(picture->getTexture(), TextureCache::load("publish/Card/t_nanzhujue.png"));
}

TEST_F(IconTest, HasALabelForWhatIsOwnedAndNeeded)
{
    for (auto* file : { "Phase2/iconView_01.ccbi", "pet/iconView_01.ccbi", "pet/pinzhikuang_icon.ccbi" })
        EXPECT_TRUE(ZQIconNode::create(file)->getCCBNode()->member<Label>("label_num")) << file;
}

// The player's own id leads to the page. For the second half the player becomes number 7, so that
// 0 is surely somebody else, and a tap then ends in a tip.
TEST_F(IconTest, LeadsToThePlayersPage)
{
    ViewRegistry::add(kPlayerView, TestView::create);
    icon->setPlayerIcon(UserManager::Instance()->getGuid(), -1, "");
    tapIcon();
    EXPECT_EQ(game->CurViewID(), kPlayerView);
    game->ClosePopup();
    UserManager::Instance()->setGuid(7);
    icon->setPlayerIcon(0, -1, "");
    tapIcon();
    tick();
    EXPECT_EQ(as<Label>(findMember("tipString"))->getString(), StringManager::GetString(kTextNoSuchPlayer));
}

TEST_F(CommonTest, LinksOpenThingsUnlessTheyHaveNoPictureYet)
{
    // Id 1 has the same picture as the invented things of the fixture, and other ids have a
    // different one. The cases below depend on this difference.
    auto find = [](int id) { return Content { "", id == 1 ? "publish/Card/t_weizhi.png" : "publish/Card/t_a.png" }; };
    auto open = [this](int id) { opened = id; };
    addContentKind({ kIconItem, kIconEquipment }, { find, open });
    addContentKind({ kIconSoul }, { find, open, [this](int id) { opened = 100 + id; } });
    // A link holds its type, a kind and an id. Kind 1 opens id 1 in spite of its picture, while
    // kind 2 refuses it. Kind 4 was registered with a third function, so id 2 arrives as 102. A
    // negative id, one too large for an int and a missing one open nothing.
    for (auto [link, expected] : { std::pair { "2:1,1", 1 }, { "2:2,2", 2 }, { "2:4,2", 102 }, { "2:5,2", -1 },
             { "2:1,-2", -1 }, { "2:1,99999999999", -1 }, { "2:1", -1 }, { "2:2,1", -1 } }) {
        // Without this a link that opens nothing would still show the id of the case before.
        opened = -1;
        ZQTextLink::DoLink(nullptr, link, false);
        EXPECT_EQ(opened, expected) << link;
    }
    tick();
    EXPECT_EQ(as<Label>(findMember("tipString"))->getString(), StringManager::GetString(kTextNothingKnown));
}

// A loss turns the sign and shows the plain amount, so -5 reads "- 5". Affection that changes by 0
// shows a plus but has the sound of a loss. Souls get mark 1 and fragments mark 2.
TEST(Award, SaysWhatWasGained)
{
    addContentKind({ kIconGeneral, kIconItem, kIconSkill }, { [](int id) -> std::optional<Content> {
        return id < 9 ? std::optional(Content { "Thing", "thing.png", id == 5 }) : std::nullopt;
    } });
    struct {
        std::function<bool(AwardItem&)> fill;
        std::string text, sound;
        int mark;
    } cases[] = {
        { [](AwardItem& item) { return item.initExpParam(20); }, "Experience + 20", "", 0 },
        { [](AwardItem& item) { return item.initMoneyParam(2, -5); }, "Gold - 5", "", 0 },
        { [](AwardItem& item) { return item.initAdmireParam(-5); }, "Affection - 5", "haogandujiangdi", 0 },
        { [](AwardItem& item) { return item.initAdmireParam(0); }, "Affection + 0", "haogandujiangdi", 0 },
        { [](AwardItem& item) { return item.initAdmireParam(3); }, "Affection + 3", "haogandutisheng", 0 },
        { [](AwardItem& item) { return item.initItemParam(1, 3); }, "Thing x 3", "", 0 },
        { [](AwardItem& item) { return item.initItemParam(5, 3); }, "Thing x 3", "", 2 },
        { [](AwardItem& item) { return item.initSoulParam(1, 3); }, "Thing Souls x 3", "", 1 },
        { [](AwardItem& item) { return item.initSkillFragParam(2 << 3 | 7, 1); }, "Thing x 1", "", 2 },
    };
    for (auto& [fill, text, sound, mark] : cases) {
        AwardItem item;
        EXPECT_TRUE(fill(item)) << text;
        EXPECT_EQ(item.text(), text);
        EXPECT_EQ(item.sound, sound) << text;
        EXPECT_EQ(item.mark, mark) << text;
    }
    AwardItem unknown;
    // Both calls must fail: if the first succeeded, the second wouldn't even run.
    EXPECT_FALSE(unknown.initMoneyParam(4, 1) || unknown.initItemParam(10, 1));
    unknown.name = "Ticket";
    unknown.textMode = AwardItem::kNameAndCount;
    EXPECT_EQ(unknown.text(), "Ticket x 0");
    // A negative count makes the whole text empty, while 0 is still written.
    unknown.count = -1;
    EXPECT_EQ(unknown.text(), "");
}

// Each award adds a child to the view, so the count of children tells how many have appeared. At
// four frames a second, "1111" is the first second and "2222" the next.
TEST_F(CommonTest, AwardsComeASecondApart)
{
    AwardItem items[3];
    for (auto& item : items)
        item.initExpParam(1);
    auto* awards = AwardView::create(std::span(items).first(2));
    awards->setTag(kAwardViewTag);
    scene()->addChild(awards);
    std::string shown;
    // Writes one digit for each frame and stops as soon as the view has left its parent, or after
    // the given number of frames.
    auto watch = [&](int frames) {
        for (int i = 0; i < frames && awards->getParent(); ++i) {
            shown += std::to_string(awards->getChildrenCount());
            step(0.25);
        }
    };
    // The view removes itself at the end, and this reference keeps it alive for the checks after
    // that.
    Ref<Node> keep(awards);
    step(0);
    watch(3);
    awards->addItemPlay(std::span(items).first(1)); // must wait until the second list has been shown
    watch(100);
    // Only the first ten digits count, as the time the last award stays isn't fixed here. The 3 is
    // the award of the second list.
    EXPECT_EQ(shown.substr(0, 10), "1111222233");
    // The tag is cleared too, so a search for it no longer finds the finished view.
    EXPECT_EQ(awards->getTag(), 0);
    EXPECT_FALSE(awards->getParent());

    auto* owned = AwardView::create(items);
    Node* told = nullptr;
    // With a callback the view reports its end but stays in the scene.
    owned->setCallBack([&](Node* view) { told = view; });
    scene()->addChild(owned);
    step(0.25, 30);
    EXPECT_EQ(told, owned);
    EXPECT_TRUE(owned->getParent()) << "its owner removes it";
}

// The amount is positive in both cases, and the type alone decides the sign. After three seconds
// the view is gone, so the second round finds its own label.
TEST_F(CommonTest, CombatPowerIsToldOnce)
{
    for (auto [type, text] : { std::pair { kPowerRose, "Combat power +120" }, { kPowerFell, "Combat power -120" } }) {
        auto* view = CombatPowerView::create(type, 120);
        Ref<Node> keep(view);
        scene()->addChild(view);
        step();
        EXPECT_EQ(as<BitmapLabel>(findMember("resultcontent"))->getString(), text);
        step(0.5, 6);
        EXPECT_FALSE(view->getParent());
    }
}
