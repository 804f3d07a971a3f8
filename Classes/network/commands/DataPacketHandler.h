#pragma once

#include "network/commands/DataReceiveHandler.h"

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

class DataPacket;

// Brings every reply and push of the server to whoever takes it (Replies.h), and then tells the listeners which command
// it was. Screens and rows become listeners by `listen` (SceneOwner.h).
class DataPacketHandler {
public:
    static DataPacketHandler* Instance();

    // Listeners are told in the order in which they came, of commands that nobody takes too.
    void SetDataReceiveHandler(MDataReceiveHandler* listener);
    void RemoveDataReceiveHandler(MDataReceiveHandler* listener);

    void setTaker(uint16_t command, std::function<void(DataPacket&)> taker); // in place of an earlier one
    void HandleDPs(DataPacket& packet);
    void tellListeners(unsigned command); // its last step

private:
    std::map<uint16_t, std::function<void(DataPacket&)>> m_takers;
    std::vector<engine::WeakRef<MDataReceiveHandler>> m_listeners; // null: gone, its place closes at the next packet
};
