#pragma once

#include "Framework/CGame.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "Model/inventory.pb.h"
#include "ModelManager/things/InventoryManager.h"
#include "tests/support/play.h"

// Plays as the stand-in's old hand, an advanced character.
class BagScreenTest : public PlayTest {
protected:
    static InventoryManager& bag() { return *InventoryManager::Instance(); }
    static int gridOf(int equipId) { return int(bag().getEquipDynamicDataById(equipId)->gridid()); }

    Screen& top() const { return *engine::as<Screen>(game->TopView()); }
    void announce(unsigned command) const { top().HandelDataReceive(command); } // as if its reply had just been handled

    // Makes a table's row writable, for values that the bundle doesn't have. Each login reloads the tables.
    template <class Row>
    static Row& doctored(const Row* row)
    {
        return const_cast<Row&>(*row);
    }
};
