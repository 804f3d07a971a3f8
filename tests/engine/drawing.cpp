/*
 * Draws small scenes and reads pixels back to check textures, sprites, shapes, shaders, batching,
 * image decoding and sprite sheets. A test typically builds nodes with show(), runs a frame with
 * step(), and compares colours, either as numbers or as letters such as R for red and a dot where
 * nothing is seen. around() gives the four quarters of a picture from the upper left to the lower
 * right. Helpers at the top build PNG and JPEG data, so that headers can claim things that their
 * contents don't keep. Texture format and pixel limit are global settings, and tests that change
 * them set them again afterwards.
 */
#include "engine/draw/atlas_node.h"
#include "engine/draw/nine_slice.h"
#include "engine/draw/program.h"
#include "engine/draw/progress_timer.h"
#include "engine/draw/shader_names.h"
#include "engine/draw/shapes.h"
#include "engine/file/files.h"
#include "tests/engine/pictures.h"
#include "tests/support/test_folder.h"

#include <arpa/inet.h>
#include <SDL2/SDL_image.h>
#include <sys/resource.h>
#include <zlib.h>

using namespace engine;

namespace {

class Drawing : public PictureTest { };

// The usual blending for colours that are not premultiplied. Sprites accept it although their
// textures are premultiplied, and must not apply the alpha twice.
constexpr BlendFunc kNormal { GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA };

// PNG stores its numbers with the highest byte first. The length is passed explicitly, since the
// result often contains zero bytes.
std::string bigEndian(uint32_t value)
{
    value = htonl(value);
    return { reinterpret_cast<char*>(&value), sizeof value };
}

// The 100 spare bytes cover zlib's overhead for short texts, and the long ones here repeat a
// single letter and shrink. compress() sets `size` to the length it has used, and the rest is cut
// off.
std::string packed(const std::string& text)
{
    std::string result(100 + text.size(), 0);
    uLongf size = result.size();
    compress(reinterpret_cast<Bytef*>(result.data()), &size, reinterpret_cast<const Bytef*>(text.data()), text.size());
    return result.substr(0, size);
}

// Builds a PNG chunk from its four-letter type and its data. The length counts only the data, so
// "IEND" alone gets 0, while the checksum covers the type as well.
std::string chunk(const std::string& typeAndData)
{
    auto check = crc32(0, reinterpret_cast<const Bytef*>(typeAndData.data()), uInt(typeAndData.size()));
    return bigEndian(uint32_t(typeAndData.size() - 4)) + typeAndData + bigEndian(uint32_t(check));
}

// Returns a PNG file with one row of grey pixels. The header may claim more rows. `extras` are additional chunks.
std::string greyPng(
    const std::string& row, char bitsEach, uint32_t width, uint32_t height, const std::string& extras = "")
{
    // The four zero bytes in the header stand for grey pixels, the standard compression and
    // filtering, and no interlacing. The zero before the row says that this row isn't filtered.
    return "\x89PNG\r\n\x1a\n" + chunk("IHDR" + bigEndian(width) + bigEndian(height) + bitsEach + std::string(4, 0))
        + extras + chunk("IDAT" + packed('\0' + row)) + chunk("IEND");
}

// The surface doesn't copy the pixels, so `image` has to live until the surface is freed. The
// result is 2000 bytes long, and what the JPEG data doesn't fill stays zero.
std::string jpeg(Image image)
{
    std::string file(2000, 0);
    auto* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        image.pixels.data(), image.width, image.height, 32, image.width * 4, SDL_PIXELFORMAT_RGBA32);
    IMG_SaveJPG_RW(surface, SDL_RWFromMem(file.data(), int(file.size())), 1, 100);
    SDL_FreeSurface(surface);
    return file;
}

}

TEST_F(Drawing, BlendsPremultipliedPictures)
{
    struct Case {
        BlendFunc blend;
        Color color;
        int opacity;
        Pixel expected; // the colour on a background of (0, 0, 200)
    };
    const Color white;
    // The red is already multiplied by the alpha of 128, so it arrives as 100, and the blue behind
    // keeps 200 x (1 - 128 / 255), which is about 100. Half the opacity gives half the red and an
    // alpha of 64, which leaves 150 of the blue. With GL_ONE as the second factor, the blue stays
    // at 200.
    const Case cases[] = {
        { kNormal, white, 255, { 100, 0, 100 } },
        { kNormal, white, 128, { 50, 0, 150 } },
        { kNormal, { 128, 255, 255 }, 255, { 50, 0, 100 } },
        { { GL_ONE, GL_ONE_MINUS_SRC_ALPHA }, white, 255, { 100, 0, 100 } },
        { { GL_SRC_ALPHA, GL_ONE }, white, 255, { 100, 0, 200 } },
        { { GL_ONE, GL_ONE }, white, 128, { 50, 0, 200 } },
        { { GL_ONE, GL_ZERO }, white, 255, { 100, 0, 0 } },
    };
    for (auto& c : cases) {
        newScene();
        scene->addChild(ColorLayer::create(0, 0, 200, 255));
        auto* sprite = show(Sprite::create(plain(100, 0, 0, 128))); // bright red at half opacity, premultiplied
        sprite->setBlendFunc(c.blend);
        sprite->setColor(c.color);
        sprite->setOpacity(c.opacity);
        step();
        EXPECT_NEAR_COLOR(pixel(50, 50), c.expected) << &c - cases;
        // The sprite reports the blending that was set, whatever the engine uses to draw
        // premultiplied colours.
        EXPECT_EQ(sprite->getBlendFunc(), c.blend);
    }
}

TEST_F(Drawing, PicturesFromFilesArePremultipliedOnce)
{
    expectFlaw("broken.png can't be decoded");
    expectFlaw("nowhere.png is missing");
    TestFolder folder;
    folder.put("half.png", encodePng({ 1, 1, { 200, 100, 0, 128 } }));
    auto* texture = TextureCache::load("half.png");
    ASSERT_TRUE(texture);
    // Both spellings of the path must lead to the same cached texture.
    EXPECT_EQ(TextureCache::load(".//half.png"), texture);
    show(Sprite::create(texture))->setScale(10);
    step();
    // The file stores plain colours, and loading multiplies them once: 200 x 128 / 255 is about
    // 100, and 100 becomes 50. A second time would give about 50 and 25.
    EXPECT_NEAR_COLOR(pixel(50, 50), { 100, 50, 0 });

    Texture::setDefaultFormat(PixelFormat::RGBA4444);
    show(Sprite::create(Texture::fromFile("half.png")), { 20, 50 })->setScale(10);
    Texture::setDefaultFormat(PixelFormat::RGBA8888);
    step();
    // With 4 bits for each part, only multiples of 17 can be stored. So 100 becomes 6 x 17 = 102,
    // and 50 becomes 3 x 17 = 51.
    EXPECT_NEAR_COLOR(pixel(20, 50), { 102, 51, 0 });

    folder.put("broken.png", "not a picture");
    EXPECT_EQ(TextureCache::load("broken.png"), nullptr);
    EXPECT_EQ(Sprite::create("nowhere.png"), nullptr);
}

TEST(Images, APaletteKeepsItsAlpha)
{
    const char png[] = // the file has two pixels: half-transparent orange, and blue
        "\x89\x50\x4e\x47\x0d\x0a\x1a\x0a\x00\x00\x00\x0d\x49\x48\x44\x52\x00\x00\x00\x02\x00\x00\x00\x01\x08\x03"
        "\x00\x00\x00\xc3\xfc\x8f\xb8\x00\x00\x00\x06\x50\x4c\x54\x45\xc8\x64\x00\x00\x00\xff\x19\x6c\x1b\x16\x00"
        "\x00\x00\x01\x74\x52\x4e\x53\x80\xad\x5e\x5b\x46\x00\x00\x00\x0b\x49\x44\x41\x54\x78\x9c\x63\x60\x60\x04"
        "\x00\x00\x04\x00\x02\xbf\x7a\x3f\x4a\x00\x00\x00\x00\x49\x45\x4e\x44\xae\x42\x60\x82";
    // The length is given explicitly because the data contains zero bytes, and 1 is subtracted for
    // the one that ends the literal. The decoded colours are not premultiplied.
    EXPECT_EQ(decodeImage({ png, sizeof png - 1 }).pixels, (std::vector<uint8_t> { 200, 100, 0, 128, 0, 0, 255, 255 }));
}

TEST(Images, ColoursStayAsTheFileHasThem)
{
    // A gAMA chunk holds the gamma times 100000, so these two say 1.0 and about 1 / 1.8. The
    // decoder must ignore both and return the stored value, which is 100 for the letter 'd'.
    const auto linear = chunk("gAMA" + bigEndian(100000)), ofOldDisplays = chunk("gAMA" + bigEndian(55556));
    const std::vector<uint8_t> grey { 'd', 'd', 'd', 255 };
    // The last case has the letters IDAT inside a text, before the gamma. Code that merely looks
    // for these letters would take the text for the start of the pixels.
    for (auto& extras : { std::string(), linear, ofOldDisplays, chunk("tEXtAbout IDAT") + linear }) {
        EXPECT_EQ(decodeImage(greyPng("d", 8, 1, 1, extras)).pixels, grey) << extras;
        EXPECT_EQ(decodeImage(greyPng("dd", 16, 1, 1, extras)).pixels, grey) << extras;
    }
}

TEST(Images, WhatClaimsToBeHugeTakesNoMemory)
{
    EXPECT_EQ(decodeImage(greyPng(std::string(4096, 'd'), 8, 4096, 1)).width, 4096);
    // The longest side allowed is 4096, in both directions. The last size would need about 1 GB
    // with 4 bytes for each pixel, although the file has only a single row.
    for (auto [width, height] : { std::pair { 4097, 1 }, { 1, 4097 }, { 16000, 16000 } })
        EXPECT_EQ(decodeImage(greyPng("d", 8, width, height)).width, 0) << width;

    auto file = jpeg({ 8, 8, std::vector<uint8_t>(8 * 8 * 4, 100) });
    EXPECT_EQ(decodeImage(file).pixels[0], 100);
    // FF C0 starts the frame header of a JPEG file. After the marker, two bytes of length and one
    // of precision, the height is at offset 5 and the width at offset 7.
    const size_t frame = file.find("\xFF\xC0");
    for (size_t side : { frame + 5, frame + 7 }) {
        auto huge = file;
        // The two bytes are 0x1001 = 4097, one more than the limit.
        huge.replace(side, 2, "\x10\x01");
        EXPECT_EQ(decodeImage(huge).width, 0);
    }

    // A JPEG file that ends too early, with the text of an SVG picture in its metadata. The file must not be read as an
    // SVG file.
    auto drawing = std::string("\xFF\xD8\xFF\xE1\x02\x10", 6) + "<svg width='5000' height='5000'></svg>";
    // The metadata claims a length of 0x210, which includes the two length bytes but not the four
    // marker bytes before them. The spaces fill it up, so that the next marker is where a decoder
    // expects it.
    drawing.resize(4 + 0x210, ' ');
    // The 19 bytes are the complete frame header with three colour components. The file ends right
    // after it, without any picture data.
    EXPECT_EQ(decodeImage(drawing + file.substr(frame, 19)).width, 0);

    // A compressed text has a keyword, a zero that ends it, a zero for the compression method, and
    // then the packed data. Unpacked, 60 of these would take 420 MB.
    const auto text = chunk("zTXtAbout" + std::string(2, 0) + packed(std::string(7'000'000, 'x')));
    std::string texts;
    for (int i = 0; i < 60; ++i)
        texts += text;
    // This is the peak of the whole process, which doesn't fall when memory is freed. So even a
    // short use of much memory during decoding would show in the difference.
    auto mostMemory = [] {
        rusage usage;
        getrusage(RUSAGE_SELF, &usage);
        return usage.ru_maxrss / 1024; // in megabytes
    };
    const auto before = mostMemory();
    EXPECT_EQ(decodeImage(greyPng("d", 8, 1, 1, texts)).width, 1);
    EXPECT_LT(mostMemory() - before, 100);
}

TEST_F(Drawing, SmallFilesTogetherDontFillTheMemory)
{
    expectFlaw("dot.png exceeds the memory limit");
    constexpr int kSide = 2000;
    TestFolder folder;
    folder.put("dot.png", encodePng({ 1, 1, { 255, 255, 255, 255 } }));
    folder.put("large.png", encodePng({ kSide, kSide, std::vector<uint8_t>(kSide * kSide * 4) }));
    EXPECT_TRUE(TextureCache::load("large.png"));
    step();
    // The limit now equals the 4,000,000 pixels of large.png, so even a single further pixel is
    // too much.
    Texture::setMostPixels(kSide * kSide);
    EXPECT_EQ(TextureCache::load("dot.png"), nullptr);
    // No sprite shows large.png, but the failed load doesn't make room at once. After this frame,
    // the small picture fits.
    step();
    EXPECT_TRUE(TextureCache::load("dot.png")) << "nobody shows the other one";
    // The limit applies to the whole program, so later tests must not be left with the small one.
    Texture::setMostPixels(128 << 20);
}

TEST_F(Drawing, SmallTexturesOfOddWidthKeepTheirRows)
{
    // In the 16-bit format, a row of one pixel has only 2 bytes, while OpenGL expects rows to
    // start at multiples of 4 unless told otherwise. Wrong row starts would spoil the second and
    // third colour.
    const uint8_t column[] = { 255, 0, 0, 0, 255, 0, 0, 0, 255 };
    Texture::setDefaultFormat(PixelFormat::RGBA4444);
    auto* texture = Texture::fromRgb888(column, 1, 3, { 30, 30 });
    Texture::setDefaultFormat(PixelFormat::RGBA8888);
    texture->setLinear(false);
    show(Sprite::create(texture));
    step();
    EXPECT_EQ((std::string { letter(pixel(50, 60)), letter(pixel(50, 50)), letter(pixel(50, 40)) }), "RGB");
}

TEST_F(Drawing, SmallTexturesMixTheColoursThatTheyLack)
{
    Texture::setDefaultFormat(PixelFormat::RGBA4444);
    const std::vector<uint8_t> grey(4 * 4 * 3, 127); // lies between two of the 16 values that the texture can store
    auto* texture = Texture::fromRgb888(grey, 4, 4, { 40, 40 });
    Texture::setDefaultFormat(PixelFormat::RGBA8888);
    texture->setLinear(false);
    show(Sprite::create(texture));
    step();
    std::map<int, int> shown;
    for (int i = 0; i < 16; ++i)
        ++shown[pixel(35.f + 10 * float(i % 4), 35.f + 10 * float(i / 4)).r];
    // The nearest values are 7 x 17 = 119 and 8 x 17 = 136. Half of the pixels get each, so the
    // average of 127.5 comes close to the 127 that was asked for.
    EXPECT_EQ(shown, (std::map<int, int> { { 119, 8 }, { 136, 8 } }));
}

TEST_F(Drawing, FramesTurnTrimAndFlip)
{
    // The picture that corners() returns, but rotated clockwise, as on some sheets. Now blue and red are above, and
    // white and green below.
    const uint8_t turned[] = { 0, 0, 255, 255, 0, 0, 255, 255, 255, 0, 255, 0 };
    auto* packed = Texture::fromRgb888(turned, 2, 2, { 20, 20 });
    packed->setLinear(false);

    struct Case {
        const char* name;
        Ref<SpriteFrame> frame;
        bool flipX, flipY;
        Point middle;
        const char* expected;
    };
    auto whole = SpriteFrame::create(corners(), { 0, 0, 20, 20 });
    auto* rotated = SpriteFrame::create(packed, { 0, 0, 20, 20 }, true, {}, { 20, 20 });
    // The visible 20 x 20 pixels lie 10 to the right of and 4 above the middle of a 40 x 40
    // picture. In a sprite at (50, 50) they are around (60, 54), and flipping both ways mirrors
    // that to (40, 46).
    auto* trimmed = SpriteFrame::create(corners(), { 0, 0, 20, 20 }, false, { 10, 4 }, { 40, 40 });
    const Case cases[] = {
        { "whole", whole, false, false, { 50, 50 }, "RGBW" },
        { "flipped to the side", whole, true, false, { 50, 50 }, "GRWB" },
        { "upside down", whole, false, true, { 50, 50 }, "BWRG" },
        { "turned on the sheet", rotated, false, false, { 50, 50 }, "RGBW" },
        { "turned and flipped", rotated, true, false, { 50, 50 }, "GRWB" },
        { "trimmed", trimmed, false, false, { 60, 54 }, "RGBW" },
        { "trimmed and flipped", trimmed, true, true, { 40, 46 }, "WBGR" },
    };
    for (auto& c : cases) {
        newScene();
        auto* sprite = show(Sprite::createWithFrame(c.frame));
        sprite->setFlipX(c.flipX);
        sprite->setFlipY(c.flipY);
        step();
        EXPECT_EQ(around(c.middle), c.expected) << c.name;
    }

    auto* cut = SpriteFrame::create(corners(), { 10, -5, 30, 20 });
    // The rectangle is cut to the 20 x 20 texture: x from 10 to 40 ends at 20, and y from -5 to 15
    // starts at 0.
    EXPECT_EQ(cut->getRect(), Rect(10, 0, 10, 15));
}

TEST_F(Drawing, ASpriteKeepsWhatItHasWhenSomethingIsMissing)
{
    expectFlaw("nowhere");
    auto* sprite = show(Sprite::create(corners()));
    // Null and missing files leave the sprite as it is. The check below still finds the first
    // picture.
    sprite->setTexture(nullptr);
    sprite->setFrame(nullptr);
    EXPECT_FALSE(sprite->initWithFile("nowhere.png"));
    EXPECT_FALSE(sprite->initWithFrameName("nowhere"));
    sprite->setContentSize({ 60, 60 }); // changes only the layout; the picture stays in the lower left corner
    step();
    // The node is centred on (50, 50) and now covers 20 to 80, so the 20 x 20 picture in its
    // corner has its middle at (30, 30).
    EXPECT_EQ(around({ 30, 30 }), "RGBW");
    EXPECT_EQ(letter(pixel(55, 55)), '.');

    // When a sprite gets a new texture, it keeps its texture rectangle.
    sprite->setTextureRect({ 0, 0, 10, 10 });
    sprite->setTexture(corners());
    step();
    EXPECT_EQ(sprite->getContentSize(), (Size { 10, 10 }));
    // Only the upper left 10 x 10 pixels of the texture are used, and these are red.
    EXPECT_EQ(around({ 50, 50 }, 3), "RRRR");
}

TEST_F(Drawing, QuadsThatAgreeGoOutTogether)
{
    Ref<Texture> a = corners(), b = plain(255, 255, 0);
    auto add = [&](Texture* texture, Point place) { return show(Sprite::create(texture), place); };
    add(a, { 10, 50 });
    add(a, { 30, 50 });
    // This is the usual blending for premultiplied colours, so all three sprites still need only one draw call.
    add(a, { 50, 50 })->setBlendFunc({ GL_ONE, GL_ONE_MINUS_SRC_ALPHA });
    step();
    EXPECT_EQ(Director::get().drawCalls(), 1);
    // The yellow sprite lies between sprites that use the other texture and overlaps both. Drawing
    // those together would change what is in front, so three calls are needed.
    auto* over = add(b, { 50, 50 });
    add(a, { 55, 50 });
    step();
    EXPECT_EQ(Director::get().drawCalls(), 3);
    EXPECT_EQ(letter(pixel(42, 50)), 'Y');
    EXPECT_EQ(letter(pixel(47, 55)), 'R'); // the sprites are still drawn in the same order
    over->setBlendFunc({ GL_ONE, GL_ONE });
    over->setTexture(a);
    step();
    // The textures agree now, but the blending of the middle sprite differs, so the quads still
    // can't be joined.
    EXPECT_EQ(Director::get().drawCalls(), 3);
}

TEST_F(Drawing, WhatNobodySeesIsNotDrawn)
{
    TestFolder folder;
    // A green frame around a transparent hole, which is 32 x 32 pixels in size.
    Image frame { 64, 64, std::vector<uint8_t>(64 * 64 * 4) };
    for (size_t i = 0; i < 64 * 64; ++i)
        if (i % 64 < 16 || i % 64 >= 48 || i / 64 < 16 || i / 64 >= 48)
            frame.pixels[i * 4 + 1] = frame.pixels[i * 4 + 3] = 255;
    folder.put("frame.png", encodePng(frame));

    struct Case {
        const char* name;
        Size front; // the size of a layer in front of everything, in the lower left corner
        int opacity;
        float rotation;
        int drawCalls;
        const char* seen; // the colours at the frame's left side, in its hole, and at its right side
    };
    // The frame covers 18 to 82, and its hole 34 to 66. An empty layer in front, or one without
    // opacity, costs no call. A layer over the left half adds one, and a solid layer over
    // everything leaves only its own.
    for (auto& c : { Case { "nothing in front", {}, 255, 0, 2, "GRG" }, { "turned", {}, 255, 90, 2, "GRG" },
             { "a part hidden", { 50, 100 }, 255, 0, 3, "BBG" }, { "all hidden", { 100, 100 }, 255, 0, 1, "BBB" },
             { "all behind glass", { 100, 100 }, 0, 0, 2, "GRG" } }) {
        newScene();
        show(Sprite::create(plain(255, 0, 0)))->setScale(10);
        show(Sprite::create("frame.png"))->setRotation(c.rotation);
        auto* front = ColorLayer::create(0, 0, 255, c.opacity, c.front);
        scene->addChild(front);
        step();
        EXPECT_EQ(Director::get().drawCalls(), c.drawCalls) << c.name;
        EXPECT_EQ((std::string { letter(pixel(26, 50)), letter(pixel(48, 50)), letter(pixel(74, 50)) }), c.seen)
            << c.name;
    }
}

TEST_F(Drawing, AShadeDarkensWhatLiesBehindIt)
{
    for (bool shines : { false, true }) {
        newScene();
        scene->addChild(ColorLayer::create(200, 100, 0, 255));
        if (shines)
            show(Sprite::create(plain(200, 100, 0)))->setBlendFunc({ GL_ONE, GL_ONE });
        scene->addChild(ColorLayer::create(0, 0, 0, 128));
        show(Sprite::create(plain(0, 0, 255)), { 10, 10 });
        step();
        // With the shining sprite, the red adds up to 400 and is cut to 255 before the shade
        // halves it to 127. Darkening both layers beforehand would give about 200 instead, so the
        // shade can't simply be worked into the colours behind it.
        EXPECT_NEAR_COLOR(pixel(50, 50), shines ? Pixel { 127, 100, 0 } : Pixel { 100, 50, 0 });
        EXPECT_EQ(letter(pixel(10, 10)), 'B') << "in front of the shade";
    }
}

TEST_F(Drawing, ABatchBlendsItsSpritesItsOwnWay)
{
    scene->addChild(ColorLayer::create(0, 0, 255, 255));
    auto* batch = show(SpriteBatch::create(plain(0, 255, 0)), { 0, 0 });
    for (float x : { 20, 50 }) {
        auto* sprite = Sprite::create(batch->getTexture());
        sprite->setPosition(x, 50);
        batch->addChild(sprite);
    }
    // The blending is set after the children were added and still applies to them: green plus the
    // blue behind gives cyan. The sprite outside the batch keeps its own blending, although it has
    // the same texture.
    batch->setBlendFunc({ GL_ONE, GL_ONE });
    show(Sprite::create(batch->getTexture()), { 80, 50 });
    step();
    EXPECT_EQ(letter(pixel(20, 50)), 'C');
    EXPECT_EQ(letter(pixel(50, 50)), 'C');
    EXPECT_EQ(letter(pixel(80, 50)), 'G');
}

TEST_F(Drawing, NineSliceKeepsItsCorners)
{
    // A picture of 6 x 6 pixels with red corners, green edges and a blue middle.
    std::vector<uint8_t> pixels;
    for (int i = 0; i < 36; ++i) {
        // Counts in how many directions the pixel lies at the border: 2 for a corner, 1 for an
        // edge and 0 for the middle. The loop below turns these into red, green and blue.
        auto isBorder = [](int at) { return at < 2 || at > 3; };
        int borders = isBorder(i % 6) + isBorder(i / 6);
        for (int part : { 2, 1, 0 })
            pixels.push_back(borders == part ? 255 : 0);
    }
    Ref<Texture> texture = Texture::fromRgb888(pixels, 6, 6, { 6, 6 });
    texture->setLinear(false);
    auto* slice = show(NineSlice::createWithFrame(SpriteFrame::create(texture, { 0, 0, 6, 6 })));
    // The samples are the pixels on both sides of each vertical seam. Corners keep their 2 pixels,
    // so the seams must be at 32 and 68.
    auto row = [&](float y) {
        std::string letters;
        for (float x : { 31, 32, 67, 68 })
            letters += letter(pixel(x, y));
        return letters;
    };

    slice->setPreferredSize({ 40, 20 }); // the node now covers (30, 40) to (70, 60)
    step();
    EXPECT_EQ(row(59), "RGGR");
    EXPECT_EQ(row(57), "GBBG");
    EXPECT_EQ(row(42), "GBBG");
    EXPECT_EQ(row(41), "RGGR");
    EXPECT_EQ(letter(pixel(70, 50)), '.');

    // Insets are measured on the untrimmed picture. Here, a border of 1 pixel was trimmed off.
    slice->setFrame(SpriteFrame::create(texture, { 0, 0, 6, 6 }, false, {}, { 8, 8 }));
    // Of each inset of 3 pixels, 1 was trimmed off, so corners of 2 pixels remain. They start 1
    // pixel further in: 30 is empty, 31 and 32 are red, and 33 belongs to the middle.
    slice->setInsets({ 3, 3, 3, 3 });
    step();
    EXPECT_EQ(letter(pixel(30, 59)), '.');
    EXPECT_EQ(letter(pixel(31, 58)), 'R');
    EXPECT_EQ(letter(pixel(33, 56)), 'B');

    // A width of 3 can't hold both sides at full size. They have to shrink until they meet, which
    // leaves no blue, and nothing may stick out of the node.
    slice->setPreferredSize({ 3, 20 }); // smaller than the picture's corners
    step();
    EXPECT_EQ(letter(pixel(50, 50)), 'G');
    EXPECT_EQ(letter(pixel(54, 50)), '.');
}

TEST_F(Drawing, ProgressCutsTheSprite)
{
    struct Case {
        ProgressTimer::Type type;
        float percentage;
        Point midpoint, rate;
        bool reverse;
        const char* expected; // the colours of the four quarters
    };
    const Point middle { 0.5f, 0.5f };
    // A bar grows from its midpoint in the directions that its rate names, so a midpoint at the
    // left edge shows the left half at 50 percent. A radial timer starts at the top and goes
    // clockwise, or the other way when reversed. Values above 100, such as 250, count as 100.
    const Case cases[] = {
        { ProgressTimer::Bar, 0, { 0, 0.5f }, { 1, 0 }, false, "...." },
        { ProgressTimer::Bar, 50, { 0, 0.5f }, { 1, 0 }, false, "R.B." },
        { ProgressTimer::Bar, 50, { 1, 0.5f }, { 1, 0 }, false, ".G.W" },
        { ProgressTimer::Bar, 50, { 0.5f, 0 }, { 0, 1 }, false, "..BW" },
        { ProgressTimer::Bar, 250, { 0, 0.5f }, { 1, 0 }, false, "RGBW" },
        { ProgressTimer::Radial, 25, middle, {}, false, ".G.." },
        { ProgressTimer::Radial, 50, middle, {}, false, ".G.W" },
        { ProgressTimer::Radial, 75, middle, {}, false, ".GBW" },
        { ProgressTimer::Radial, 25, middle, {}, true, "R..." },
        { ProgressTimer::Radial, 100, middle, {}, false, "RGBW" },
    };
    for (auto& c : cases) {
        newScene();
        auto* timer = show(ProgressTimer::create(Sprite::create(corners())));
        timer->setType(c.type);
        timer->setMidpoint(c.midpoint);
        timer->setBarChangeRate(c.rate);
        timer->setReverse(c.reverse);
        timer->setPercentage(c.percentage);
        step();
        EXPECT_EQ(around(), c.expected) << &c - cases;
    }
}

TEST_F(Drawing, AtlasNodesFadeThoughTheirProgramIgnoresVertexColours)
{
    auto* atlas = show(make<AtlasNode>(corners(), 10, 10, 2), { 0, 0 });
    // The texture coordinates select the upper left quarter, which is red, and the other quad
    // takes the white one at the lower right.
    atlas->quads()[0] = makeQuad({ 10, 10, 10, 10 }, { 0, 0, 0.5f, 0.5f });
    atlas->quads()[1] = makeQuad({ 30, 10, 10, 10 }, { 0.5f, 0.5f, 0.5f, 0.5f });
    atlas->setOpacity(51);
    step();
    // On black, an opacity of 51 turns 255 into 51.
    EXPECT_NEAR_COLOR(pixel(15, 15), { 51, 0, 0 });
    EXPECT_NEAR_COLOR(pixel(35, 15), { 51, 51, 51 });
    atlas->setQuadsToDraw(1);
    step();
    EXPECT_EQ(letter(pixel(35, 15)), '.');
}

TEST_F(Drawing, ProgramsGetTheirPrefixAndUniforms)
{
    expectFlaw("nobody's is unknown");
    // These shaders lack the precision and the built-in matrices, which the engine must declare for them.
    const char* vertex = "attribute vec4 a_position; void main() { gl_Position = sign(CC_MVPMatrix * a_position); }";
    const char* fragment = "uniform vec2 rg; uniform float b; void main() { gl_FragColor = vec4(rg, b, 1.0); }";
    // A shader that doesn't compile gives null and no half-made program.
    EXPECT_EQ(Program::create(vertex, "void main() { nonsense }"), nullptr);
    auto* program = Program::create(vertex, fragment);
    ASSERT_TRUE(program);
    // Only `rg` is set. OpenGL starts uniforms at 0, so `b` stays 0 and the result is pure red.
    program->setUniform("rg", 1, 0);
    auto* first = show(Sprite::create(corners()));
    first->setProgram(program);
    step();
    EXPECT_EQ(around({ 50, 50 }, 45), "RRRR"); // the shader ignores the sprite's size and fills the whole target

    first->setProgram(Program::standard(kShaderPositionTextureGray));
    step();
    // This is the brightness of pure red: 0.299 x 255 is about 76.
    EXPECT_NEAR_COLOR(pixel(45, 55), { 76, 76, 76 });
    first->setProgram(Program::standard("nobody's"));
    // An unknown name must not leave the sprite without a usable program. The sprite shows its
    // normal colours.
    step();
    EXPECT_EQ(around(), "RGBW");
}

TEST_F(Drawing, OwnGlCodeMixesWithTheRest)
{
    // A sprite that draws its own quad and combines two textures.
    struct Masked : Sprite {
        Ref<Texture> mask = plain(0, 255, 255);
        Ref<Program> program = Program::create(kStandardVertexShader,
            "varying vec2 v_texCoord; uniform sampler2D mask;"
            "void main() { gl_FragColor = texture2D(CC_Texture0, v_texCoord) * texture2D(mask, v_texCoord); }");
        void draw() override
        {
            program->setSampler("mask", 1);
            program->use();
            gl::blend({ GL_ONE, GL_ONE_MINUS_SRC_ALPHA });
            // This code sets the program, blending, attributes and textures itself. It does so
            // through the engine's own functions, and the sprites drawn before and after it must
            // still come out right.
            gl::enableAttributes(gl::Standard);
            gl::bindTexture(*getTexture());
            gl::bindTexture(*mask, 1);
            getTexture()->setLinear(false); // must change the sprite's own texture, not the mask
            auto* quad = getQuad().data();
            // These pointers lead straight into the sprite's vertices in main memory. OpenGL would
            // take them as offsets if a vertex buffer were bound at this moment.
            glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), &quad->x);
            glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), &quad->r);
            glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), &quad->u);
            glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
            // The engine can't see the direct call above, and the test expects it in the total of
            // 3.
            gl::countDraw();
        }
    };
    Ref<Texture> texture = corners();
    texture->setLinear(true);
    show(Sprite::create(texture), { 45, 50 });
    auto* masked = make<Masked>();
    masked->initWithTexture(texture);
    show(masked);
    show(Sprite::create(texture), { 70, 50 });
    step();
    // Cyan times red is black, so the first quarter is dark. Green and blue stay, and white
    // becomes cyan.
    EXPECT_EQ(around({ 50, 50 }, 8), ".GBC");
    EXPECT_EQ(around({ 70, 50 }, 8), "RGBW");
    EXPECT_EQ(letter(pixel(36, 55)), 'R');
    EXPECT_EQ(Director::get().drawCalls(), 3);
}

TEST_F(Drawing, ASecondTextureGivesTheAlpha)
{
    auto* texture = plain(200, 100, 0);
    texture->setAlphaAtlas(plain(128, 0, 0));
    show(Sprite::create(texture));
    step();
    // The alpha comes from the red part of the second texture, which is 128 here, and the colours
    // are multiplied by it: 200 becomes 100, and 100 becomes 50.
    EXPECT_NEAR_COLOR(pixel(50, 50), { 100, 50, 0 });
}

TEST_F(Drawing, ReplacedPixelsAreThereWhenNextDrawn)
{
    const uint8_t white[] = { 255, 255, 255, 255 };
    for (auto format : { PixelFormat::RGBA8888, PixelFormat::RGBA4444 }) {
        newScene();
        Texture::setDefaultFormat(format);
        auto* texture = corners();
        Texture::setDefaultFormat(PixelFormat::RGBA8888);
        auto* behind = plain(255, 255, 255);
        // The same texture also serves as the alpha of a white sprite, which is visible where the
        // red part is high. At first that is so in the red and the white quarter, hence "W..W".
        behind->setAlphaAtlas(texture);
        show(Sprite::create(behind), { 20, 50 });
        show(Sprite::create(texture));
        step();
        EXPECT_EQ(around({ 20, 50 }) + around(), "W..WRGBW");
        texture->replacePixels(1, 0, 1, 1, white);
        step();
        EXPECT_EQ(around({ 20, 50 }) + around(), "WW.WRWBW");
        texture->replacePixels(0, 1, 1, 1, white);
        // The context is lost before the last change was drawn. The change must still appear, so
        // the texture has to be restored from current pixels and not from those it began with.
        loseContext();
        step();
        EXPECT_EQ(around({ 20, 50 }) + around(), "WWWWRWWW");
    }
}

TEST_F(Drawing, AllThatIsReplacedWithinAFrameIsThere)
{
    auto* texture = Texture::fromPixels(3, 3, std::vector<uint8_t>(36), { 30, 30 });
    texture->setLinear(false);
    show(Sprite::create(texture));
    step();
    // Two pixels of 4 bytes each, enough for the largest replacement below.
    const std::vector<uint8_t> white(8, 255);
    // No frame is drawn between the three changes, so they all wait together. Their areas span the
    // whole texture, but the pixels between them must stay transparent.
    texture->replacePixels(0, 0, 1, 1, white.data());
    texture->replacePixels(2, 2, 1, 1, white.data());
    texture->replacePixels(1, 0, 1, 2, white.data()); // the second pixel of the first row, and the one below it
    step();
    std::string shown;
    for (int y : { 60, 50, 40 })
        for (int x : { 40, 50, 60 })
            shown += letter(pixel(float(x), float(y)));
    EXPECT_EQ(shown,
        "WW."
        ".W."
        "..W");
}

TEST_F(Drawing, LinesAndRectanglesLieInTheNodesSpace)
{
    struct Shapes : Node {
        void draw() override
        {
            drawRect({ 0, 0, 10, 5 }, { 255, 0, 0 });
            drawLine({ 0, 20 }, { 20, 20 }, 4, { 0, 255, 0 });
        }
    };
    show(make<Shapes>(), { 20, 20 })->setScale(2);
    step();
    // Scaled by 2 and moved by (20, 20), the rectangle reaches from (20, 20) to (40, 30), so x =
    // 39 is inside and 41 is not.
    EXPECT_EQ(letter(pixel(39, 29)), 'R');
    EXPECT_EQ(letter(pixel(41, 29)), '.');
    // The line lies at y = 20 + 2 x 20 = 60 and is 2 x 4 = 8 thick, so it covers 56 to 64.
    EXPECT_EQ(letter(pixel(59, 63)), 'G');
    EXPECT_EQ(letter(pixel(59, 65)), '.');
}

TEST_F(Drawing, SheetsNameTheirFrames)
{
    expectFlaw("is missing");
    expectFlaw("has no rectangle");
    TestFolder folder;
    folder.put("ui/sheet.png", encodePng({ 2, 1, { 255, 0, 0, 255, 0, 255, 0, 255 } }));
    folder.put("ui/a.plist", R"({ "texture": "sheet.png", // comments are welcome
        "frames": { "left": { "rect": [0, 0, 1, 1] }, "own": { "rect": [0, 0, 1, 1], "size": [9, 7] }, "bad": {} } })");
    // Both sheets have a frame named "left". Here it's the green pixel, and in the other sheet the
    // red one.
    folder.put("ui/b.plist", R"({ "texture": "sheet.png", "frames": { "left": { "rect": [1, 0, 1, 1] } } })");

    // find() returns a single frame of a sheet, without adding the sheet's frames to the cache.
    EXPECT_EQ(FrameCache::find("ui/a.plist#own")->getOriginalSize(), (Size { 9, 7 }));
    EXPECT_EQ(FrameCache::find("ui/a.plist#none"), nullptr);
    EXPECT_EQ(FrameCache::find("ui/none.plist#own"), nullptr);
    EXPECT_EQ(FrameCache::frame("own"), nullptr);
    // Each of these is wrong in another way: not an object at the top, cut off, a list of frames,
    // or a frame that is a number. The result is null in each case.
    for (auto* broken : { "[]", "7", "{", R"({ "frames": [] })", R"({ "frames": { "own": 1 } })" }) {
        folder.put("ui/broken.plist", broken);
        EXPECT_EQ(FrameCache::find("ui/broken.plist#own"), nullptr) << broken;
    }

    FrameCache::addSheet("ui/a.plist");
    FrameCache::addSheet("ui/b.plist");
    FrameCache::addSheet("ui/a.plist"); // adding a sheet again changes nothing
    // The sheet that was added last wins the shared name, and adding the first one again doesn't
    // win it back.
    EXPECT_EQ(FrameCache::frame("left")->getRect().minX(), 1);
    EXPECT_EQ(FrameCache::frame("bad"), nullptr);
    auto* sprite = show(Sprite::createWithFrameName("left"));
    sprite->setScale(10);
    FrameCache::removeSheet("ui/b.plist");
    // With the second sheet gone, the name leads to the first sheet's frame again.
    EXPECT_EQ(FrameCache::frame("left")->getRect().minX(), 0);
    step();
    // The sprite keeps the frame that it was created with, although that frame's sheet was
    // removed.
    EXPECT_EQ(letter(pixel(50, 50)), 'G');

    // Adding the sheet again restores the frames that were dropped.
    Ref<SpriteFrame> used = FrameCache::frame("left");
    FrameCache::dropUnused();
    EXPECT_EQ(FrameCache::frame("own"), nullptr);
    // `used` still refers to this frame, so it stays, while "own" had no user and was dropped.
    EXPECT_EQ(FrameCache::frame("left"), used.get());
    FrameCache::addSheet("ui/a.plist");
    EXPECT_TRUE(FrameCache::frame("own"));
    FrameCache::removeSheet("ui/a.plist");
    // Unlike dropUnused(), removeSheet() takes the name away even though `used` still holds the
    // frame.
    EXPECT_EQ(FrameCache::frame("left"), nullptr);
}
