#pragma once

#include "engine/base/log.h"
#include "engine/base/type_name.h"
#include "engine/ui/tap.h"
#include "network/DataPacketCache.h"

// How requests are written. A subject has a table of them, PetRequests.def:
//
//     ASK(send_ZQCMD_CSC_PET_INFO, ZQCMD_CSC_PET_INFO, (int pet), body.petId = pet)
//     PAY(send_ZQCMD_CSC_PET_CALL, ZQCMD_CSC_PET_CALL, (int pet), body.petId = pet)
//     TELL(SendPetSeen, ZQCMD_CSC_PET_SEEN, ())
//     SEND(SendPetSkills, (int pet, const std::vector<int>& skills))
//
// The player waits for the answer to what is ASKed, and not when the server is TOLD. He PAYs where the server takes
// something from him: money, things, energy or an attempt; and where something is lost for good. That leaves for a
// whole tap only, and once: not when a finger slides off the button, and not for the other half of a double tap. So its
// button acts when it's released, never when it's pressed. What no finger asks for, as at a story's end, leaves as
// well.
//
// Behind the command come the arguments, and what they set in the request's body. PetRequests.h declares the rows for
// whoever sends them:
//
//     DataPacketFactory::send_ZQCMD_CSC_PET_CALL(pet);
//
// PetRequests.cpp brings the bodies and the table, and the functions of the SEND rows, which need more than a line:
//
//     #include "network/commands/defined.def"
//
//     #include "ModelManager/pets/PetRequests.def"
//
//     void DataPacketFactory::SendPetSkills(int pet, const std::vector<int>& skills)
//     {
//         request<ZQCMD_CSC_PET_SKILLSCS>([&](auto& body) { ... }); // or pay<...>
//     }
//
// The answer comes to whoever takes that command (Replies.h), and then to the screens.
enum class Reply { None, Awaited };

template <class Body>
void request(auto fill, Reply reply = Reply::Awaited, bool atFront = false)
{
    auto* cache = DataPacketCache::Instance();
    auto packet = cache->CreateDP(uint16_t(Body::GetCommandID()), reply == Reply::Awaited);
    auto* body = static_cast<Body*>(packet->GetClientPacket().body);
    if (!body)
        return engine::flaw("%s: its Messages.cpp doesn't list it", engine::typeName(typeid(Body)));
    fill(*body);
    cache->SendDP(std::move(packet), atFront);
}

// The same for what takes something from the player, or may do so: then only if it does.
template <class Body>
void pay(auto fill, bool takesSomething = true)
{
    if (takesSomething) {
        const bool isMeant = engine::useUpTap();
        engine::log(isMeant ? "CMD[%d] takes something" : "Nobody has tapped for CMD[%d]", int(Body::GetCommandID()));
        if (!isMeant)
            return;
    }
    request<Body>(fill);
}
