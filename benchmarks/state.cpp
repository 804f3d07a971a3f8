#include "benchmarks/bench.h"
#include "benchmarks/generals.h"
#include "engine/file/files.h"
#include "Framework/CGame.h"
#include "Model/equip.pb.h"
#include "Model/general.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/cards/CardCollectManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ItemManager.h"
#include "network/protocol/BagMessages.h"
#include "network/protocol/GeneralMessages.h"

#include <filesystem>
#include <random>
#include <stdexcept>

using namespace CProto;

namespace {

// The numbers of entries in the short and in the long list. The benchmarks compare how long the client takes to handle
// each. With fewer entries, the fixed cost of a message would hide the difference.
constexpr int kFew = 900, kMany = 10 * kFew;

// Gives the game temporary folders that are laid out like those on a player's device.
struct Device {
    Device()
    {
        std::filesystem::create_directories(folder / "zqcard_oz/proto_a_q");
        engine::Files::setWritablePath(folder);
        engine::Files::setSearchPaths({ folder / "zqcard_oz", BUNDLE });
        CGame::Create();
    }
    ~Device()
    {
        std::filesystem::remove_all(folder);
        engine::Files::setSearchPaths({ BUNDLE });
    }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "bench-state";
};

double takeAndSortGenerals(const ZQCMD_SC_USERGENERAL_FULLDATASC& list)
{
    auto* generals = GeneralManager::Instance();
    generals->readLocalData();
    double time = cpuTimeOf([&] {
        generals->parseGeneralList(list);
        generals->sort();
        generals->sortSouls(true);
    });
    if (generals->getSortDynamicSoulsCount() != list.generals.size())
        throw std::runtime_error("The list of generals is incomplete");
    return time;
}

// Creates messages that add `count` stacks of items and `count` pieces of equipment to the bag.
std::vector<ZQCMD_SC_USERBAG_SYNSC> bagMessages(int count)
{
    item::itemlist items;
    equip::equiplist equipment;
    ModelParseUtil::loadTable(items);
    ModelParseUtil::loadTable(equipment);
    std::minstd_rand random;
    auto anyOf = [&](auto& rows, int grid) {
        stContainerGridData entry;
        entry.gridid = uint16_t(grid);
        entry.changeflag = 1;
        entry.itemid = uint32_t(rows[int(random() % unsigned(rows.size()))].id());
        entry.overlap = 1;
        entry.equipsolidlevel = uint16_t(random() % 60);
        return entry;
    };
    constexpr int kInEach = 150;
    std::vector<ZQCMD_SC_USERBAG_SYNSC> messages(size_t(count / kInEach));
    for (int grid = 0; grid < count; ++grid) {
        auto& message = messages[size_t(grid / kInEach)];
        message.items.push_back(anyOf(items.items(), grid));
        message.equips.push_back(anyOf(equipment.equips(), grid));
    }
    return messages;
}

double takeAndSortBag(const std::vector<ZQCMD_SC_USERBAG_SYNSC>& messages)
{
    auto* bag = InventoryManager::Instance();
    bag->readLocalData();
    double time = cpuTimeOf([&] {
        for (auto& message : messages)
            bag->parseInventory(message);
        bag->sortItemBySortID();
        bag->sortEquip();
    });
    if (bag->getsortItemCount() != int(messages.size()) * messages[0].equips.size())
        throw std::runtime_error("The equipment is incomplete");
    return time;
}

}

// Measures how long the client takes to read and sort 9,000 generals, and compares that with the time for 900 generals.
// Then does the same with items and equipment. The goal is that ten times the data takes at most twelve times as long.
void addStateCases(Bench& bench)
{
    constexpr int kRuns = 41;
    bench.add("state.generals", [] {
        Device device;
        downloadGenerals(kMany);
        CardCollectManager::Instance()->readLocalData();
        auto many = generalList(kMany), few = generalList(kFew);
        return compareTimes([&] { return takeAndSortGenerals(many); }, [&] { return takeAndSortGenerals(few); }, kRuns);
    });
    bench.add("state.bag", [] {
        Device device;
        EquipManager::Instance()->readLocalData();
        ItemManager::Instance()->readLocalData();
        auto many = bagMessages(kMany), few = bagMessages(kFew);
        return compareTimes([&] { return takeAndSortBag(many); }, [&] { return takeAndSortBag(few); }, kRuns);
    });
}
