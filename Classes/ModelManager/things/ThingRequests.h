#pragma once

#include <span>

struct _stEquipSource;
namespace CProto {
struct stMysticStoreItem;
struct stStoreBuyItem;
}

// The bag and the shops: what the player asks of the server.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/things/ThingRequests.def"
}
