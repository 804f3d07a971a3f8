/*
 * Forwards questions about the device to the host application by method name. Without a host, each
 * question has a fixed answer. The class keeps no state of its own.
 */
#include "Base/SysInfoUtils.h"

#include "engine/app/host.h"

using namespace engine;

namespace {
std::string ask(const char* method, const char* withoutHost)
{
    // `withoutHost` only stands in for a missing host. An empty answer from a host is passed on as
    // it is.
    return hostEnv() ? hostService().call<std::string>(method) : withoutHost;
}
}

SysInfoUtils* SysInfoUtils::Instance()
{
    static SysInfoUtils utils;
    return &utils;
}

std::string SysInfoUtils::getCarrierInfo()
{
    return ask("getCarrierInfo", "emulator carrier");
}

std::string SysInfoUtils::getNetworkStatus()
{
    return ask("getNetworkStatus", "emulator network");
}

std::string SysInfoUtils::getDeviceType()
{
    return ask("getDeviceType", "wins");
}

std::string SysInfoUtils::getScreenSize()
{
    return ask("getScreenSize", "resolution ratio: 640*960");
}

bool SysInfoUtils::playCGVideo()
{
    if (hostEnv())
        hostService().call("playCGVideo");
    return hostEnv();
}

void SysInfoUtils::cancelCGVideo()
{
    hostService().call("cancelCGVideo");
}
