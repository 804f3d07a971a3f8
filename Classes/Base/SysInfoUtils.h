#pragma once

#include <string>

// What the host application knows about the device, and its player for the opening video.
class SysInfoUtils {
public: // nothing in the game uses getIDFA
    static SysInfoUtils* Instance();

    std::string getCarrierInfo();
    std::string getNetworkStatus();
    std::string getDeviceType();
    std::string getScreenSize();
    std::string getIDFA() { return {}; } // phones of this kind have none

    bool playCGVideo(); // the host reports the end; false: there's no host to play it
    void cancelCGVideo();
};
