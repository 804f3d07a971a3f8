// Tests the library as a phone loads it. This program isn't linked with any of the library's code.

#include "host/java_runtime.h"
#include "host/surface/surface.h"
#include "tests/paths.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <thread>

namespace {

namespace fs = std::filesystem;
// The JNI signature of a method that takes three strings and returns nothing.
const std::string kThreeTexts = "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V";

// All tests share one surface and one Java runtime, since a process can't create a second Java
// virtual machine after the first. What a test does to the library therefore stays for the tests
// after it.
class LibraryTest : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        auto data = fs::temp_directory_path() / "library-test";
        fs::create_directories(data);
        surface = host::Surface::open({ .offscreen = true });
        java = new host::JavaRuntime(
            { { "java.class.path", builtPath("host/host.jar") }, { "java.library.path", builtPath("host") } });
        // The folders are set before start, which needs the surface opened above. The suite can't
        // go on without a successful start, hence the ASSERT.
        java->call("Renderer", "setFolders", kThreeTexts.c_str(), data.string(), bundlePath(), std::string());
        ASSERT_TRUE(java->call<bool>("Renderer", "start", "(IIZ)Z", 640, 960, false));
    }
    static void TearDownTestSuite() { surface.reset(); }

    static int frame() { return java->call<int>("Renderer", "frame", "()I"); }
    // Returns what the library logs while `function` runs.
    template <class F>
    static std::string logOf(F function)
    {
        testing::internal::CaptureStdout();
        function();
        return testing::internal::GetCapturedStdout();
    }

    static inline std::unique_ptr<host::Surface> surface;
    static inline host::JavaRuntime* java = nullptr; // exists until the process ends
};

bool contains(const std::string& text, const std::string& part)
{
    return text.find(part) != text.npos;
}

}

TEST_F(LibraryTest, CallsOfAnyThreadReachTheMainOneInOrder)
{
    auto early = logOf([] {
        // The calls come from a thread that isn't the renderer's and are finished before any frame
        // runs. At this point the library may have noted them, but must not have passed them to
        // the game.
        std::thread([] {
            // The text mixes ASCII, Chinese and a four-byte UTF-8 sequence, which JNI's own
            // modified UTF-8 writes differently.
            java->call("Platform", "ZQSendNuvotiLogin", kThreeTexts.c_str(), std::string("account"),
                std::string("s3cret 签名 \xF0\x9F\x90\xBC"), std::string());
            java->call("Platform", "ZQSetDeviceToken", "(Ljava/lang/String;)V", std::string());
        }).join();
    });
    EXPECT_TRUE(contains(early, "The host calls ZQSendNuvotiLogin")) << early;
    EXPECT_FALSE(contains(early, "reached")) << early;

    // The next frame, on the main thread, delivers what has been waiting, in the order of the
    // calls.
    auto log = logOf([] { EXPECT_EQ(frame(), -1); });
    auto login = log.find("ZQSendNuvotiLogin reached the game");
    EXPECT_LT(login, log.find("ZQSetDeviceToken reached the game")) << log;
    // The log names the calls but must not hold the password, neither when it arrives nor when it
    // is delivered.
    EXPECT_FALSE(contains(early + log, "s3cret"));
}

TEST_F(LibraryTest, TakesEveryCallOfTheHost)
{
    auto log = logOf([] {
        for (auto* call : { "throwExp", "setObserver", "ZQSendBuyInfoRefresh", "ZQSendNeedLogin", "ZQSendCGFinish" })
            java->call("Platform", call, "()V");
        java->call("Platform", "SetActivity", "(Ljava/lang/Object;)V", std::string("activity"));
        java->call("Platform", "ZQSendBillingResult", "(Ljava/lang/String;)V", std::string());
        // One finger goes through all four phases at the same spot; the keys below include 99
        // beside the ordinary 0 and 1.
        for (int phase : { 0, 1, 2, 3 })
            java->call("Renderer", "touch", "(IIFF)V", 7, phase, 320.0f, 900.0f);
        for (int key : { 0, 1, 99 })
            java->call("Renderer", "key", "(I)V", key);
        java->call("Renderer", "text", "(Ljava/lang/String;)V", std::string());
        java->call("Renderer", "tilt", "(DDD)V", 0.0, -1.0, 0.0);
        java->call("Renderer", "pause", "()V");
        java->call("Renderer", "resume", "()V");
        java->call("Renderer", "resize", "(II)V", 960, 640);
        // Waiting calls are delivered during a frame, so without this one the log would show none
        // as having reached the game.
        EXPECT_EQ(frame(), -1);
    });
    EXPECT_TRUE(contains(log, "ZQSendBillingResult reached")) << log;
}

TEST_F(LibraryTest, StartsAgainWhenTheContextWasLost)
{
    // After the loss start is called a second time in the same process, without setting the
    // folders again, and the next frame must run as usual.
    surface->loseContext();
    EXPECT_TRUE(java->call<bool>("Renderer", "start", "(IIZ)Z", 640, 960, false));
    EXPECT_EQ(frame(), -1);
}
