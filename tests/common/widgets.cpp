/*
 * Exercises the small widgets that the game's screens share, from rolling counters and experience
 * bars to pagers, player rows and result popups. The tests build a widget or load a layout, let
 * time pass with step() or PLAY, and read back text, colours, positions or pixels. Several reuse
 * one widget for opposite states, so that whatever an earlier state left behind makes an
 * expectation fail.
 */
#include "Base/TextIds.h"
#include "engine/draw/program.h"
#include "engine/draw/render_texture.h"
#include "engine/text/bitmap_label.h"
#include "engine/ui/scroll_view.h"
#include "Extensions/RenderTextureFactory.h"
#include "Extensions/ZQChooser.h"
#include "Extensions/ZQProgressView.h"
#include "Framework/ResultTip.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/ExpBar.h"
#include "GameUI/common/NumberScrollLabel.h"
#include "GameUI/common/PagedIcons.h"
#include "GameUI/common/PlayerRow.h"
#include "ModelManager/Character.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/TipMessages.h"
#include "tests/common/shared.h"

using namespace engine;

namespace {

using WidgetsTest = SharedTest;

class CounterTest : public SharedTest, public INumberScrollCallBacker {
protected:
    void SetUp() override
    {
        SharedTest::SetUp();
        counter = staged(NumberScrollLabel::create());
        counter->initWithParam(4, 36, 50, 1, 1, 1);
        counter->registeRollCallBacker(this);
    }
    void onRollOver() override { ++rolls; }

    // Returns what the counter shows. "_" is an empty wheel, and "~" a wheel that is between two digits.
    std::string read() const
    {
        std::string digits;
        for (auto& wheel : counter->getChildren()) {
            // A digit takes 55 units, less an offset of 2: a wheel at 163 gives 3, one at -57
            // gives -1 and counts as empty, and one at 190 is between digits. The lowest digit is
            // the first child, so each is put in front.
            float turned = (wheel->getPositionY() + 2) / 55;
            digits.insert(0, turned <= -0.9f ? "_" : turned == std::round(turned) ? std::to_string(int(turned)) : "~");
        }
        return digits;
    }
    std::string after(int number)
    {
        counter->rollToNum(number);
        step(0.1, 12);
        return read();
    }

    Ref<NumberScrollLabel> counter;
    int rolls = 0;
};

}

TEST_F(CounterTest, ShowsTheLowestDigitsAndBlanksTheRest)
{
    EXPECT_EQ(read(), "____");
    // Each number is rolled to from the one before. The zeros inside 1005 stay, 987 blanks the
    // wheel that showed 1, and 567890 loses its two highest digits.
    for (auto [number, digits] : { std::pair { 1005, "1005" }, { 987, "_987" }, { 12, "__12" }, { 0, "____" },
             { 567890, "7890" }, { INT_MIN, "____" }, { 100, "_100" } })
        EXPECT_EQ(after(number), digits) << number;
}

TEST_F(CounterTest, OnlyWheelsThatChangeSpinAndNoneIsLeftHalfway)
{
    after(1234);
    step(0.1, 5);
    EXPECT_EQ(rolls, 1);
    // Only the last wheel differs from 1234, so it alone is between digits after three steps. The
    // next numbers may interrupt a roll that is still running.
    counter->rollToNum(1239);
    step(0.1, 3);
    EXPECT_EQ(read(), "123~");
    counter->rollToNum(2239);
    step(0.1, 3);
    EXPECT_EQ(after(2240), "2240");
}

TEST_F(CounterTest, RollsNothingAfterItHasLeftTheStage)
{
    after(12);
    // Off the stage the counter loses its wheels, so read() returns an empty string until
    // initWithParam() builds new ones. The Ref keeps the counter itself alive meanwhile.
    counter->removeFromParent();
    staged(counter.get());
    EXPECT_EQ(after(34), "");
    counter->initWithParam(2, 36, 50, 1, 1, 1);
    EXPECT_EQ(after(30), "30");
}

TEST_F(WidgetsTest, AnOutlineIsFlatAndAsWideAsAsked)
{
    auto* black = staged(ColorLayer::create(0, 0, 0, 255));
    black->setPosition(0, 0);
    Ref tile = Sprite::create("publish/Card/t_weizhi.png"); // a picture of 96 x 96 pixels
    tile->setAnchorPoint({ 0, 0 });
    tile->setPosition(200, 300);
    tile->setVisible(false);
    tile->setOpacity(90);
    for (int width : { 8, 10, 0 }) {
        auto* outline = RenderTextureFactory::createStrokePlat(tile, width, { 0, 255, 0 }, 255, 0.3f);
        EXPECT_EQ(outline->getContentSize().width, 96 + 2 * width);
        // Otherwise the outline of width 10 would still cover x = 198 when width 0 is checked, and
        // that pixel has to be black.
        black->removeAllChildren();
        black->addChild(outline);
        step();
        EXPECT_NEAR_COLOR(pixel(248, 348), 0, 255, 0);
        // The tile's left edge is at 200, so the outline begins at 200 - width. For width 8 that
        // is 192: x = 193 has to be green and x = 190 black.
        EXPECT_GT(pixel(float(201 - width), 348).g, 60) << width;
        EXPECT_NEAR_COLOR(pixel(float(198 - width), 348), 0, 0, 0);
    }
    EXPECT_EQ(tile->getPosition(), (Point { 200, 300 }));
    EXPECT_EQ(tile->getOpacity(), 90);
    EXPECT_FALSE(tile->isVisible() || tile->getProgram());
}

TEST_F(WidgetsTest, WhatIsShortIsRedUntilThereIsEnough)
{
    auto& file = *ZQCCBNode::create("publish/gallery/shared.ccbi");
    auto& label = *file.member("enough");
    const Color own = label.getColor(), red { 255, 0, 0 };
    // Short counts come before and after sufficient ones, so red has to give way to the label's
    // own colour again. Exactly 30 of 30 is enough.
    for (int owned : { 29, 5, 30, 0, 31 }) {
        Cost::show(file, "enough", owned, 30);
        EXPECT_EQ(label.getColor(), owned < 30 ? red : own) << owned;
    }
    EXPECT_EQ(text(file, "enough"), "31/30");
    Cost::showApart(file, { .needed = "too_little", .owned = "enough", .group = "rating" }, 1000, 5);
    EXPECT_GT(file.member("rating")->getPositionX(), 0) << "a long count at the left moves both to the right";
}

TEST_F(WidgetsTest, APriceWithinATextStandsWhereTheTableHasANumber)
{
    EXPECT_EQ(Cost::textWith(kTextGoldPrice, { Cost::priceText(250'000) }), "250000 gold");
    EXPECT_EQ(
        Cost::textWith(kTextAppraisalPrice, { "Brush", 2, "Brush", "100k" }), "Brush ×2 each. No Brush: 100k gold.");
}

TEST_F(WidgetsTest, ABarFillsBeforeItBeginsTheNextLevel)
{
    // A level that needs 0 experience gives 0 instead of dividing by it. The second pair exceeds a
    // signed 32-bit int, and its 74.99 is cut to 74.
    EXPECT_EQ(ExpBar::percent(5, 0), 0);
    EXPECT_EQ(ExpBar::percent(2'999'999'999, 4'000'000'000), 74);

    auto& bar = *staged(ZQCCBNode::create("publish/gallery/shared.ccbi"))->member<ZQProgressView>("bar");
    std::vector<float> atLevelUp;
    auto note = [&] { atLevelUp.push_back(bar.getPercentage()); };
    // From 90 the bar first fills to 100, where note runs, and then ends at 20 in the next level.
    // The second roll goes down without a new level, so it stands at 40 well before its 0.5 is
    // over, and note isn't called.
    bar.runAction(ExpBar::roll({ 90, 20, true }, 0.5f, note));
    step(0.1, 7);
    EXPECT_EQ(bar.getPercentage(), 20);
    bar.runAction(ExpBar::roll({ 70, 40 }, 0.5f, note));
    step(0.1, 2);
    EXPECT_EQ(bar.getPercentage(), 40);
    EXPECT_EQ(atLevelUp, std::vector { 100.f });
}

TEST_F(WidgetsTest, PagesKeepTheirPlaceAndShowWhereThereIsMore)
{
    auto* page = staged(make<SceneCell>("publish/gallery/shared.ccbi"));
    page->setPosition(0, 0);
    for (auto* other : { "cards", "rows", "lights" })
        page->node(other).setVisible(false);
    int count = 9;
    PagedIcons icons;
    icons.setUp(*page,
        { .pager = "drops",
            .count = [&] { return count; },
            .icon = [](int i) { return Label::create(format("Icon %d", i), "", 20); } });
    auto state = [&] {
        step(0.1, 3);
        auto& dots = *as<ZQChooser>(page->node("choose").getFirstChild());
        return format("%s%d of %d%s", shown("leftbtn") ? "< " : "", dots.selectIndex() + 1, dots.getChildrenCount(),
            shown("rightbtn") ? " >" : "");
    };
    EXPECT_EQ(state(), "1 of 3 >");
    PLAY("tap rightbtn");
    EXPECT_EQ(state(), "< 2 of 3 >");
    // A reload keeps the second page, which holds icons 4 to 7 at four to a page.
    icons.reload();
    PLAY("until text \"Icon 7\"; drag drops by -300,0; until text \"Icon 8\"");
    EXPECT_EQ(state(), "< 3 of 3");
    // With 5 icons the third page is gone and the pager falls back to the second. One page or none
    // has no dots, which reads "1 of 0" because the selected index is still 0.
    for (auto [left, then] : { std::pair { 5, "< 2 of 2" }, { 4, "1 of 0" }, { 0, "1 of 0" } }) {
        count = left;
        icons.reload();
        EXPECT_EQ(state(), then) << left;
    }
    // The pager was set up with locals of this test, so the page has to go while they still exist.
    page->removeFromParent();
}

TEST_F(WidgetsTest, APlayersRowIsFilledAnew)
{
    auto& row = *ZQCCBNode::create("publish/gallery/player_row.ccbi");
    auto* me = Character::Instance();
    me->setSuperHuiyuan(true);
    me->setHuiyuanShowFlag(0, true);
    PlayerRow::show(row, { UserManager::Instance()->getGuid(), std::string(32, 'W'), -1, 30, 3, 900 });
    EXPECT_TRUE(
        isSeen(row, "huiyuanIcon") && showsPicture(row, "huiyuanIcon", "publish/Common/UI/vip.plist#cjhy_icon.png"));
    EXPECT_TRUE(showsPicture(row, "headimg", "publish/Card/t_nvzhujue.png"));
    auto name = row.member("name")->getBoundingBox(), vip = row.member("vip")->getBoundingBox();
    EXPECT_GE(vip.origin.x, name.origin.x + name.size.width);
    EXPECT_LE(vip.origin.x + vip.size.width, 440) << "where the row's button begins";

    // The same row is filled again, so what the first player had and the stranger lacks must be
    // hidden.
    PlayerRow::show(row, { .guid = 77, .name = "Stranger", .level = 4, .vip = -1 });
    EXPECT_EQ(text(row, "labelLv"), "4 lvl");
    for (auto* member : { "vip", "huiyuanIcon", "zhanli", "sprite_friend" })
        EXPECT_FALSE(isSeen(row, member)) << member;
}

TEST_F(WidgetsTest, AResultTakesThePlaceOfTheLastAndTellsOfItsEnd)
{
    auto& home = *game->GetViewByID(kHomeView);
    CProto::stHighlightMsgUnit lines[3];
    for (int i = 0; auto* message : { "Attack +5", "second detail", "third" }) {
        lines[i].line = i < 2;
        lines[i++].message = message;
    }
    std::string ended;
    ResultTip::show(home, ResultTip::create("Earlier"), [&] { ended += "earlier"; });
    step();
    // This replaces the first result before it has ended, and the first one's callback is dropped
    // with it.
    ResultTip::show(home, ResultTip::create(lines), [&] { ended += "later"; });
    step(0.1, 3);
    EXPECT_EQ(textOf("resultcontent"), "Attack +5");
    EXPECT_EQ(textOf("resulttip"), "");
    PLAY("until gone resultcontent; wait 0.2");
    EXPECT_EQ(ended, "later");
}

TEST_F(WidgetsTest, AWindowIsNoHigherThanItsList)
{
    auto* file = staged(ZQCCBNode::create("publish/Common/UI/plsy_jiangli.ccbi"));
    auto height = [&](const char* member) { return file->member(member)->getContentSize().height; };
    auto& list = *file->member<ScrollView>("scrollview");
    auto* close = file->member("btn_close");
    const float whole = height("window"), corner = whole - close->getPositionY();
    // The window has to lose as much height as the list's view does, while the close button keeps
    // its distance from the top edge.
    list.setContentSize({ 532, 140 });
    fitWindow(*file, "scrollview");
    EXPECT_EQ(list.getViewSize().height, 140);
    EXPECT_EQ(height("window"), whole - 200);
    EXPECT_EQ(height("window") - close->getPositionY(), corner);

    list.setContentSize({ 532, 500 });
    fitWindow(*file, "scrollview");
    EXPECT_EQ(height("window"), whole - 200) << "longer lists scroll";
}
