// The library's entry points. The host drives the game through the methods of its Java class Renderer, which it calls
// on the thread that has the GL context.

#include "engine/app/application.h"
#include "engine/app/director.h"
#include "engine/app/host.h"
#include "engine/draw/texture.h"
#include "engine/file/files.h"
#include "engine/input/input.h"

#include <chrono>
#include <thread>

using namespace engine;

namespace {

// The host passes a Phase to `touch` and a Key to `key`. Its Java code contains the same numbers.
enum Phase { kDown, kMove, kUp, kCancel };
enum Key { kBack, kErase };
constexpr int kGoOn = -1; // `frame` returns this while the program runs, and the program's exit code once it has ended

// Waits until the next frame is due. A phone's display requests frames more often than the game draws them.
void waitForNextFrame()
{
    using Clock = std::chrono::steady_clock;
    static Clock::time_point next;
    std::this_thread::sleep_until(next);
    auto interval = std::chrono::duration<double>(Director::get().getAnimationInterval());
    next = std::max(next, Clock::now() - std::chrono::milliseconds(5)) // makes up for small delays
        + std::chrono::duration_cast<Clock::duration>(interval);
}

}

#define RENDERER(result, name, ...)                                                                                    \
    extern "C" JNIEXPORT result JNICALL Java_com_kt73_vor_Renderer_##name(                                             \
        [[maybe_unused]] JNIEnv* env, jclass __VA_OPT__(, ) __VA_ARGS__)

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*)
{
    setJavaVm(vm);
    hostService().find("com/kt73/vor/zqcard");
    return JNI_VERSION_1_4;
}

RENDERER(void, setFolders, jstring writable, jstring bundle, jstring settings)
{
    Files::setWritablePath(toText(env, writable));
    Files::setSearchPaths({ toText(env, bundle) });
    Files::replace("settings.json", toText(env, settings));
}

// Called at the start, and again with a new GL context after the old one was lost.
RENDERER(jboolean, start, jint width, jint height, jboolean smallTextures)
{
    auto& director = Director::get();
    if (Application::get()) {
        director.setFrameSize(width, height);
        director.restoreContext();
        return true;
    }
    director.setFrameSize(width, height);
    auto* program = createApplication();
    if (smallTextures)
        Texture::setDefaultFormat(PixelFormat::RGBA4444);
    return program->run();
}

RENDERER(void, resize, jint width, jint height)
{
    Director::get().setFrameSize(width, height);
}

RENDERER(jint, frame)
{
    auto& director = Director::get();
    waitForNextFrame();
    director.drawFrame();
    return director.hasEnded() ? 0 : kGoOn;
}

// The position is in pixels, from the upper left corner of the surface.
RENDERER(void, touch, jint finger, jint phase, jfloat x, jfloat y)
{
    auto& director = Director::get();
    auto place = director.toDesign({ x, y });
    switch (phase) {
    case kDown:
        if (director.isInDesign({ x, y }))
            Input::press(place, finger);
        break;
    case kMove: Input::move(place, finger); break;
    case kUp: Input::release(place, finger); break;
    case kCancel: Input::cancel(finger); break;
    }
}

RENDERER(void, key, jint key)
{
    if (key == kBack)
        Input::back();
    else if (key == kErase)
        Input::erase();
}

RENDERER(void, text, jstring text)
{
    Input::type(toText(env, text));
}

RENDERER(void, edit, jint turn, jstring text)
{
    Input::edit(turn, toText(env, text));
}

RENDERER(void, tilt, jdouble x, jdouble y, jdouble z)
{
    Input::tilt(x, y, z);
}

RENDERER(void, pause)
{
    Director::get().enterBackground();
}

RENDERER(void, resume)
{
    Director::get().enterForeground();
}
