/*
 * Starts a real Java virtual machine inside the test process and checks the calls from C++ into
 * it: texts in both directions, failed calls, calls from a second thread, and the pages that the
 * platform classes ask the host to show. The suite's set-up starts the machine once and registers
 * it with setJavaVm, after which hostEnv and HostClass can work. The tests share that machine and
 * the recent log, so those that count log entries clear it first.
 */
#include "engine/app/host.h"
#include "Base/SysInfoUtils.h"
#include "Base/ZQPlatform.h"
#include "engine/base/log.h"
#include "host/java_runtime.h"
#include "tests/paths.h"

#include <functional>
#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {

class HostTest : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        // Has to come before the machine is started, since this is the only moment to see that a
        // call without a host simply returns.
        EXPECT_FALSE(hostEnv()) << "there is no host yet";
        hostService().call("OpenURL", "http://nobody");
        // Static, so that the machine outlives this function and serves every test of the suite.
        static host::JavaRuntime java(
            std::map<std::string, std::string> { { "java.class.path", builtPath("host/host.jar") } });
        JavaVM* vm = nullptr;
        ASSERT_EQ(JNI_GetCreatedJavaVMs(&vm, 1, nullptr), JNI_OK);
        setJavaVm(vm);
    }
    // A class that isn't found fails the test but doesn't stop it; the caller then goes on with an
    // empty HostClass.
    static HostClass find(const char* name)
    {
        HostClass found;
        EXPECT_TRUE(found.find(name)) << name;
        return found;
    }
};

}

TEST_F(HostTest, TextsArriveWhole)
{
    auto system = find("java/lang/System");
    // The panda needs four bytes in UTF-8 and two units in Java's UTF-16. The last text has a zero
    // inside, so its length is given; otherwise it would end after the "a".
    for (auto& text : std::vector<std::string> { "", "plain", "签名 é", "\xF0\x9F\x90\xBC panda", { "a\0b", 3 } }) {
        system.call<std::string>("setProperty", "test", text);
        EXPECT_EQ(system.call<std::string>("getProperty", "test"), text);
    }
    // The two bytes are the start of a character of three bytes, whose last one is missing.
    system.call<std::string>("setProperty", "test", "cut \xE7\xAD");
    EXPECT_EQ(system.call<std::string>("getProperty", "test"), "cut ") << "broken bytes are skipped";
    EXPECT_EQ(system.call<std::string>("getProperty", "never set"), "") << "null";

    auto* env = hostEnv();
    // 0xD83D is the first half of a surrogate pair. Followed by "b" it stands for no character, so
    // a question mark takes its place.
    const jchar half[] = { 'a', 0xD83D, 'b' };
    EXPECT_EQ(toText(env, env->NewString(half, 3)), "a?b");
}

TEST_F(HostTest, WhatFailsGivesNothing)
{
    auto integer = find("java/lang/Integer");
    EXPECT_EQ(integer.call<int>("parseInt", "-42"), -42);
    clearRecentLog();
    EXPECT_EQ(integer.call<int>("parseInt", "many"), 0);
    // A Java exception left pending would make most later JNI calls invalid, so a failed call must
    // clear it after logging it.
    EXPECT_FALSE(hostEnv()->ExceptionCheck());
    ASSERT_EQ(recentLog().size(), 1);
    EXPECT_NE(recentLog()[0].find("NumberFormatException"), std::string::npos) << recentLog()[0];
    EXPECT_EQ(integer.call<std::string>("noSuchMethod", 1), "");
    EXPECT_FALSE(HostClass().find("no/such/Class"));
    EXPECT_FALSE(hostEnv()->ExceptionCheck());
}

TEST_F(HostTest, AnyThreadMayCall)
{
    auto system = find("java/lang/System");
    int64_t time = 0;
    // The join comes before the check, so the time is written by then and the thread has ended.
    std::thread([&] { time = system.call<int64_t>("currentTimeMillis"); }).join();
    EXPECT_GT(time, 0);
    auto thread = find("java/lang/Thread");
    // Counts the live threads of the caller's group, so a thread that was still attached would
    // make it 2.
    EXPECT_EQ(thread.call<int>("activeCount"), 1) << "the other thread has left the runtime";
}

TEST_F(HostTest, OnlyWebPagesAreOpened)
{
    // A scheme other than the web's is refused, and so are an empty address and one that starts
    // with a space.
    for (auto* url : { "file:///etc/passwd", "intent://pay", "javascript:alert(1)", "", " http://x" }) {
        clearRecentLog();
        openUrl(url);
        ASSERT_EQ(recentLog().size(), 1);
        EXPECT_TRUE(recentLog()[0].starts_with("Not a web address")) << url;
    }
}

TEST_F(HostTest, TheHostShowsEachPageWithWhatItNeeds)
{
    // The service must be bound to the host's class before the pages below can reach it.
    ASSERT_TRUE(hostService().find("com/kt73/vor/zqcard"));
    auto* platform = ZQPlatform::Instance();
    // Each entry pairs a call with the line that the host prints for it, arguments in order. The
    // invitation passes its page as the eighth argument, after seven empty ones.
    struct {
        std::function<void()> open;
        const char* shown;
    } pages[] = {
        { [=] {
             platform->ZQInvokeGameBillingPage({ "p", "6", "s", "g", "n", "9", "60", "o", "ver=1.1.23" });
         },
            "payment page [p, 6, s, g, n, 9, 60, o, ver=1.1.23]" },
        { [=] { platform->ZQInvokeOlpaBillingPage("a", "b"); }, "billing page [a, b]" },
        { [=] {
             platform->ZQInvokeGameSharePhoto({ "1", "2", "3", "4", "5" });
         },
            "sharing of a photo [1, 2, 3, 4, 5]" },
        { [=] { platform->ZQInvokeGameInviteView("page"); }, "invitation of friends [, , , , , , , page]" },
        { [=] { platform->ZQInvokeGameUserCenterView(); }, "user centre []" },
        { [=] { platform->ZQInvokeGameSendSelectSever(12); }, "chosen server [12]" },
        { [=] { platform->ZQOpenUrl("https://here"); }, "web page [https://here]" },
        { [=] { SysInfoUtils::Instance()->playCGVideo(); }, "opening video []" },
        { [=] { SysInfoUtils::Instance()->cancelCGVideo(); }, "end of the opening video []" },
    };
    for (auto& page : pages) {
        testing::internal::CaptureStderr();
        page.open();
        auto said = testing::internal::GetCapturedStderr();
        // The line break at the end makes sure that nothing follows the expected arguments, while
        // other output around the line does no harm.
        EXPECT_NE(said.find(std::string("Host: ") + page.shown + '\n'), said.npos) << said;
    }
    EXPECT_EQ(SysInfoUtils::Instance()->getCarrierInfo(), "desktop carrier");
}
