/*
 * Gives each test a new running scene and reads back the colours that the engine has drawn. The
 * tests share one offscreen surface and one director, so the constructor sets the size again and
 * the destructor replaces the scene. Colours are read lazily: pixel() asks picture(), which copies
 * the frame once and keeps it until step() discards it.
 */
#include "tests/support/stage.h"

#include "engine/action/scheduler.h"
#include "engine/draw/frame.h"
#include "engine/file/files.h"
#include "host/surface/surface.h"
#include "tests/paths.h"

#include <cmath>
#include <cstdlib>
#include <fstream>

using namespace engine;

namespace {
// Returns the surface, which all tests share, because creating a context takes longer than a test.
host::Surface& surface()
{
    // Opened at the first use and never deleted, so the context lasts as long as the process. If
    // it can't be opened, the whole test program exits with 1.
    static auto* shared = [] {
        std::string error;
        auto opened = host::Surface::open({ .offscreen = true }, &error);
        if (!opened) {
            fprintf(stderr, "No offscreen surface: %s\n", error.c_str());
            std::exit(1);
        }
        return opened.release();
    }();
    return *shared;
}
}

StageTest::StageTest(int frameWidth, int frameHeight, Size design, Fit fit)
{
    Files::setSearchPaths({ bundlePath() });
    setFrame(frameWidth, frameHeight, design, fit);
    newScene();
}

StageTest::~StageTest()
{
    scene = nullptr;
    newScene(); // removes everything that the test has left, so that it doesn't affect the next test
    Scheduler::get().setTimeScale(1); // resets the time scale, which a battle may have changed
}

void StageTest::setFrame(int width, int height, Size design, Fit fit)
{
    surface().resize(width, height);
    auto& director = Director::get();
    director.setFrameSize(width, height);
    // Without a design size, a frame of 640 by 960 gets a design of 640 by 960 points, one for
    // each pixel.
    if (design == Size {})
        design = { float(width), float(height) };
    director.setDesignSize(design.width, design.height, fit);
}

Scene* StageTest::newScene()
{
    auto& director = Director::get();
    scene = Scene::create();
    if (director.getRunningScene())
        director.replaceScene(scene);
    else
        director.runScene(scene);
    // Lets the director show the new scene without any time passing, and discards the old scene's
    // picture.
    step(0);
    return scene;
}

void StageTest::step(double seconds, int frames)
{
    // Each frame lasts `seconds`, so step(0.1, 3) advances the game by 0.3 seconds.
    for (int i = 0; i < frames; ++i)
        Director::get().step(seconds);
    m_picture = {};
}

void StageTest::loseContext()
{
    auto& director = Director::get();
    FrameCache::dropUnused(); // forgets pictures of earlier tests, whose files no longer exist
    director.dropUnused();
    // The engine is in the background while the context is lost and restored. The kept picture
    // isn't discarded here, so call step() before reading new colours.
    director.enterBackground();
    surface().loseContext();
    director.restoreContext();
    director.enterForeground();
}

const Image& StageTest::picture() const
{
    if (m_picture.pixels.empty())
        m_picture = readFrame(surface().width(), surface().height());
    return m_picture;
}

StageTest::Pixel StageTest::pixel(float x, float y) const
{
    // Takes the middle of the point, so that rounding down can't slip into a neighbouring pixel. A
    // place outside the frame gives -1 for each channel, which no drawn colour equals.
    auto place = Director::get().toWindow({ x + 0.5f, y + 0.5f });
    int column = int(std::floor(place.x)), row = int(std::floor(place.y));
    auto& image = picture();
    if (column < 0 || row < 0 || column >= image.width || row >= image.height)
        return { -1, -1, -1 };
    // Pixels have four bytes, row by row: in an image 640 wide, column 10 of row 20 starts at (20
    // * 640 + 10) * 4 = 51240.
    auto* at = &image.pixels[(size_t(row) * image.width + column) * 4];
    return { at[0], at[1], at[2] };
}

StageTest::Pixel StageTest::average(const Rect& rect) const
{
    long sum[3] {}, count = 0;
    for (float y = rect.minY(); y < rect.maxY(); ++y)
        for (float x = rect.minX(); x < rect.maxX(); ++x, ++count) {
            auto p = pixel(x, y);
            sum[0] += p.r;
            sum[1] += p.g;
            sum[2] += p.b;
        }
    // An empty rectangle gives 0, 0, 0 instead of a division by zero.
    count = std::max(count, 1L);
    return { int(sum[0] / count), int(sum[1] / count), int(sum[2] / count) };
}

void StageTest::shot(const std::string& name) const
{
    if (auto* folder = std::getenv("SHOTS"))
        std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary) << encodePng(picture());
}
