/*
 * Checks cards, their bars, body pictures and a boss card on the battle field while no battle is
 * played. Each test puts its nodes on the field that FieldTest has opened, starts an action or
 * sets a value, moves time on with playTo() or step(), and then reads positions, opacities, mesh
 * corners or child counts. Without queue(), playTo() counts from the start of the test, so
 * playTo(0.18) followed by playTo(0.44) plays 0.26 in the second call. FieldTest switches drawing
 * off, so a test that reads pixels has to switch it on first.
 */
#include "Battle/render/BattleBossCard.h"
#include "Battle/render/CardAction.h"
#include "engine/action/actions.h"
#include "engine/draw/progress_timer.h"
#include "tests/battle/render_field.h"

using namespace engine;

using BattleCardTest = FieldTest;

TEST_F(BattleCardTest, StandsOnItsFeetAtEitherScaleAndNeedsItsPictures)
{
    auto init = cardAt({ 30, -200 });
    init.depth = -20;
    auto* card = field->addCard(init);
    EXPECT_EQ(card->getZOrder(), 80);
    // The middle of the field is at 320, 480 in the world, so feet at 30, -200 stand at 350, 280.
    // They must stay there when reset() changes the scale from 0.8 to 1.
    EXPECT_AT(card->getBottom()->toWorldSpaceAR({}), 350, 280);
    card->reset();
    EXPECT_EQ(card->getScale(), 1);
    EXPECT_AT(card->getBottom()->toWorldSpaceAR({}), 350, 280);

    init.base = nullptr;
    EXPECT_FALSE(field->addCard(init));
    // The refused card must not take up an index, so the first card is still the only one.
    EXPECT_FALSE(field->getCard(1) || field->getCard(-1));
    EXPECT_EQ(field->getCardIndex(nullptr), -1);

    // The body texture from cardAt() is still set, so this also shows that a file name wins over a
    // texture.
    init.bodyFile = "publish/Card/tesmarok.png";
    init.baseFile = "publish/Card/dizuo_z.png";
    EXPECT_EQ(field->addCard(init)->getBody()->getTexture(), TextureCache::load(init.bodyFile));
}

TEST_F(BattleCardTest, EffectsStandOnTheCrackedBaseAtLowHealthIfThereIsOne)
{
    auto init = cardAt({});
    auto* card = field->addCard(init);
    init.crackFile.clear();
    auto* uncracked = field->addCard(init);
    // The base is cracked only above 0 and below 20. Both limits themselves give the whole base.
    for (auto [health, cracked] : { std::pair { 19.9f, true }, { 20, false }, { 0, false } }) {
        card->getHPBar()->setPercent(health);
        uncracked->getHPBar()->setPercent(health);
        EXPECT_EQ(card->getBottom()->getName() == "lie02", cracked) << health;
        EXPECT_TRUE(uncracked->getBottom());
    }
}

TEST_F(BattleCardTest, FadesAsOnePictureAndTakesNoTint)
{
    auto* card = field->addCard(cardAt({}));
    card->runAction(Spawn::create(FadeOut::create(0.1f), TintTo::create(0.1f, 255, 0, 0)));
    playTo(0.2);
    EXPECT_EQ(card->getBody()->getOpacity() + card->getBottom()->getOpacity(), 0);
    EXPECT_FALSE(card->getHPBar()->isVisible());
    EXPECT_EQ(card->getColor(), Color {});
    // The bar is either shown or hidden, and even an opacity of 1 is enough to show it.
    card->setOpacity(1);
    EXPECT_TRUE(card->getHPBar()->isVisible());
}

TEST_F(BattleCardTest, TheOutlineIsAWholeRingThatIsDrawnWhenFirstShown)
{
    auto init = cardAt({});
    init.body = TextureCache::load("publish/Card/face_10001.png"); // 96 x 96 pixels
    init.cardScale = 1;
    auto* without = field->addCard(init);
    without->setStroke(true, true);
    EXPECT_EQ(without->getStrokeNode()->getChildrenCount(), 0);
    // Hidden, because it stands in the same place as the next card and would spoil the pixels that
    // are read below.
    without->setVisible(false);

    init.stroke = true;
    auto* card = field->addCard(init);
    EXPECT_EQ(card->getStrokeNode()->getChildrenCount(), 0);
    // The card's own picture becomes transparent, so the blue that is measured can only come from
    // the ring.
    card->setOpacity(0);
    card->setStroke(true, true);
    Director::get().setDrawing(true);
    step();
    // Half of the picture is 48 points, so 53 lies just outside its edge and 10 well within it.
    for (Point way : { Point { 1, 0 }, { -1, 0 }, { 0, 1 }, { 0, -1 } }) {
        Point onRing = card->toWorldSpace(way * 53), inside = card->toWorldSpace(way * 10);
        EXPECT_GT(pixel(onRing.x, onRing.y).b, 120) << way.x << ", " << way.y;
        EXPECT_LT(pixel(inside.x, inside.y).b, 60);
    }
}

TEST_F(BattleCardTest, ABarWaitsThenRunsAndMakesRoomForItsEffects)
{
    auto* bar = BattleProgressBar::create(BATTLE_PROGRESS_BAR_INIT::health(30));
    field->addChild(bar);
    bar->setPercent(80);
    // The bar still shows 30 shortly before it starts to run, and it has reached 80 by 0.44.
    playTo(0.18);
    EXPECT_EQ(bar->getProgressTimer()->getPercentage(), 30);
    playTo(0.44);
    EXPECT_EQ(bar->getProgressTimer()->getPercentage(), 80);

    bar->playBoon();
    EXPECT_FALSE(bar->getBG()->isVisible());
    playTo(3);
    EXPECT_TRUE(bar->getBG()->isVisible() && bar->getProgressTimer()->isVisible());
    EXPECT_FALSE(effect(bar, "boon"));
}

TEST_F(BattleCardTest, ABodyLeansInItsPlaceAlsoWhenMirrored)
{
    for (bool mirror : { false, true }) {
        auto* body = CardSprite::create("publish/Card/enemy_10001.png", mirror);
        field->addChild(body);
        auto &lowerLeft = body->quads().front()[1], &upperRight = body->quads().back()[2];
        float way = mirror ? -1 : 1;
        // Mirroring moves the corners and leaves the texture coordinates alone. This corner is at
        // x 0 normally and at x 200 when mirrored, but keeps u 0 and v 1.
        EXPECT_EQ((Point { lowerLeft.u, lowerLeft.v }), (Point { 0, 1 }));

        auto* lean = CardAction::create(0.2f, 1.06f);
        // The way back is made before the lean runs, and the Ref keeps it alive until it is
        // needed.
        Ref back = lean->reverse();
        body->runAction(lean);
        step(0.1, 3);
        EXPECT_AT((Point { lowerLeft.x, lowerLeft.y }), 100 - 100 * way, 0);
        // The upper corner goes from 200, 270 to about 279, 356, or from 0 to about -79 when
        // mirrored, while the feet stay in place.
        EXPECT_AT((Point { upperRight.x, upperRight.y }), 100 + 179.1f * way, 27 * 13.18f);
        body->runAction(back);
        step(0.1, 3);
        EXPECT_AT((Point { upperRight.x, upperRight.y }), 100 + 100 * way, 270);

        body->runAction(CardActionFightReady::create(0, 2, 4));
        step();
        // The shift of 4 points goes to the right in both cases: 200 becomes 204, and 0 becomes 4.
        EXPECT_AT((Point { upperRight.x, upperRight.y }), 104 + 100 * way, 260);
        EXPECT_EQ(lowerLeft.y, 0);
    }
}

TEST_F(BattleCardTest, ShadowsOfABodyGoByThemselves)
{
    int before = field->getChildrenCount();
    field->addCard(cardAt({}))->getBody()->runAction(CardActionShadow::create(0.1f));
    step(0.05, 3);
    // Shadows are added to the field itself, and they have to remove themselves.
    EXPECT_GT(field->getChildrenCount(), before);
    step(0.2, 4);
    EXPECT_EQ(field->getChildrenCount(), before);
}

TEST_F(BattleCardTest, ABossBreathesAndFadesWithItsShadow)
{
    auto* boss = BattleBossCard::create({ { 320, 480 }, "publish/Card/tesmarok.png" });
    field->addChild(boss);
    boss->showCard(false, 0.5f);
    playTo(1);
    auto* holder = boss->getFirstChild();
    EXPECT_NEAR(holder->getScale(), 1.04, 0.002);
    // The holder's first child is the body, and the shadow hangs from it. Both have to reach 0.
    EXPECT_EQ(holder->getFirstChild()->getOpacity() + holder->getFirstChild()->getFirstChild()->getOpacity(), 0);
}
