#pragma once

#include <string>

// Asks the host application about the device, and lets it play the opening video.
class SysInfoUtils {
public:
    static SysInfoUtils* Instance();

    std::string getCarrierInfo();
    std::string getNetworkStatus();
    std::string getDeviceType();
    std::string getScreenSize();
    std::string getIDFA() { return {}; } // the devices that this client runs on have none

    bool playCGVideo(); // returns false if no host is there to play it; otherwise the host reports the video's end
    void cancelCGVideo();
};
