#pragma once

#include "ModelManager/things/InventoryManager.h"

#include <optional>

class ZQCCBNode;

// The rows of the sale screen. Equipment, items and skills each have their own scene file for a row. In all of them,
// "selectedbtn" is the tick box.
namespace SaleRows {

const char* fileOf(BAGITEMTYPE kind);
// Shows one of the things that the SoldManager lists. Returns the id of its bag slot or, for a skill, the skill's
// index. Returns nothing if the thing no longer exists.
std::optional<int> show(ZQCCBNode& file, BAGITEMTYPE kind, int row);

}
