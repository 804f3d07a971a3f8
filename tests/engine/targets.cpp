#include "engine/draw/nine_slice.h"
#include "engine/draw/program.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/shader_names.h"
#include "engine/file/files.h"
#include "engine/node/clipping.h"
#include "tests/engine/pictures.h"
#include "tests/support/test_folder.h"

using namespace engine;

namespace {

// Tests drawing into textures, and clipping.
class Targets : public PictureTest {
protected:
    static ColorLayer* area(Rect rect, Color color = {})
    {
        auto* layer = ColorLayer::create(color.r, color.g, color.b, 255, rect.size);
        layer->setPosition(rect.origin);
        return layer;
    }
    static ClippingNode* clip(Node* stencil, Node* content, bool inverted = false)
    {
        auto* node = ClippingNode::create(stencil);
        node->setInverted(inverted);
        node->addChild(content);
        return node;
    }
    // Returns a letter for the colour at each place, from left to right.
    std::string row(float y, std::initializer_list<float> places) const
    {
        std::string letters;
        for (float x : places)
            letters += letter(pixel(x, y));
        return letters;
    }
};

// Clips its children to the rectangle `part`.
struct Window : Node {
    Rect part;
    void visit() override
    {
        ScissorScope scope(this, part);
        Node::visit();
    }
};

Window* window(Rect part, Node* content)
{
    auto* node = make<Window>();
    node->part = part;
    node->addChild(content);
    return node;
}

}

TEST_F(Targets, StencilsShowWhatTheyCover)
{
    Ref<Node> stencil = area({ 20, 20, 20, 20 });
    stencil->setOpacity(0); // an invisible stencil still clips
    auto* node = clip(stencil, area({ 0, 0, 100, 100 }));
    scene->addChild(node);
    struct Case {
        bool inverted, hidden, empty;
        const char* expected; // the colours inside and outside of the stencil
    };
    for (auto& c : { Case { false, false, false, "W." }, { true, false, false, ".W" }, { false, true, false, ".." },
             { true, true, false, "WW" }, { false, false, true, "WW" } }) {
        node->setInverted(c.inverted);
        stencil->setVisible(!c.hidden);
        node->setStencil(c.empty ? nullptr : stencil);
        step();
        EXPECT_EQ(row(30, { 30, 50 }), c.expected);
        node->setStencil(stencil);
    }
}

TEST_F(Targets, OnlyStencilPixelsAboveTheThresholdCount)
{
    // A texture with the alpha values 0, 100 and 255 from left to right.
    auto* texture = Texture::fromPixels(3, 1, { 0, 0, 0, 0, 100, 100, 100, 100, 255, 255, 255, 255 }, { 30, 10 });
    texture->setLinear(false);
    auto* stencil = Sprite::create(texture);
    stencil->setPosition(50, 50);
    auto* node = clip(stencil, area({ 0, 0, 100, 100 }));
    scene->addChild(node);
    const std::initializer_list<float> places { 40, 50, 60, 70 };
    step();
    EXPECT_EQ(row(50, places), "WWW.");
    for (auto [threshold, expected] : { std::pair { 0.0f, ".WW." }, { 0.5f, "..W." } }) {
        node->setAlphaThreshold(threshold);
        step();
        EXPECT_EQ(row(50, places), expected);
    }
}

TEST_F(Targets, ClippingNests)
{
    // Eight nested nodes each clip another 5 points on the left. The ninth exceeds the limit and doesn't clip.
    Node* content = area({ 0, 0, 100, 100 });
    for (int i = 9; i > 0; --i)
        content = clip(area({ i * 5.0f, 0, 100, 100 }), content);
    scene->addChild(content);
    scene->addChild(area({ 0, 0, 10, 10 }, { 255, 0, 0 })); // drawn after the clipping nodes, so it must not be clipped
    step();
    EXPECT_EQ(row(50, { 38, 42 }), ".W");
    EXPECT_EQ(letter(pixel(5, 5)), 'R');

    // Two nested clipping nodes form a strip with a gap in the middle. This strip is the stencil of a third one.
    newScene();
    auto* ring = clip(area({ 20, 0, 60, 100 }), clip(area({ 40, 0, 20, 100 }), area({ 0, 0, 100, 100 }), true));
    scene->addChild(clip(ring, area({ 0, 0, 100, 100 })));
    step();
    EXPECT_EQ(row(50, { 10, 30, 50, 70, 90 }), ".W.W.");
}

TEST_F(Targets, WhatIsFadedOutIsNotDrawnButStillCutsAsAStencil)
{
    auto* stencil = area({ 40, 0, 20, 100 });
    stencil->setOpacity(0);
    scene->addChild(stencil);
    step();
    EXPECT_EQ(Director::get().drawCalls(), 0);
    stencil->removeFromParent();
    scene->addChild(clip(stencil, area({ 0, 0, 100, 100 })));
    step();
    EXPECT_EQ(row(50, { 30, 50, 70 }), ".W.");
}

TEST_F(Targets, ScissorsFollowTheirNode)
{
    auto* inner = window({ 0, 0, 20, 40 }, area({ 0, 0, 100, 100 }));
    inner->setPosition(10, 0);
    auto* outer = window({ 0, 0, 20, 20 }, inner);
    scene->addChild(outer);
    outer->setPosition(50, 50);
    step();
    EXPECT_EQ(row(55, { 58, 62, 72 }), ".W."); // only the intersection of both clipped areas is visible
    outer->setRotation(180);
    step();
    EXPECT_EQ(row(45, { 28, 38, 42 }), ".W.");
    EXPECT_EQ(letter(pixel(38, 55)), '.');
}

TEST_F(Targets, RenderTexturesAreUpsideDownAndShowUpright)
{
    auto* target = RenderTexture::create(20, 20);
    auto* picture = Sprite::create(corners());
    picture->setPosition(10, 10);
    target->begin();
    picture->visit();
    target->end();

    show(target, { 20, 50 });
    show(Sprite::create(target->getTexture()), { 50, 50 });
    show(Sprite::create(target->getTexture()), { 80, 50 })->setFlipY(true);
    step();
    EXPECT_EQ(around({ 20, 50 }), "RGBW");
    EXPECT_EQ(around({ 50, 50 }), "BWRG");
    EXPECT_EQ(around({ 80, 50 }), "RGBW");
    EXPECT_EQ(RenderTexture::create(0, 10), nullptr);
}

TEST_F(Targets, RenderTexturesNestAndKeepTheClipping)
{
    // While this node draws into one texture, inside a clipped view, it creates a second texture and draws into that.
    struct Baker : Node {
        void draw() override
        {
            auto *outer = RenderTexture::create(60, 60), *inner = RenderTexture::create(200, 20);
            outer->beginWithClear(0, 0, 1, 1);
            inner->begin();
            area({ 0, 0, 200, 20 }, { 255, 0, 0 })->visit();
            inner->end();
            inner->setPosition(30, 30);
            inner->visit();
            outer->end();
            outer->setPosition(50, 50);
            outer->visit();
        }
    };
    scene->addChild(clip(area({ 0, 0, 50, 100 }), make<Baker>()));
    step();
    EXPECT_EQ(row(30, { 10, 25, 45, 55 }), ".BB.");
    EXPECT_EQ(row(50, { 10, 25, 45, 55 }), ".RR.");
}

TEST_F(Targets, ATurnedSceneIsClippedRightlyInARenderTexture)
{
    // The game takes screenshots in this way: it rotates the scene by 180 degrees and draws it into a texture.
    scene->addChild(window({ 60, 10, 20, 30 }, area({ 0, 0, 100, 100 })));
    scene->addChild(clip(area({ 0, 90, 10, 10 }), area({ 0, 0, 100, 100 }, { 255, 0, 0 })));
    Ref<RenderTexture> target = RenderTexture::create(100, 100);
    target->begin();
    scene->setRotation(180);
    scene->visit();
    target->end();
    scene->setRotation(0);

    newScene();
    show(target.get());
    step();
    EXPECT_EQ(row(70, { 18, 22, 38, 42 }), ".WW.");
    EXPECT_EQ(row(58, { 30 }), ".");
    EXPECT_EQ(row(5, { 80, 95 }), ".R");
}

TEST_F(Targets, SavesUprightWithStraightAlpha)
{
    TestFolder folder;
    auto* target = RenderTexture::create(20, 20);
    auto* picture = Sprite::create(corners());
    picture->setPosition(10, 10);
    picture->setOpacity(128);
    target->begin();
    picture->visit();
    target->end();
    ASSERT_TRUE(target->save("share/shot/1.png"));
    EXPECT_FALSE(target->save("../outside.png"));

    auto image = decodeImage(*Files::readFile("share/shot/1.png"));
    ASSERT_EQ(image.pixels.size(), 20u * 20 * 4);
    EXPECT_EQ(std::vector<uint8_t>(image.pixels.begin(), image.pixels.begin() + 4),
        (std::vector<uint8_t> { 255, 0, 0, 128 }));
}

TEST_F(Targets, EverythingComesBackAfterTheContextWasLost)
{
    TestFolder folder;
    folder.put("file.png", encodePng({ 1, 1, { 0, 255, 0, 255 } }));
    show(Sprite::create("file.png"), { 10, 50 })->setScale(10);
    show(Sprite::create(corners()), { 30, 50 });

    auto* program = Program::create(kStandardVertexShader, "uniform vec4 c; void main() { gl_FragColor = c; }");
    program->setUniform("c", 1, 1, 0, 1);
    show(Sprite::create(corners()), { 60, 50 })->setProgram(program);

    auto* target = RenderTexture::create(20, 20);
    target->clear(1, 0, 1, 1);
    auto* picture = show(Sprite::create(target->getTexture()), { 90, 50 }); // exists longer than the render target
    auto* kept = show(RenderTexture::create(10, 10), { 50, 90 });
    scene->addChild(clip(area({ 0, 0, 10, 10 }), area({ 0, 0, 100, 20 })));
    step();
    auto look = [&] { return row(50, { 10, 60, 90 }) + around({ 30, 50 }) + row(5, { 5, 15 }); };
    auto before = look();
    EXPECT_EQ(before, "GYMRGBWW.");

    loseContext();
    step();
    EXPECT_EQ(look(), before);
    kept->clear(0, 1, 1, 1); // the test can still draw into the restored target
    step();
    EXPECT_EQ(letter(pixel(50, 90)), 'C');
    EXPECT_TRUE(picture);
}
