#pragma once

#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "Model/generalFunction.pb.h"
#include "Model/lostgeneral.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"

// The data of GeneralManager. Only its own source files include this header.
struct GeneralManager::Records {
    general::generallist table;
    generalFunction::general_function_list functions;
    PositionIndex<> rows, soulRows; // for each id, its position in `table`

    general::datalist player;
    PositionIndex<> generals, souls; // for each general's id, its position in `player`
    lostgeneral::lostgenerallist lost;
    PositionIndex<> lostById;

    void indexTable()
    {
        rows.rebuild(table.generals(), &general::generalinfo::id);
        soulRows.rebuild(table.souls(), &general::soulinfo::id);
    }
    void forgetPlayer() // doesn't clear the list of generals that the player has lost
    {
        player.Clear();
        generals.clear();
        souls.clear();
    }
};
