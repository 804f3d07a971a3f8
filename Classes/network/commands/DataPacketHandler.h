#pragma once

#include "engine/base/object.h"

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

class DataPacket;

// Hears of every reply and push of the server, once its manager has taken it. 1: that was for me.
class MDataReceiveHandler : public engine::Delegate {
public:
    virtual int HandelDataReceive(unsigned commandId) = 0;
};

// Brings every reply and push of the server to whoever takes it (Replies.h), and then tells the screens which command
// it was. A screen listens while it's on stage:
//
//     void PetListView::onEnter()
//     {
//         Base::onEnter();
//         DataPacketHandler::Instance()->SetDataReceiveHandler(this);
//     }
//     void PetListView::onExit()
//     {
//         DataPacketHandler::Instance()->RemoveDataReceiveHandler(this);
//         Base::onExit();
//     }
class DataPacketHandler {
public:
    static DataPacketHandler* Instance();

    // Listeners are told in the order in which they came, of commands that nobody takes too.
    void SetDataReceiveHandler(MDataReceiveHandler* listener);
    void RemoveDataReceiveHandler(MDataReceiveHandler* listener);

    void setTaker(uint16_t command, std::function<void(DataPacket&)> taker); // in place of an earlier one
    void HandleDPs(DataPacket& packet);

private:
    void tellListeners(unsigned command);

    std::map<uint16_t, std::function<void(DataPacket&)>> m_takers;
    std::vector<engine::WeakRef<MDataReceiveHandler>> m_listeners; // null: gone, its place closes at the next packet
};
