// The shaders and animations of the battle's effects.
#include "Battle/render/effects/EffectActions.h"
#include "Battle/render/effects/RenderTextureStroke.h"
#include "Battle/render/effects/ShaderSprite.h"
#include "Battle/render/effects/ShakeAction.h"
#include "Battle/render/effects/WaterSprite.h"
#include "engine/action/actions.h"
#include "engine/draw/render_texture.h"
#include "engine/file/files.h"
#include "tests/engine/pictures.h"
#include "tests/paths.h"
#include "tests/support/test_folder.h"

using namespace engine;

namespace {

// Draws effects into a small scene and reads pixels back, so shaders, render textures and actions
// are judged by what appears. The test pictures have known colours, and around() gives the colours
// of the four quarters as letters, from the top left to the bottom right. Time moves only with
// step, and step(0) draws or starts an action without letting time pass.
class EffectTest : public PictureTest {
protected:
    // Writes a picture of 20 x 20 pixels. `quarters` are the colours of its quarters, beginning at the top left.
    std::string pictureFile(const std::string& name, std::array<uint32_t, 4> quarters)
    {
        Image image { 20, 20 };
        image.pixels.clear();
        for (int i = 0; i < 400; ++i) {
            // i / 200 is the half and i % 20 / 10 the column: pixel 215 gives 1 * 2 + 1 = 3, the
            // bottom right.
            auto color = Color::fromArgb(quarters[i / 200 * 2 + i % 20 / 10]);
            image.pixels.insert(image.pixels.end(), { color.r, color.g, color.b, 255 });
        }
        // The bundle stays in the search path, because the game may be running and needs its pictures.
        Files::setSearchPaths({ m_folder.path(), bundlePath() });
        Files::writeFile(m_folder.path() / name, encodePng(image));
        return name;
    }

    // A gradient from dark on the left to light on the right. A pixel's brightness shows which part of the texture was
    // drawn there.
    static Texture* ramp()
    {
        std::vector<uint8_t> pixels;
        for (int i = 0; i < 20; ++i)
            pixels.insert(pixels.end(), 3, uint8_t(i * 13));
        return Texture::fromRgb888(pixels, 20, 1, { 20, 20 });
    }

    TestFolder m_folder;
};

TEST_F(EffectTest, AFigureShowsThroughItsMaskAndPulsesWhereThatIsBlue)
{
    auto figure = pictureFile("figure.png", { 0xFFFFFF, 0xFFFFFF, 0xFF0000, 0xFF0000 });
    auto* sprite = show(ShaderSprite::create(figure, pictureFile("mask.png", { 0x0000FF, 0xFF0000, 0, 0x000080 })));
    step(0);
    EXPECT_EQ(around(), "WWRR");
    step(0.25, 2);
    // The colours must be the same after the context was lost, and step(0) does not move the pulse
    // on. Full blue takes 105 from 255, half blue about 53, which gives 202.
    for (int contexts = 0; contexts < 2; ++contexts) {
        EXPECT_NEAR_COLOR(pixel(45, 55), { 150, 150, 150 });
        EXPECT_NEAR_COLOR(pixel(55, 55), { 255, 255, 255 }); // not dimmed, because the mask has no blue here
        EXPECT_NEAR_COLOR(pixel(55, 45), { 202, 0, 0 }); // dimmed half as much, because the mask is only half blue here
        loseContext();
        step(0);
    }
    sprite->setOpacity(0);
    step(0);
    EXPECT_EQ(around(), "....");
    sprite->setColor({ 1, 2, 3 });
    EXPECT_EQ(sprite->getSpriteG()->getColor(), (Color { 1, 2, 3 }));
    // The sprite's opacity is still 0, but the new inner sprite has its own and covers the figure.
    sprite->setSpriteG(Sprite::create(plain(0, 255, 0)));
    sprite->getSpriteG()->setPosition(10, 10);
    step(0);
    EXPECT_EQ(around(), "GGGG");
}

TEST_F(EffectTest, WithoutAMaskAFigureIsAPlainSprite)
{
    overlookFlaws("missing.png");
    auto figure = pictureFile("figure.png", { 0xFF0000, 0x00FF00, 0x0000FF, 0xFFFFFF });
    EXPECT_FALSE(ShaderSprite::create("missing.png", figure));
    // Without a usable mask the sprite has no inner sprites, so the black one that is set below
    // must not appear.
    for (auto* mask : { "", "missing.png" }) {
        newScene();
        auto* sprite = show(ShaderSprite::create(figure, mask));
        sprite->setSpriteR(Sprite::create(plain(0, 0, 0)));
        step();
        EXPECT_EQ(around(), "RGBW");
        EXPECT_EQ(sprite->getChildrenCount(), 0);
    }
}

TEST_F(EffectTest, WaterRipplesOnlyWhereItsOwnMaskIsGreen)
{
    auto* picture = ramp();
    show(Sprite::create(picture), { 50, 20 });
    show(WaterSprite::createWithTexture(picture, plain(255, 0, 255)), { 50, 50 });
    show(WaterSprite::createWithTexture(picture, plain(0, 255, 0)), { 50, 80 });
    step(0);
    auto atFirst = pixel(48, 80);
    // This is half of the ripple's 1.4 seconds. The sprite whose mask has no green must still
    // match the plain one at the same x, where the gradient would reveal a shift.
    step(0.7);
    EXPECT_EQ(pixel(48, 50), pixel(48, 20));
    EXPECT_NE(pixel(48, 80), atFirst);
    step(0.7); // the ripple has ended and starts again
    EXPECT_EQ(pixel(48, 80), atFirst);
}

TEST_F(EffectTest, AStrokeSurroundsTheSpriteAndLeavesItAsItWas)
{
    auto* sprite = Sprite::create(plain(255, 255, 255));
    sprite->setPosition(7, 8);
    sprite->setVisible(false);
    sprite->setOpacity(9);
    auto* stroke = RenderTextureStroke::createStroke(sprite, 10, { 0, 255, 0 }, 255);
    // The size is 20 + 2 * 10, and the position moves by the same 10: 7 + 10 and 8 + 10.
    EXPECT_EQ(stroke->getContentSize(), (Size { 40, 40 }));
    EXPECT_EQ(stroke->getPosition(), (Point { 17, 18 }));
    EXPECT_EQ(std::tuple(sprite->getPosition(), sprite->isVisible(), sprite->getOpacity(), sprite->getColor()),
        std::tuple(Point { 7, 8 }, false, 9, Color { 255, 255, 255 }));

    show(Sprite::create(stroke->getTexture()));
    step();
    // 15 from the centre is 5 beyond the sprite's edge both ways, so 7.1 from its corner and
    // within the stroke of 10. 19 is 9 beyond both ways, so 12.7 away and outside.
    EXPECT_EQ(around({ 50, 50 }, 15), "GGGG");
    EXPECT_EQ(around({ 50, 50 }, 19), "...."); // the corners of the stroke are round
}

TEST_F(EffectTest, ABlurFillsTheScreenUprightAndOutlivesTheContext)
{
    // Four different corners reveal a picture that is upside down or mirrored.
    show(RenderTextureStroke::createBlur(Sprite::create(corners())));
    step();
    EXPECT_EQ(around({ 50, 50 }, 45), "RGBW");
    loseContext();
    step();
    EXPECT_EQ(around({ 50, 50 }, 45), "RGBW");
}

TEST_F(EffectTest, GreyIgnoresTheTintUntilItIsTakenAway)
{
    auto* sprite = show(Sprite::create(plain(255, 0, 0)));
    show(RenderTextureStroke::createGlow(sprite), { 20, 20 });
    sprite->setOpacity(0);
    // Red becomes the grey 0.299 * 255 = 76. The opacity of 0 counts only in the last row, where
    // the uniform colour is off.
    for (auto [gray, uniformColour, seen] : { std::tuple { true, true, Pixel { 76, 76, 76 } },
             { false, true, Pixel { 255, 0, 0 } }, { false, false, Pixel {} } }) {
        RenderTextureStroke::setGray(sprite, gray, uniformColour);
        step();
        EXPECT_NEAR_COLOR(pixel(50, 50), seen);
    }
    // The glow was drawn while the sprite was opaque, and its picture does not follow later
    // changes.
    EXPECT_NEAR_COLOR(pixel(20, 20), { 250, 0, 0 });
}

TEST_F(EffectTest, ShakesEndAtScaleOneAndTheOldRotationAndNeverUseTheirEndValues)
{
    auto* node = show(Node::create());
    node->setRotation(30);
    node->setScale(2);
    auto* shake = ShakeAction::create(0.2f, 0.2f, 0, 0.5f, false);
    node->runAction(Repeat::create(shake, 3));
    step(0);
    step(0.05);
    EXPECT_NEAR(node->getRotation(), 32, 0.01);
    while (node->getRunningActionCount()) {
        step();
        EXPECT_GE(node->getScale(), 1);
    }
    EXPECT_NEAR(node->getRotation(), 30, 0.001);
    // Neither the old scale of 2 nor the end value of 0.5 is left here. Only DoEnd applies the end
    // values.
    EXPECT_EQ(node->getScale(), 1);
    ShakeAction::create(0.2f, 0.2f, 0, 0.5f, false)->DoEnd(node);
    EXPECT_EQ(std::pair(node->getRotation(), node->getScale()), std::pair(0.f, 0.5f));
}

TEST_F(EffectTest, AFallSpeedsUpAndANegativeHeightLifts)
{
    // 100 is the lower end both times. The way covered grows with the cube of the time: at half
    // time it is 600 / 8 = 75 down from 700, or 80 / 8 = 10 up from 100.
    for (auto [height, way] : { std::pair { 600.f, std::array { 700, 625, 100 } }, { -80.f, { 100, 110, 180 } } }) {
        auto* node = show(Node::create());
        node->runAction(FreeFallAction::create(1, height, { 0, 100 }));
        for (double seconds = 0; int y : way) {
            step(std::exchange(seconds, 0.5));
            EXPECT_EQ(node->getPosition(), (Point { 50, float(y) }));
        }
    }
}

TEST_F(EffectTest, ATrailLiesBehindItsNodeAndGoesAtTheEnd)
{
    auto* node = show(Sprite::create(plain(255, 0, 0)), { 20, 50 });
    node->runAction(Spawn::create(
        ShadowAction::create(0.4f, { 0, 0, 255 }, plain(255, 255, 255)), MoveBy::create(0.2f, { 60, 0 })));
    step(0);
    step(0.1, 2);
    EXPECT_GT(pixel(20, 60).b, 50);
    EXPECT_EQ(letter(pixel(80, 55)), 'R');
    step(0.1, 2);
    // The trail adds its parts to the scene, and after 0.4 seconds only the node may be left.
    EXPECT_EQ(scene->getChildrenCount(), 1);
}

}
