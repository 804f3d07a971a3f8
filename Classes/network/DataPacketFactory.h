#pragma once

#include <string>

// Builds requests and sends them.
class DataPacketFactory {
public:
    static DataPacketFactory* Instance();

    void SendZQCMD_CSC_MAIL_LIST();
    void SendRecycleCheck(const std::string& command); // a dialog's command, back to the server
};
