/*
 * Registers a case for each screen with a long list. A round gives the player many things, opens
 * the screen, and then does the same with few. Only the opening is timed. Filling the lists isn't,
 * and it throws if the game's count of entries is wrong, so a time can't come from an incomplete
 * list.
 */
#include "benchmarks/bench.h"
#include "benchmarks/generals.h"
#include "benchmarks/stage.h"
#include "engine/file/files.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/equip.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/protocol/BagMessages.h"

#include <filesystem>
#include <random>
#include <stdexcept>

namespace {

void ownEquipment(int count)
{
    const auto kinds = EquipManager::Instance()->getEquips();
    auto* bag = InventoryManager::Instance();
    auto sync = std::make_unique<CProto::ZQCMD_SC_USERBAG_SYNSC>();
    std::minstd_rand random;
    bag->readLocalData();
    for (int grid = 0; grid < count; ++grid) {
        sync->equips = { { .gridid = uint16_t(grid),
            .changeflag = 1,
            .itemid = kinds[random() % kinds.size()]->id(),
            .overlap = 1,
            .equipsolidlevel = uint16_t(1 + random() % 60) } };
        bag->parseInventory(*sync);
    }
    // Rounds alternate between 1,000 and 20 pieces, so this also fails if pieces from the round
    // before are left.
    if (bag->getEquipCount() != count)
        throw std::runtime_error("The equipment is incomplete");
}

void ownGenerals(int count)
{
    auto* generals = GeneralManager::Instance();
    const auto table = downloadGenerals(count);
    const auto paths = engine::Files::getSearchPaths();
    // Puts the folder of downloads before the bundle while the table is read. Afterwards the file
    // is removed and the old paths return, so that other cases get the game's own table.
    engine::Files::setSearchPaths({ engine::Files::getWritablePath() + "zqcard_oz", BUNDLE });
    generals->readLocalData();
    std::filesystem::remove(table);
    engine::Files::setSearchPaths(paths);
    generals->parseGeneralList(generalList(count));
    // The last id shows whether the enlarged table was read, and not only the message.
    if (generals->getGeneralCount() != count || !generals->getGeneralInfoByID(count - 1))
        throw std::runtime_error("The list of generals is incomplete");
}

constexpr struct {
    const char* name;
    unsigned view;
    void (*own)(int count);
    int many, few;
} kLongLists[] = {
    { "screens.bag", kBagView, ownEquipment, 1000, 20 },
    { "screens.generals", kGeneralsView, ownGenerals, 300, 10 },
};

// Measures how long it takes to switch from the home screen to another screen and to draw that screen's first frame.
double timeToOpen(unsigned view)
{
    auto* game = CGame::Instance();
    // Each round starts from the home screen, drawn before the clock starts, so that opening is a
    // real change of view.
    game->ClosePopupsAndChangeView(kGameScene, kHomeView);
    drawFrame();
    double time = cpuTimeOf([=] {
        game->ChangeView(kGameScene, view);
        drawFrame();
    });
    // Without this check, a refused change would count as a very fast one.
    if (game->CurViewID() != view)
        throw std::runtime_error("The screen didn't open");
    return time;
}

}

// The goal is that a screen with a long list takes at most twice as long to open as the same screen with a short list.
void addScreenCases(Bench& bench)
{
    for (auto& list : kLongLists)
        bench.add(list.name, [&list] {
            launchOnStage();
            auto openWith = [&](int count) {
                list.own(count);
                return timeToOpen(list.view);
            };
            return compareTimes([&] { return openWith(list.many); }, [&] { return openWith(list.few); });
        });
}
