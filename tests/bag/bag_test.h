#pragma once

#include "Framework/CGame.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "Model/inventory.pb.h"
#include "ModelManager/things/InventoryManager.h"
#include "tests/support/play.h"

// The old hand's game.
class BagScreenTest : public PlayTest {
protected:
    static InventoryManager& bag() { return *InventoryManager::Instance(); }
    static int gridOf(int equipId) { return int(bag().getEquipDynamicDataById(equipId)->gridid()); }

    Screen& top() const { return *engine::as<Screen>(game->TopView()); }
    void announce(unsigned command) const { top().HandelDataReceive(command); } // as if it had just been taken in

    // For what no table of the bundle has. Each login reads them anew.
    template <class Row>
    static Row& doctored(const Row* row)
    {
        return const_cast<Row&>(*row);
    }
};
