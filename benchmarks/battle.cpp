#include "Battle/BattleMovie.h"
#include "benchmarks/bench.h"
#include "benchmarks/stage.h"
#include "engine/action/scheduler.h"
#include "engine/app/director.h"
#include "engine/file/files.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/UserManager.h"
#include "standin/battles.h"
#include "standin/world.h"

#include <algorithm>
#include <malloc.h>
#include <stdexcept>

using namespace engine;

namespace {

using Record = CProto::ZQCMD_SC_BATTLESC;

Record recordOf(const std::string& name)
{
    static standin::World world(BUNDLE);
    return standin::preparedBattle(world, name, UserManager::Instance()->getGuid()).record;
}

// Goes to the home screen, and sets later battles to triple speed, the fastest that players can choose.
void goHome()
{
    launchOnStage();
    Settings::setFloat("PlaySpeed", 3);
    BattleMovie::Instance()->reset(true);
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kHomeView);
    Director::get().step(0);
}

double quantile(std::vector<double> values, double share)
{
    std::ranges::sort(values);
    return values[size_t(share * double(values.size() - 1))];
}

double homeFrame()
{
    goHome();
    std::vector<double> times(40);
    std::ranges::generate(times, [] { return cpuTimeOf(drawFrame); });
    return quantile(times, 0.5);
}

bool isPlaying()
{
    return BattleMovie::Instance()->getState() == BattleMovie::kPlaying;
}

double timeToFirstFrame(const Record& record)
{
    goHome();
    drawFrame();
    double time = cpuTimeOf([&] {
        BattleMovie::Instance()->ParseBattleDataPacket(record);
        drawFrame();
    });
    if (!isPlaying() || Scheduler::get().getTimeScale() != 3)
        throw std::runtime_error("The battle doesn't play at triple speed");
    return time;
}

double slowFrame(const Record& record) // returns the 99th percentile of the battle's frame times
{
    timeToFirstFrame(record);
    std::vector<double> times;
    while (isPlaying())
        times.push_back(cpuTimeOf(drawFrame));
    return quantile(times, 0.99);
}

// Measures how long the game takes to read a battle's record. The scene of the previous battle is used again, because
// building a new scene would take most of the time.
double timeToTake(const Record& record)
{
    goHome();
    BattleMovie::Instance()->ParseBattleDataPacket(recordOf("plain"));
    return cpuTimeOf([&] { BattleMovie::Instance()->ParseBattleDataPacket(record); });
}

// Plays `count` battles, and skips the rest of every third one. Returns how many kilobytes of memory are in use when
// the home screen is open again. The graphics driver's share varies, so this is the lowest value after the last few
// battles.
double heapAfterBattles(int count)
{
    auto names = standin::preparedBattleNames();
    std::vector<double> used;
    goHome();
    Director::get().setDrawing(false);
    for (int i = 0; i < count; ++i) {
        BattleMovie::Instance()->ParseBattleDataPacket(recordOf(names[size_t(i) % names.size()]));
        for (int frame = 0; isPlaying(); ++frame) {
            if (i % 3 == 0 && frame == i % 50)
                BattleMovie::Instance()->DoSkipBattle();
            Director::get().step(0.101);
        }
        goHome();
        auto heap = mallinfo2();
        used.push_back(double(heap.uordblks + heap.hblkhd) / 1024);
    }
    Director::get().setDrawing(true);
    return *std::min_element(used.end() - std::ssize(names), used.end());
}

}

// All times are processor time, which includes the drawing if there's no graphics card.
void addBattleCases(Bench& bench)
{
    bench.add("battle.frame", [] { // goal: at most 3.5 times as long as a frame of the home screen
        double home = homeFrame(), slow = slowFrame(recordOf("full"));
        return Measure { slow, (home + homeFrame()) / 2 };
    });
    bench.add("battle.start", [] { // goal: at most 25 times as long as a frame of the home screen
        return compareTimes([record = recordOf("full")] { return timeToFirstFrame(record); }, homeFrame, 7);
    });
    bench.add("battle.rounds", [] { // goal: 10 times as many turns take at most 12 times as long
        return compareTimes([record = recordOf("turns 5000")] { return timeToTake(record); },
            [record = recordOf("turns 500")] { return timeToTake(record); }, 7);
    });
    bench.add("battle.kept", [] { // how much more memory is in use after another 200 battles
        double before = heapAfterBattles(60);
        return Measure { heapAfterBattles(200) - before, 0, "KB" };
    });
}
