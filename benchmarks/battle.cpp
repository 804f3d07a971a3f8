#include "App/GameApplication.h"
#include "Battle/BattleMovie.h"
#include "benchmarks/bench.h"
#include "benchmarks/stage.h"
#include "engine/action/scheduler.h"
#include "engine/app/director.h"
#include "engine/file/files.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/campaign/ResultManager.h"
#include "standin/battles.h"
#include "standin/world.h"

#include <algorithm>
#include <filesystem>
#include <malloc.h>

namespace {

// A player at the home screen, to whom battles are sent.
struct Viewer {
    Viewer()
    {
        newStage();
        engine::Files::setWritablePath(std::filesystem::temp_directory_path() / "bench-data");
        CGame::Create();
        GameApplication::fitToDevice();
        CGame::Instance()->Init();
        CGame::Instance()->ChangeView(kBattleScene, kBareView); // from the title, which has released the data
        CGame::Instance()->InitData();
        goHome();
    }

    static void goHome()
    {
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kHomeView);
        drawFrame();
    }
    static double homeFrame()
    {
        goHome();
        return median(drawFrame, 61).ours;
    }
    void start(const standin::Battle& battle) const
    {
        movie->ParseBattleDataPacket(battle.record);
        ResultManager::Instance()->parseResultData(battle.result);
        engine::Scheduler::get().setTimeScale(3);
    }
    bool isWatching() const { return movie->getState() == BattleMovie::kPlaying; }
    standin::Battle battle(const std::string& name) { return standin::preparedBattle(world, name, 0); }

    standin::World world { BUNDLE };
    BattleMovie* movie = BattleMovie::Instance();
};

}

// The peer is a frame of the home screen, but for "battle.rounds": there it's a record of a tenth of the length.
void addBattleCases(Bench& bench)
{
    bench.add("battle.frame", [] { // what 99 in 100 frames stay below, at speed 3
        Viewer viewer;
        auto battle = viewer.battle("full");
        std::vector<double> frames;
        double home = viewer.homeFrame();
        viewer.start(battle);
        while (viewer.isWatching())
            frames.push_back(timeOf(drawFrame));
        std::ranges::sort(frames);
        return Measure { frames[frames.size() * 99 / 100], (home + viewer.homeFrame()) / 2 };
    });
    bench.add("battle.start", [] { // from the record to the first frame
        Viewer viewer;
        auto battle = viewer.battle("full");
        return compareTimes([&] { return timeOf([&] { viewer.start(battle), drawFrame(); }); }, viewer.homeFrame, 7);
    });
    bench.add("battle.rounds", [] {
        Viewer viewer;
        auto many = viewer.battle("turns 4000"), few = viewer.battle("turns 400");
        auto take = [&](auto& battle) {
            viewer.movie->reset(true);
            return cpuTimeOf([&] { viewer.start(battle); });
        };
        return compareTimes([&] { return take(many); }, [&] { return take(few); });
    });
    bench.add("battle.kept", [] { // by 200 of them, once the same 20 have been seen
        Viewer viewer;
        auto watch = [&](int battles) {
            engine::Director::get().setDrawing(false);
            for (int i = 0; i < battles; ++i) {
                for (viewer.start(viewer.battle(std::to_string(i % 20))); viewer.isWatching();)
                    engine::Director::get().step(0.1);
                viewer.goHome();
            }
            engine::Director::get().setDrawing(true);
            return double(mallinfo2().uordblks) / 1024;
        };
        double before = watch(40);
        return Measure { watch(200) - before, 0, "KB" };
    });
}
