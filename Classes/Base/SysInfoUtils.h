#pragma once

#include <string>

// Asks the host application about the device, and lets it play the opening video.
class SysInfoUtils {
public: // nothing in the game uses getIDFA
    static SysInfoUtils* Instance();

    std::string getCarrierInfo();
    std::string getNetworkStatus();
    std::string getDeviceType();
    std::string getScreenSize();
    std::string getIDFA() { return {}; } // the devices that this client runs on have none

    bool playCGVideo(); // returns false without a host; otherwise the host reports when the video ends
    void cancelCGVideo();
};
