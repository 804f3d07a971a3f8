#pragma once

#include "engine/base/log.h"
#include "engine/base/type_name.h"
#include "engine/ui/tap.h"
#include "network/DataPacketCache.h"

// How requests are defined. Each subject has a table of them, such as PetRequests.def:
//
//     ASK(send_ZQCMD_CSC_PET_INFO, ZQCMD_CSC_PET_INFO, (int pet), body.petId = pet)
//     PAY(send_ZQCMD_CSC_PET_CALL, ZQCMD_CSC_PET_CALL, (int pet), body.petId = pet)
//     TELL(SendPetSeen, ZQCMD_CSC_PET_SEEN, ())
//     SEND(SendPetSkills, (int pet, const std::vector<int>& skills))
//
// The player waits for the reply to an ASK, but not to a TELL. PAY is for requests that cost the player something
// (money, things, energy or an attempt) or that destroy something for good.
//
// When a button sends a PAY request, the request goes out only if the player has really tapped the button. It isn't
// sent when the finger slides off the button, nor for the second half of a double tap. So such a button must act on
// release, never on press. PAY requests that no button causes, such as one at the end of a story, are always sent.
//
// Each row begins with the name of the function that sends the request. After the command come the function's
// parameters, and the code that sets the fields of the request's body. PetRequests.h declares the functions for their
// callers:
//
//     DataPacketFactory::send_ZQCMD_CSC_PET_CALL(pet);
//
// PetRequests.cpp includes the message bodies and the table, and defines the functions of the SEND rows, which need
// more than a line:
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
// The reply goes to the command's handler (Replies.h), and then to the screens.
enum class Reply { None, Awaited };

// Returns the last request of this type. While a reply is handled, that's the request that it answers, so the handler
// can use it if the reply doesn't say what it's about. If there was no such request since the last logout, all fields
// have their defaults. This doesn't work for TELLs, because nothing connects their replies with them.
template <class Body>
Body lastRequest()
{
    auto* request = DataPacketCache::Instance()->lastRequest(Body::GetCommandID());
    return request ? *static_cast<const Body*>(request->body) : Body();
}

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

// Like `request`, but for requests that cost the player something. If only some requests of a command cost something,
// `takesSomething` tells whether this one does.
template <class Body>
void pay(auto fill, bool takesSomething = true)
{
    if (takesSomething) {
        const bool isMeant = engine::consumeTap();
        engine::log(isMeant ? "CMD[%d] takes something" : "CMD[%d] isn't sent: no tap has asked for this payment",
            int(Body::GetCommandID()));
        if (!isMeant)
            return;
    }
    request<Body>(fill);
}
