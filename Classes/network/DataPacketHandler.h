#pragma once

class DataPacket;

// Brings every reply and push of the server to its manager, and then to the screens.
class DataPacketHandler {
public:
    static DataPacketHandler* Instance();

    void HandleDPs(DataPacket& packet);
};
