// The host's calls to the game, through its Java class Platform. They may come on any thread, and texts may be null.

#include "App/HostEvents.h"
#include "engine/app/host.h"
#include "engine/app/main_queue.h"
#include "engine/base/log.h"

#include <atomic>
#include <string>
#include <vector>

using namespace engine;

namespace {

// The texts aren't logged, since they contain the player's login.
void post(const char* call, std::vector<std::string> texts = {})
{
    log("The host calls %s", call);
    runOnMain([call, texts = std::move(texts)] {
        log("%s reached the game", call);
        handleHostCall(call, texts);
    });
}

}

#define PLATFORM(name, ...)                                                                                            \
    extern "C" JNIEXPORT void JNICALL Java_com_kt73_vor_Platform_##name(                                               \
        [[maybe_unused]] JNIEnv* env, jclass __VA_OPT__(, ) __VA_ARGS__)

PLATFORM(throwExp) { }

PLATFORM(setObserver)
{
    post("setObserver");
}

PLATFORM(SetActivity, jobject activity)
{
    static std::atomic<jobject> kept; // keeps the host's object alive
    if (auto before = kept.exchange(env->NewGlobalRef(activity)))
        env->DeleteGlobalRef(before);
    post("SetActivity");
}

PLATFORM(ZQSendBuyInfoRefresh)
{
    post("ZQSendBuyInfoRefresh");
}

PLATFORM(ZQSendNeedLogin)
{
    post("ZQSendNeedLogin");
}

PLATFORM(ZQSendCGFinish)
{
    post("ZQSendCGFinish");
}

PLATFORM(ZQSendNuvotiLogin, jstring accountId, jstring sign, jstring timeStamp)
{
    post("ZQSendNuvotiLogin", { toText(env, accountId), toText(env, sign), toText(env, timeStamp) });
}

PLATFORM(ZQSendBillingResult, jstring result)
{
    post("ZQSendBillingResult", { toText(env, result) });
}

PLATFORM(ZQSetDeviceToken, jstring token)
{
    post("ZQSetDeviceToken", { toText(env, token) });
}
