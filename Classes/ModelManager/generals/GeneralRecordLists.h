#pragma once

#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "Model/generalFunction.pb.h"
#include "Model/lostgeneral.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"

// What the GeneralManager holds, for its own source files.
struct GeneralManager::Records {
    general::generallist table;
    generalFunction::general_function_list functions;
    PositionIndex<> rows, soulRows; // of the table, by id

    general::datalist player;
    PositionIndex<> generals, souls; // by container index, which is the general's id
    lostgeneral::lostgenerallist lost;
    PositionIndex<> lostById;

    void indexTable()
    {
        rows.rebuild(table.generals(), &general::generalinfo::id);
        soulRows.rebuild(table.souls(), &general::soulinfo::id);
    }
    void forgetPlayer() // but not the lost generals
    {
        player.Clear();
        generals.clear();
        souls.clear();
    }
};
