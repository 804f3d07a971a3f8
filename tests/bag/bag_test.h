#pragma once

#include "Framework/CGame.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "Model/inventory.pb.h"
#include "ModelManager/things/InventoryManager.h"
#include "tests/support/play.h"

// Logs in with the development server's advanced account, whose bag is full of things.
class BagScreenTest : public PlayTest {
protected:
    static InventoryManager& bag() { return *InventoryManager::Instance(); }
    static int gridOf(int equipId) { return int(bag().getEquipDynamicDataById(equipId)->gridid()); }

    Screen& top() const { return *engine::as<Screen>(game->TopView()); }
    // Notifies the screen, as if the command's reply had just been handled.
    void announce(unsigned command) const { top().HandelDataReceive(command); }

    // Makes a row of a table writable, so that a test can use values that the bundle doesn't have. The changes last
    // until the next login, which reloads the tables.
    template <class Row>
    static Row& doctored(const Row* row)
    {
        return const_cast<Row&>(*row);
    }
};
