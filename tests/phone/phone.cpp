// Runs the Android application of host/android/ on a simulated phone. The folders beside this file replace the classes
// of Android and SDL that the application uses. Phone.java simulates Android itself.

#include "host/java_runtime.h"
#include "host/surface/surface.h"
#include "tests/paths.h"
#include "walk/entry.h"

#include <chrono>
#include <cmath>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <dlfcn.h>
#include <filesystem>
#include <fstream>
#include <GLES2/gl2.h>
#include <gtest/gtest.h>
#include <iterator>
#include <SDL2/SDL.h>
#include <thread>
#include <vector>

namespace {

namespace fs = std::filesystem;

const char* const kText = "(Ljava/lang/String;)V";

[[noreturn]] void fail(const std::string& problem)
{
    std::fprintf(stderr, "%s\n", problem.c_str());
    std::_Exit(1);
}

fs::path folder()
{
    return builtPath("phone-test");
}

// These objects exist until the game ends the process.
host::JavaRuntime* java = nullptr;
host::Surface* surface = nullptr; // belongs to the render thread
std::vector<float> picture; // the brightness of the last picture, in 16 x 16 cells

void look()
{
    constexpr int kCells = 16;
    const int width = surface->width(), height = surface->height();
    std::vector<uint8_t> pixels(size_t(width) * size_t(height) * 4);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    picture.assign(kCells * kCells * 3, 0);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            for (int colour = 0; colour < 3; ++colour)
                picture[size_t((y * kCells / height * kCells + x * kCells / width) * 3 + colour)] +=
                    float(pixels[size_t(y * width + x) * 4 + size_t(colour)]);
    for (auto& sum : picture)
        sum *= float(kCells * kCells) / float(width * height);
}

// The native methods of Phone.java. They run on the render thread.

void openContext(JNIEnv*, jclass, jint width, jint height)
{
    if (surface)
        return surface->loseContext();
    surface = host::Surface::open({ .width = width, .height = height, .offscreen = true }).release();
    if (!surface)
        fail("No surface");
}

void closeContext(JNIEnv*, jclass)
{
    delete std::exchange(surface, nullptr);
    SDL_TLSCleanup(); // frees SDL's data for this thread, which ends now
}

void resize(JNIEnv*, jclass, jint width, jint height)
{
    surface->resize(width, height);
}

void present(JNIEnv*, jclass)
{
    surface->present();
}

void playSteps(JNIEnv* env, jclass, jstring steps)
{
    static auto* door =
        dlsym(dlopen(builtPath("host/libzqcard_walking.so").c_str(), RTLD_NOW | RTLD_NOLOAD), "playWalk");
    auto* text = env->GetStringUTFChars(steps, nullptr);
    walk::Request request { .script = text, .name = "", .shots = folder() / "shots" };
    env->ReleaseStringUTFChars(steps, text);
    request.askServers = [](auto& order) {
        return java->call<std::string>("StandIn", "ask", "(Ljava/lang/String;)Ljava/lang/String;", order);
    };
    if (!reinterpret_cast<decltype(&playWalk)>(door)(request))
        fail("The walk has failed");
    look();
}

void killApplication(JNIEnv*, jclass)
{
    std::raise(SIGKILL);
}

template <class... Args>
void phone(const char* action, const char* signature, const Args&... args)
{
    java->call("Phone", action, signature, args...);
}

void startPhone()
{
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    fs::remove_all(folder());
    fs::create_directories(folder() / "no_backup");
    java = new host::JavaRuntime({ { "java.class.path", builtPath("tests/phone.jar") },
        { "java.library.path", builtPath("host") }, { "game.library", "zqcard_walking" }, { "phone.folder", folder() },
        { "phone.manifest", sourcePath("host/android/AndroidManifest.xml") } });
    JavaVM* vm = nullptr;
    void* found = nullptr;
    JNI_GetCreatedJavaVMs(&vm, 1, nullptr);
    vm->GetEnv(&found, JNI_VERSION_1_8);
    auto* env = static_cast<JNIEnv*>(found);
    auto native = [](const char* name, const char* signature, auto* function) {
        return JNINativeMethod { const_cast<char*>(name), const_cast<char*>(signature),
            reinterpret_cast<void*>(function) };
    };
    const JNINativeMethod natives[] { native("openContext", "(II)V", openContext),
        native("closeContext", "()V", closeContext), native("resize", "(II)V", resize),
        native("present", "()V", present), native("walk", kText, playSteps), native("kill", "()V", killApplication) };
    env->RegisterNatives(env->FindClass("com/kt73/vor/Phone"), natives, std::size(natives));

    const std::string settings = folder() / "servers.json";
    java->call("StandIn", "start", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V",
        builtPath("standin/standin_servers"), bundlePath(), settings);
    java->call("StandIn", "waitUntilReady", "()V");
    phone("install", "(Ljava/lang/String;Ljava/lang/String;)V", bundlePath(), settings);
    phone("open", "()V");
}

void show(int width, int height)
{
    phone("show", "(II)V", width, height);
}

void hide(bool losesContext)
{
    phone("hide", "(Z)V", losesContext);
}

void play(const std::string& steps)
{
    phone("play", kText, steps);
}

// Small differences are allowed, because animations cause them.
void expectSamePicture(const std::vector<float>& before, const char* when)
{
    float difference = 0;
    for (size_t i = 0; i < before.size(); ++i)
        difference += std::abs(before[i] - picture[i]) / float(before.size());
    if (difference > 5)
        fail("Another picture " + std::string(when) + ": " + std::to_string(difference));
}

// Types into Android's text field. After each change, both this field and the game's own must contain the row's `held`.
void typeName()
{
    const struct {
        int from, to;
        const char *letters, *held;
    } kChanges[] = {
        { 0, 5, "Jrg", "Jrg" },
        { 1, 1, "\u00f6", "J\u00f6rg" },
        { 4, 4, " of the Lantern Road", "J\u00f6rg of the Lanter" }, // cut off, because the field has no room for more
        { 4, 18, "", "J\u00f6rg" },
    };
    for (auto& [from, to, letters, held] : kChanges) {
        phone("type", "(IILjava/lang/String;)V", from, to, std::string(letters));
        play(std::string("expect createInput ") + held);
        auto shown = java->call<std::string>("Phone", "typed", "()Ljava/lang/String;");
        if (shown != held)
            fail("The phone's field holds \"" + shown + "\", and the game's \"" + held + '"');
    }
}

[[noreturn]] void playEvening()
{
    startPhone();
    show(1080, 1920);
    // The publisher's page logs the player in without a tap, but that may take a while.
    play("within 600 until member btn_enter; tap btn_select; tap list_allserver.\"Kettle Hill\"; hurry; read;"
         "until view CreateActor; expect createInput Cedar");
    phone("tap", "(II)V", 700, 1366); // taps the text field
    play("wait 0.2");
    typeName();
    play("tap createbtn; tap leftNode; login; expect label_name J\u00f6rg; show shared rank 7; tap rightbtn; until "
         "view Home;"
         "server push player gold=0; open Recharge; tap general_list[3].btn; until idle");
    phone("leavePage", "()V");
    play("within 600 expect own_gold 2050; back; goto Settings; wait 10; shot before.png");

    const auto before = picture;
    hide(true);
    show(1080, 1920);
    play("wait 0.2; shot new_context.png");
    expectSamePicture(before, "in a new context");
    hide(false);
    phone("close", "()V"); // Android may end the activity and open another one in the same process
    phone("open", "()V");
    show(1080, 1200); // the game shares the screen with another application
    hide(false);
    show(1080, 1920);
    play("wait 0.2; shot new_window.png");
    expectSamePicture(before, "in a new window");

    play("server push player level=40; goto Home; server battle plain; tap speedUpBtn; expect speedUpFont x2; hurry;"
         "goto Home; tap btn_ok_02; wait 1");
    phone("back", "()V");
    play("tap tips_android_exit_button");
    std::this_thread::sleep_for(std::chrono::minutes(1));
    fail("The game doesn't end");
}

}

TEST(PhoneTest, ANewPlayerComesReturnsAndEnds)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(playEvening(), testing::KilledBySignal(SIGKILL), "");
    std::ifstream switches(folder() / "no_backup/switches.json");
    const std::string kept { std::istreambuf_iterator(switches), {} };
    EXPECT_NE(kept.find("\"PlaySpeed\":2.0"), kept.npos) << kept; // the speed that was chosen in the last battle
    EXPECT_GT(fs::file_size(folder() / "cache/shared/picture.png"), 10'000);
    if (!HasFailure())
        fs::remove_all(folder());
}
