#pragma once

#include "ModelManager/things/InventoryManager.h"

#include <optional>

class ZQCCBNode;

// The rows of the sale screen. Each kind has its own scene file, in which "selectedbtn" is the tick box.
namespace SaleRows {

const char* fileOf(BAGITEMTYPE kind);
// Shows a thing from the SoldManager's list. Returns the thing's grid id or skill index, or nothing if the thing no
// longer exists.
std::optional<int> show(ZQCCBNode& file, BAGITEMTYPE kind, int row);

}
