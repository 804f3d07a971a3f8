#pragma once

#include "network/commands/DataReceiveHandler.h"

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

class DataPacket;

// Passes every reply and push of the server to its handler (Replies.h), and then notifies the listeners of the command.
// Screens and rows subscribe with `listen` (SceneOwner.h).
class DataPacketHandler {
public:
    static DataPacketHandler* Instance();

    // Listeners are notified in the order in which they were added. They are also notified of commands that have no
    // handler.
    void SetDataReceiveHandler(MDataReceiveHandler* listener);
    void RemoveDataReceiveHandler(MDataReceiveHandler* listener);

    // Sets the command's handler, and replaces an earlier one.
    void setHandler(uint16_t command, std::function<void(DataPacket&)> taker);
    void HandleDPs(DataPacket& packet);
    void tellListeners(unsigned command); // the last step of `HandleDPs`

private:
    std::map<uint16_t, std::function<void(DataPacket&)>> m_handlers;
    std::vector<engine::WeakRef<MDataReceiveHandler>> m_listeners; // null entries stand for removed listeners
};
