#pragma once

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQView.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "tests/support/play.h"

// The old hand's game, in which the screens that the details lead to are bare ones.
class DetailTest : public PlayTest {
protected:
    void SetUp() override;

    static GeneralManager& generals() { return *GeneralManager::Instance(); }
    // For what no table of the bundle has. Each login reads them anew.
    template <class Row>
    static Row& doctored(const Row* row)
    {
        return const_cast<Row&>(*row);
    }
    void announce(unsigned command); // as if it had just been taken in
};
