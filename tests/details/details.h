#pragma once

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQView.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "tests/support/play.h"

// Plays as the stand-in's old hand. The screens that details lead to are replaced by bare ones.
class DetailTest : public PlayTest {
protected:
    void SetUp() override;

    static GeneralManager& generals() { return *GeneralManager::Instance(); }
    // Makes a table's row writable, for values that the bundle doesn't have. Each login reloads the tables.
    template <class Row>
    static Row& doctored(const Row* row)
    {
        return const_cast<Row&>(*row);
    }
    void announce(unsigned command); // as if its reply had just been handled
};
