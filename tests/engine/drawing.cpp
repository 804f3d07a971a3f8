#include "engine/draw/sprite.h"
#include "tests/support/stage.h"

using namespace engine;

class Drawing : public StageTest {
protected:
    Drawing()
        : StageTest(100, 100)
    {
    }
};

TEST_F(Drawing, Hello)
{
    auto* t =
        Texture::fromRgb888(std::vector<uint8_t> { 255, 0, 0, 0, 255, 0, 0, 0, 255, 255, 255, 255 }, 2, 2, { 20, 20 });
    t->setLinear(false);
    auto* s = Sprite::create(t);
    s->setPosition(50, 50);
    scene->addChild(s);
    step();
    shot("hello");
    EXPECT_EQ(pixel(42, 58), (Pixel { 255, 0, 0 }));
}
