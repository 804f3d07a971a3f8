#pragma once

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQView.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "tests/support/play.h"

// Logs in with the development server's advanced account. The screens to which details lead are replaced by empty ones.
class DetailTest : public PlayTest {
protected:
    void SetUp() override;

    static GeneralManager& generals() { return *GeneralManager::Instance(); }
    // Makes a row of a table writable, to test values that the bundle doesn't have. Each login reloads the tables.
    template <class Row>
    static Row& doctored(const Row* row)
    {
        return const_cast<Row&>(*row);
    }
    void announce(unsigned command); // notifies the screen, as if the command's reply had just been handled
};
