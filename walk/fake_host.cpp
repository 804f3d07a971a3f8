/*
 * Answers the game's login and logout calls with host events that go through the main queue, and
 * only logs the other calls.
 */
#include "walk/fake_host.h"

#include "App/HostEvents.h"
#include "engine/app/main_queue.h"
#include "engine/base/log.h"

using namespace engine;

void walk::answerAsHost(std::string_view method, const HostClass::Arguments&)
{
    if (method == "nuvotiLoginOn")
        runOnMain([] { handleHostCall("ZQSendNuvotiLogin", { "ling", "sign", "1700000000" }); });
    else if (method == "nuvotiLoginOut")
        runOnMain([] { handleHostCall("ZQSendNeedLogin", {}); });
    else
        log("Call to the host: %s", method);
}
