#pragma once

#include <span>

struct _stEquipSource;
namespace CProto {
struct stMysticStoreItem;
struct stStoreBuyItem;
}

// Requests to the server about the bag and the shops.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/things/ThingRequests.def"
}
