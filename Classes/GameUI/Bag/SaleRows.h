#pragma once

#include "ModelManager/things/InventoryManager.h"

#include <optional>

class ZQCCBNode;

// The rows of the sale. Each kind has its file, with a box "selectedbtn".
namespace SaleRows {

const char* fileOf(BAGITEMTYPE kind);
// A row of the SoldManager's list. Returns its grid id or the index of its skill; none if it's gone.
std::optional<int> show(ZQCCBNode& file, BAGITEMTYPE kind, int row);

}
