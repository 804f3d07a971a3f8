#include "network/commands/DataPacketHandler.h"

#include "engine/base/log.h"
#include "network/DataPacket.h"
#include "network/protocol/ServerCommand.h"

#include <algorithm>

DataPacketHandler* DataPacketHandler::Instance()
{
    static auto* handler = new DataPacketHandler; // never destroyed, since screens may still use it at exit
    return handler;
}

void DataPacketHandler::setHandler(uint16_t command, std::function<void(DataPacket&)> taker)
{
    m_handlers[command] = std::move(taker);
}

void DataPacketHandler::SetDataReceiveHandler(MDataReceiveHandler* listener)
{
    if (listener
        && std::ranges::find(m_listeners, listener, &engine::WeakRef<MDataReceiveHandler>::get) == m_listeners.end())
        m_listeners.push_back(listener);
}

void DataPacketHandler::RemoveDataReceiveHandler(MDataReceiveHandler* listener)
{
    for (auto& place : m_listeners)
        if (place == listener)
            place = nullptr;
}

void DataPacketHandler::HandleDPs(DataPacket& packet)
{
    auto command = packet.GetCmd();
    if (auto taker = m_handlers.find(command); taker != m_handlers.end())
        taker->second(packet);
    else if (command != ZQCMD_SC_SYSTEM_NULLOP)
        engine::log("The server's message %d has no handler (onReply); some replies need none", command);
    tellListeners(command);
}

// Listeners that are added during this call are notified from the next command on. Listeners that are removed during
// this call aren't notified any more.
void DataPacketHandler::tellListeners(unsigned command)
{
    std::erase_if(m_listeners, [](auto& place) { return !place; });
    for (size_t i = 0, count = m_listeners.size(); i < count; ++i)
        if (auto* listener = m_listeners[i].get())
            listener->HandelDataReceive(command);
}
