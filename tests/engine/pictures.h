#pragma once

#include "engine/draw/sprite.h"
#include "tests/support/stage.h"

// A stage of 100 x 100 points. The test pictures have a different colour in each corner.
class PictureTest : public StageTest {
protected:
    PictureTest()
        : StageTest(100, 100)
    {
    }

    // A picture of 20 x 20 points. Each quarter has its own colour: red and green above, blue and white below.
    static engine::Texture* corners()
    {
        const uint8_t pixels[] = { 255, 0, 0, 0, 255, 0, 0, 0, 255, 255, 255, 255 };
        auto* texture = engine::Texture::fromRgb888(pixels, 2, 2, { 20, 20 });
        texture->setLinear(false);
        return texture;
    }
    static engine::Texture* plain(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255, engine::Size size = { 20, 20 })
    {
        return engine::Texture::fromPixels(1, 1, { r, g, b, a }, size);
    }
    // Adds a node to the stage. By default, it's in the middle.
    template <class T>
    T* show(T* node, engine::Point place = { 50, 50 })
    {
        node->setPosition(place);
        scene->addChild(node);
        return node;
    }

    // Returns letters for the colours around a place: top left, top right, bottom left, bottom right. In the middle of
    // the picture that corners() returns, that's "RGBW".
    std::string around(engine::Point place = { 50, 50 }, float distance = 5) const
    {
        std::string letters;
        for (auto [x, y] : { std::pair { -1, 1 }, { 1, 1 }, { -1, -1 }, { 1, -1 } })
            letters += letter(pixel(place.x + x * distance, place.y + y * distance));
        return letters;
    }
    // Returns the first letter of the colour's name. '.' is black, and '?' is a mixed colour.
    static char letter(const Pixel& p)
    {
        auto full = [](int value) { return value > 250 ? 1 : value < 5 ? 0 : 100; };
        int bits = full(p.r) * 4 + full(p.g) * 2 + full(p.b);
        return bits > 7 ? '?' : ".BGCRMYW"[bits];
    }
};
