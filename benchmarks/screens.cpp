#include "benchmarks/bench.h"
#include "benchmarks/stage.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/equip.pb.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/protocol/BagMessages.h"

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
    if (bag->getEquipCount() != count)
        throw std::runtime_error("Equipment got lost");
}

constexpr struct {
    const char* name;
    unsigned view;
    void (*own)(int count);
    int many, few;
} kLongLists[] = {
    { "screens.bag", kBagView, ownEquipment, 1000, 20 },
};

// From the home screen to the end of the screen's first frame.
double timeToOpen(unsigned view)
{
    auto* game = CGame::Instance();
    game->ClosePopupsAndChangeView(kGameScene, kHomeView);
    drawFrame();
    double time = cpuTimeOf([=] {
        game->ChangeView(kGameScene, view);
        drawFrame();
    });
    if (game->CurViewID() != view)
        throw std::runtime_error("The screen didn't open");
    return time;
}

}

// A screen with a long list may take twice as long to open as the same with a short one.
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
