/*
 * Gives tests a running session whose tables of generals and equipment they write themselves. Rows
 * are collected in two protobuf messages and reach the game only when logIn writes them out and
 * starts the session again. After that, serve passes a message through the command layer and runs
 * a tick, while the give functions call a manager's parser directly.
 */
#pragma once

#include "Base/StringManager.h"
#include "Model/equip.pb.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/UserManager.h"
#include "tests/command/server.h"
#include "tests/generals/roster.h"
#include "tests/managers/device.h"
#include "tests/things/syncs.h"

// A player who has just logged in and owns nothing. Tests put their own rows into the table of generals.
class GeneralsTest : public CommandTest, protected Device {
protected:
    // This first login sees empty tables. A test that adds rows has to call logIn once more.
    GeneralsTest()
    {
        table.set_version(1);
        equipment.set_version(1);
        logIn();
    }

    general::generalinfo& addRow(int id, int quality = 1, int rating = 1)
    {
        auto& row = *table.add_generals();
        row.set_id(uint32_t(id));
        row.set_name("General " + std::to_string(id));
        row.set_class_(quality);
        row.set_classlevel(rating);
        // Tests of souls build on this number: 9 are too few, 10 are enough.
        row.set_summon_num(10);
        return row;
    }
    void addEquipment(int id, int type, int quality, int subQuality = 0)
    {
        auto& row = *equipment.add_equips();
        row.set_id(uint32_t(id));
        row.set_name("Piece " + std::to_string(id));
        row.set_type(uint32_t(type));
        row.set_quality(uint32_t(quality));
        row.set_quality2(uint32_t(subQuality));
    }
    general::fixfateinfo& addFate(general::generalinfo& of, FateRelation relation)
    {
        // The size before the new fate is added is the position that the fate will get. After the
        // next line it would point one past it.
        of.add_fixfateid(table.generalfixfates_size());
        auto& fate = *table.add_generalfixfates();
        fate.set_id(1000); // the same for all fates: the game must find them by position, not by id
        fate.set_relation_type(relation);
        return fate;
    }
    void logIn() // loads the tables with the rows added so far
    {
        download("general.proto.dat", table);
        download("equip_new.proto.dat", equipment);
        // The managers are singletons and keep their data from one test to the next, so the old
        // session is released before the new one begins. The user id is set before InitData, and
        // files saved for this player carry it in their names.
        game->ReleaseData();
        UserManager::Instance()->setGuid(7);
        game->InitData();
    }

    void serve(auto message)
    {
        hear(message);
        tick();
    }
    bool sentNothing()
    {
        std::vector<unsigned char> frame;
        // A frame without bytes counts as nothing sent, too.
        return !packets->NextFrame(frame) || frame.empty();
    }

    static void giveEquipment(const std::vector<Grid>& pieces)
    {
        InventoryManager::Instance()->parseInventory(*bagSync({}, pieces));
    }
    static void giveItem(int id, int count)
    {
        InventoryManager::Instance()->parseInventory(*bagSync({ { 0, id, count } }));
    }

    general::generallist table;
    equip::equiplist equipment;
    GeneralManager* generals = GeneralManager::Instance();
    BattleArrayManager* formation = BattleArrayManager::Instance();
    NoticeManager* notices = NoticeManager::Instance();
};
