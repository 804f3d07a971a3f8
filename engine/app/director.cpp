/*
 * Drives the program frame by frame and maps between window and design coordinates. `drawFrame`
 * measures the elapsed time and `step` is given it; both go through `frame`. That changes the
 * scene, delivers waiting callbacks, runs timers, actions and animations, draws, and finally
 * drains the pool, so autoreleased objects last until then. While animation is stopped, a frame
 * still changes scenes and delivers callbacks, but updates and draws nothing. Drawing also waits
 * until a valid frame size has been set.
 */
#include "engine/app/director.h"

#include "engine/action/action.h"
#include "engine/action/scheduler.h"
#include "engine/app/application.h"
#include "engine/app/main_queue.h"
#include "engine/audio/audio.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/draw/draw_state.h"
#include "engine/draw/frame.h"
#include "engine/draw/image.h"
#include "engine/draw/program.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/texture.h"
#include "engine/file/files.h"
#include "engine/http/http.h"
#include "engine/input/input.h"
#include "engine/input/touch.h"
#include "engine/node/layer.h"
#include "engine/scene/animation.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/font.h"

#include <chrono>
#include <cmath>
#include <fstream>

namespace engine {

namespace {
constexpr Matrix kIdentity { 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1 };

double now()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
}

Director::Director()
    : m_projection(kIdentity)
    , m_modelView(kIdentity)
{
}

Director& Director::get()
{
    static auto* director = new Director; // never destroyed, so the scene isn't destroyed at process exit either
    return *director;
}

void Director::setFrameSize(int width, int height)
{
    if (width <= 0 || height <= 0)
        return;
    m_frameSize = { float(width), float(height) };
    applySizes();
    if (!m_ready)
        gl::setDefaults();
    m_ready = true;
}

void Director::setDesignSize(float width, float height, Fit fit)
{
    // A width of 0 is accepted for `FixedHeight`, which works out the width from the window.
    if (height <= 0 || (width <= 0 && fit == Fit::ShowAll))
        return logError("Invalid design size %g x %g", width, height);
    m_wantedDesign = { width, height };
    m_fit = fit;
    applySizes();
}

// Example for `ShowAll`: a design of 800 x 600 in a window of 1920 x 1080 has the scale min(1.8,
// 2.4) = 1.8, so it's shown at 1440 x 1080 with bars of 240 at the left and right.
void Director::applySizes()
{
    m_designSize = m_wantedDesign == Size {} ? m_frameSize : m_wantedDesign;
    if (m_frameSize == Size {})
        return;
    float scale = m_frameSize.height / m_designSize.height;
    // The width is rounded up, so that the design isn't narrower than the window.
    if (m_fit == Fit::FixedHeight)
        m_designSize.width = std::ceil(m_frameSize.width / scale);
    else
        scale = std::min(scale, m_frameSize.width / m_designSize.width);

    Size shown { std::round(m_designSize.width * scale), std::round(m_designSize.height * scale) };
    Point corner { std::floor((m_frameSize.width - shown.width) / 2),
        std::floor((m_frameSize.height - shown.height) / 2) };
    m_view = { m_frameSize, { corner, shown } };
    m_projection = gl::flatProjection(m_designSize);
}

const View* Director::getView() const
{
    return m_ready ? &m_view : nullptr;
}

// Window points count down from the top, design points up from the bottom. If 800 x 600 is shown
// at 1440 x 1080 in a window of 1920 x 1080, the window point (960, 270) gives x = 720 * 800 /
// 1440 = 400 and y = 810 * 600 / 1080 = 450.
Point Director::toDesign(Point windowPoint) const
{
    auto& shown = m_view.viewport;
    if (shown.size == Size {})
        return windowPoint;
    Point fromCorner { windowPoint.x - shown.minX(), m_frameSize.height - windowPoint.y - shown.minY() };
    return { fromCorner.x * m_designSize.width / shown.size.width,
        fromCorner.y * m_designSize.height / shown.size.height };
}

Point Director::toWindow(Point designPoint) const
{
    auto& shown = m_view.viewport;
    if (shown.size == Size {})
        return designPoint;
    return { shown.minX() + designPoint.x * shown.size.width / m_designSize.width,
        m_frameSize.height - shown.minY() - designPoint.y * shown.size.height / m_designSize.height };
}

bool Director::isInDesign(Point windowPoint) const
{
    return Rect({}, m_designSize).contains(toDesign(windowPoint));
}

void Director::runScene(Scene* first)
{
    replaceScene(first);
}

void Director::replaceScene(Scene* next)
{
    if (next)
        m_next = next;
}

Scene* Director::getRunningScene() const
{
    return m_running;
}

Scene* Director::getNextScene() const
{
    return m_next;
}

void Director::changeScene()
{
    if (!m_next)
        return;
    // Taken out first, so a scene requested during `onExit` or `onEnter` stays pending until the
    // next frame.
    auto next = std::move(m_next);
    if (m_running) {
        m_running->onExit();
        m_running->cleanup();
    }
    auto before = std::exchange(m_running, next);
    next->onEnter();
    if (before) {
        before->retain(); // keeps the old scene until the frame ends, since callbacks may still use it
        before->autorelease();
    }
}

void Director::stopAnimation()
{
    // A repeated call mustn't move the start of the pause.
    if (m_animating)
        m_stopped = now();
    m_animating = false;
}

void Director::startAnimation()
{
    if (m_animating)
        return;
    m_animating = true;
    // Both times move forward by the pause, so it doesn't count as elapsed: with a last frame at
    // 10 s and a pause from 10.1 to 15.1 s, a frame at 15.12 s lasts 0.12 s. A negative
    // `m_lastFrame` means there's no last frame, so it has to stay negative.
    double still = now() - m_stopped;
    if (m_lastFrame >= 0)
        m_lastFrame += still;
    m_updatesEnded += still;
}

void Director::drawFrame()
{
    if (!m_animating)
        return frame(0, 0);
    double time = now();
    double sinceLast = m_lastFrame < 0 ? 0 : time - m_lastFrame;
    m_lastFrame = time;
    frame(sinceLast, std::min(sinceLast, time - m_updatesEnded));
}

void Director::step(double seconds)
{
    waitForBackgroundWork();
    Clock::step(seconds);
    // Makes the next `drawFrame` count from 0, not from a frame before the simulated one.
    m_lastFrame = -1;
    frame(seconds, seconds);
}

void Director::frame(double time, double sinceUpdates)
{
    if (m_inFrame)
        return logError("Ignored a frame that was started from within another");
    m_inFrame = true;
    auto& scheduler = Scheduler::get();
    // Comes first, so that whatever starts during this frame gets the new frame number.
    if (m_animating)
        scheduler.beginFrame(time, sinceUpdates);
    changeScene();
    runPosted();
    Http::deliver();
    Input::deliver();
    // Checked again, since the callbacks above may have stopped the animation.
    if (m_animating) {
        scheduler.update();
        Actions::update();
        Animation::updateAll();
        Actions::startNew();
        // Set before drawing, so the time spent drawing counts for timers that were started in
        // this frame.
        m_updatesEnded = now();
        if (m_drawing)
            draw();
    }
    drainPool();
    m_inFrame = false;
}

void Director::draw()
{
    if (!m_ready)
        return;
    auto& shown = m_view.viewport;
    gl::beginFrame({ int(shown.minX()), int(shown.minY()), int(shown.size.width), int(shown.size.height) });
    if (m_running)
        m_running->visit();
    m_drawCalls = gl::takeDrawCalls();
    gl::checkErrors("frame");
}

void Director::dropUnused()
{
    Fonts::dropUnused();
    TextureCache::dropUnused();
}

void Director::forgetFiles()
{
    Files::clearPathCache();
    BitmapFont::clear();
    FrameCache::clear();
    TextureCache::clear();
}

void Director::enterBackground()
{
    TouchDispatcher::get().cancelAll();
    if (auto* application = Application::get())
        application->onEnterBackground();
    Sound::enterBackground();
    // Comes after the application's callback, so settings changed there are written too.
    Settings::flush();
    if (m_ready)
        RenderTexture::keepCopies();
}

void Director::enterForeground()
{
    Sound::enterForeground();
    if (auto* application = Application::get())
        application->onEnterForeground();
}

// Cached state is dropped first, then programs and textures are restored, and the notice comes
// after them, so its listeners can use them again.
void Director::restoreContext()
{
    gl::invalidate();
    Program::rebuildAll();
    TextureCache::reloadAll();
    RenderTexture::restoreAll();
    Notices::post("event_come_to_foreground");
    gl::setDefaults();
}

// The functions from here on are for tests and tools.

namespace {
// Searches from front to back: children with z order 0 or more, then the node itself, then
// children below 0. If a name occurs twice, the one in front wins. This relies on children being
// sorted by z order. Unless `alsoHidden` is set, a hidden node also rules out everything under it.
Node* findFrom(Node* node, const std::string& name, bool alsoHidden)
{
    if (!node || !(alsoHidden || node->isVisible()))
        return nullptr;
    auto& children = node->getChildren();
    auto child = children.rbegin();
    for (; child != children.rend() && (*child)->getZOrder() >= 0; ++child)
        if (auto* found = findFrom(*child, name, alsoHidden))
            return found;
    if (node->getName() == name)
        return node;
    for (; child != children.rend(); ++child)
        if (auto* found = findFrom(*child, name, alsoHidden))
            return found;
    return nullptr;
}
}

Node* findMember(const std::string& name)
{
    Node* scene = Director::get().getRunningScene();
    // A visible node wins over a hidden one with the same name.
    auto* seen = findFrom(scene, name, false);
    return seen ? seen : findFrom(scene, name, true);
}

bool saveFrame(const std::string& file)
{
    auto& director = Director::get();
    if (!director.m_ready)
        return false;
    director.draw(); // draws the frame again, since the host may already have shown and discarded it
    std::ofstream out(file, std::ios::binary);
    out << encodePng(readFrame(int(director.m_frameSize.width), int(director.m_frameSize.height)));
    // Flushing here lets a failed write show in the result.
    return bool(out.flush());
}

}
