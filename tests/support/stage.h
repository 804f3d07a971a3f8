#pragma once

#include "engine/app/director.h"
#include "engine/draw/image.h"
#include "engine/node/layer.h"
#include "tests/support/flaws.h"

#include <gtest/gtest.h>

// For tests that draw: an offscreen surface, a design size, and a running scene without content.
//
//     class ButtonTest : public StageTest { };
//     TEST_F(ButtonTest, Shines) { scene->addChild(...); step(); EXPECT_EQ(pixel(10, 20), (Pixel { 255, 0, 0 })); }
class StageTest : public testing::Test {
public:
    struct Pixel {
        int r = 0, g = 0, b = 0;
        bool operator==(const Pixel&) const = default;
    };
    friend std::ostream& operator<<(std::ostream& out, const Pixel& p)
    {
        return out << '(' << p.r << ", " << p.g << ", " << p.b << ')';
    }

protected:
    // Without a design size, the frame's size is used.
    explicit StageTest(
        int frameWidth = 640, int frameHeight = 960, engine::Size design = {}, engine::Fit fit = engine::Fit::ShowAll);
    ~StageTest() override;

    void step(double seconds = 1 / 30.0, int frames = 1);
    engine::Scene* newScene(); // replaces the running scene, and waits until the new one is shown
    void setFrame(int width, int height, engine::Size design = {}, engine::Fit fit = engine::Fit::ShowAll);
    void loseContext(); // destroys the GL context and restores everything, as the host does after a pause

    // Colours in the last frame. The positions are in design points.
    Pixel pixel(float x, float y) const;
    Pixel average(const engine::Rect& rect) const;
    // Saves the last frame in the folder that the environment variable SHOTS names, if it's set. For inspection by a
    // person.
    void shot(const std::string& name) const;

    engine::Ref<engine::Scene> scene;

private:
    const engine::Image& picture() const;

    mutable engine::Image m_picture; // the last frame; empty until a test reads its colours
};

// Compares colours. They may differ a little, because of rounding.
inline bool near(const StageTest::Pixel& a, const StageTest::Pixel& b, int tolerance = 2)
{
    return std::abs(a.r - b.r) <= tolerance && std::abs(a.g - b.g) <= tolerance && std::abs(a.b - b.b) <= tolerance;
}
#define EXPECT_NEAR_COLOR(actual, ...)                                                                                 \
    EXPECT_PRED2([](auto a, auto b) { return near(a, b); }, actual, Pixel(__VA_ARGS__))
