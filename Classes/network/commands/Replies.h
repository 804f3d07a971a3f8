#pragma once

#include "engine/base/log.h"
#include "engine/base/type_name.h"
#include "network/commands/DataPacketHandler.h"
#include "network/DataPacket.h"
#include "network/protocol/ServerCommand.h"

// Registers handlers for the server's messages. Each feature does this in the function that features.def lists for it;
// the message's class determines the command:
//
//     void addPetFeature()
//     {
//         onReply(&PetManager::parse_ZQCMD_CSC_PET_CALL); // void parse_ZQCMD_CSC_PET_CALL(const ZQCMD_CSC_PET_CALLSC&)
//         onReply([](const ZQCMD_CSC_PET_LEVELUPSC& reply) { ... });
//         onCommand(ZQCMD_SC_ACTIVITYS_SYN, [] { ... }); // for a message without content that matters
//     }
//
// If the reply doesn't say what it's about, the handler can look at the request. Here, it needs the pet:
//
//     const int pet = lastRequest<ZQCMD_CSC_PET_CALLCS>().petId; // see Request.h

template <class Message>
void onMessage(std::function<void(const Message&)> take)
{
    constexpr auto command = uint16_t(Message::GetCommandID());
    DataPacketHandler::Instance()->setHandler(command, [take](DataPacket& packet) {
        auto& content = packet.GetServerPacket();
        if (!content.body)
            return engine::flaw("%s: its Messages.cpp doesn't list it", engine::typeName(typeid(Message)));
        if (content.head.command != command)
            return;
        auto& message = *static_cast<const Message*>(content.body);
        if constexpr (requires { int(message.result); })
            engine::log("%s: result = %d", engine::typeName(typeid(Message)), int(message.result));
        else if constexpr (requires { int(message.success); })
            engine::log("%s: success = %d", engine::typeName(typeid(Message)), int(message.success));
        take(message);
    });
}

// Registers a function or a lambda as the handler for the message class that it takes.
template <class Function>
void onReply(Function take)
{
    onMessage(std::function(take));
}

// Registers a manager's member function as the handler for the message class that it takes.
template <class Result, class Manager, class Message>
void onReply(Result (Manager::*take)(const Message&))
{
    onMessage<Message>([take](const Message& message) { (Manager::Instance()->*take)(message); });
}

inline void onCommand(ServerCommand command, std::function<void()> act)
{
    DataPacketHandler::Instance()->setHandler(command, [act](DataPacket&) { act(); });
}
