#pragma once

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQView.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "tests/support/play.h"

// For tests of the screens that show the details of one general, item, skill or pet. Logs in as an advanced player.
// Buttons that lead from a detail screen to another feature open an empty screen.
class DetailTest : public PlayTest {
protected:
    void SetUp() override;

    static GeneralManager& generals() { return *GeneralManager::Instance(); }
    // Makes a row of a table writable, so that a test can use values that the bundle doesn't have. The changes last
    // until the next login, which reloads the tables.
    template <class Row>
    static Row& doctored(const Row* row)
    {
        return const_cast<Row&>(*row);
    }
    void announce(unsigned command); // notifies the screen, as if the command's reply had just been handled
};
