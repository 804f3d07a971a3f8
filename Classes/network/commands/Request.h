#pragma once

#include "engine/ui/tap.h"
#include "network/commands/Costs.h"
#include "network/DataPacketCache.h"

// How requests are written. A subject has a table of them, PetRequests.def:
//
//     ASK(send_ZQCMD_CSC_PET_CALL, ZQCMD_CSC_PET_CALL, (int pet), body.petId = pet)
//     TELL(SendPetSeen, ZQCMD_CSC_PET_SEEN, ())
//     SEND(SendPetSkills, (int pet, const std::vector<int>& skills))
//
// The player waits for the answer to what is ASKed, and not when the server is TOLD. Behind the command come the
// arguments, and what they set in the request's body. PetRequests.h declares the rows for whoever sends them:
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
//         request<ZQCMD_CSC_PET_SKILLSCS>([&](auto& body) { ... });
//     }
//
// The answer comes to whoever takes that command (Replies.h), and then to the screens. What takes something from the
// player belongs into the list of Costs.cpp: it only leaves for a whole tap, and once.
enum class Reply { None, Awaited };

template <class Body>
void request(auto fill, Reply reply = Reply::Awaited, bool atFront = false)
{
    if (costsSomething(Body::GetCommandID()) && !engine::useUpTap())
        return;
    auto* cache = DataPacketCache::Instance();
    auto packet = cache->CreateDP(uint16_t(Body::GetCommandID()), reply == Reply::Awaited);
    fill(*static_cast<Body*>(packet->GetClientPacket().body));
    cache->SendDP(std::move(packet), atFront);
}
