/*
 * Puts the process's single game back at a fresh title screen for each test, and drives it with
 * the steps of a walk. The constructor sets the clock, starts the game if necessary, clears what
 * earlier tests left and opens the login scene. Failures of the walk become assertion results that
 * also describe the stage. The destructor logs out and reloads data, since the game outlives the
 * test.
 */
#include "tests/support/play.h"

#include "App/GameApplication.h"
#include "App/HostEvents.h"
#include "App/Lists.h"
#include "Base/FileManager.h"
#include "engine/app/host.h"
#include "engine/app/main_queue.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "standin/servers.h"
#include "tests/paths.h"
#include "tests/support/test_folder.h"
#include "walk/fake_host.h"
#include "walk/guide_follower.h"
#include "walk/script.h"
#include "walk/visible_nodes.h"
#include "walk/walk.h"

#include <algorithm>
#include <cstdlib>

using namespace engine;

namespace {

// An empty text means success, which is how the walk's play() reports that no step failed.
testing::AssertionResult resultOf(const std::string& failure)
{
    return failure.empty() ? testing::AssertionSuccess()
                           : testing::AssertionFailure() << failure << '\n'
                                                         << walk::describeStage();
}

// Logs out, and closes everything that is open.
void leaveGame()
{
    auto* tips = ZQTipManager::Instance();
    tips->CloseDialog();
    tips->CloseCenterTip();
    handleHostCall("ZQSendNeedLogin", {});
    auto& director = Director::get();
    // Drawing is off while the game steps through 0.602 seconds and changes its view, and is
    // turned on again at the end.
    director.setDrawing(false);
    director.step(0.301);
    director.step(0.301);
    CGame::Instance()->ChangeView(kBattleScene, kLoginBackdropView); // gives the next test a new scene
    director.step(0);
    director.setDrawing(true);
}

}

void forgetPlayersFiles()
{
    // With the error code, a folder that can't be opened gives an empty loop instead of an
    // exception. Folders stay; only regular files are removed.
    std::error_code none;
    for (auto& entry : std::filesystem::recursive_directory_iterator(FileManager::Instance()->GetWriteablePath(), none))
        if (entry.is_regular_file())
            std::filesystem::remove(entry);
}

void launchGame()
{
    // Created at the first call and kept until the process ends, so later tests share the folder.
    // The path is set again each time, because another TestFolder may have changed it.
    static TestFolder device;
    Files::setWritablePath(device.path());
    if (!Application::get()) {
        new GameApplication; // exists until the process ends
        CGame::Create();
        CGame::Instance()->Init();
    }
    GameApplication::fitToDevice();
}

TitleTest::TitleTest(int frameWidth, int frameHeight)
    : StageTest(frameWidth, frameHeight)
    , m_servers(std::make_unique<standin::Servers>(bundlePath()))
{
    // The servers are created before the walk, which sends them its orders, and are destroyed
    // after it.
    auto* shots = std::getenv("SHOTS");
    m_walk = std::make_unique<walk::Walk>(walk::WalkEnvironment {
        .server = [this](auto& order) { return m_servers->order(order); },
        .takeFlaws = takeUnexpectedFlaws,
        .shots = shots ? shots : "",
    });
    // Steps by the difference, so that each test begins at the same time: if the clock reads 100
    // and the beginning is 250, it steps by 150. The servers are then told the same time.
    Clock::step(double(walk::beginning()) - Clock::seconds());
    m_servers->order(format("clock %d", walk::beginning()));
    launchGame();
    addFeatures(); // restores the real screens, which other tests have replaced
    game = CGame::Instance();

    forgetPlayersFiles();
    Files::setSearchPaths({ FileManager::Instance()->GetWriteablePath(), bundlePath() });
    useSettings(m_servers->settings());
    leaveGame();
    // Comes after leaveGame(), so that isLogged() doesn't find lines from the cleanup.
    clearRecentLog();
    hostService().setSubstitute(walk::answerAsHost);
    game->ChangeView(kLoginScene, kTitleScreenView);
    m_walk->frame();
}

TitleTest::~TitleTest()
{
    hostService().setSubstitute(nullptr);
    leaveGame();
    game->InitData(); // loads the data that the title screen has released
    Files::replace("settings.json", "");
}

void TitleTest::useSettings(const std::string& json)
{
    auto path = Files::getWritablePath() + "servers.json";
    Files::writeFile(path, json);
    Files::replace("settings.json", path);
}

testing::AssertionResult TitleTest::play(const std::string& steps)
{
    return resultOf(m_walk->play(steps));
}

testing::AssertionResult TitleTest::until(const std::function<bool()>& isSo)
{
    try {
        // The walk takes a text that says what is still missing, and an empty one ends the wait.
        // If it gives up, it throws, and the catch turns the message into a failed assertion.
        m_walk->until([&] { return isSo() ? "" : "it still isn't so"; });
        return testing::AssertionSuccess();
    } catch (const std::runtime_error& problem) {
        return resultOf(problem.what());
    }
}

testing::AssertionResult TitleTest::followGuide(const std::function<bool()>& hasArrived)
{
    try {
        walk::followGuide(*m_walk, hasArrived);
        return testing::AssertionSuccess();
    } catch (const std::runtime_error& problem) {
        return resultOf(problem.what());
    }
}

void TitleTest::shot(const std::string& name)
{
    m_walk->shot(name + ".png");
}

Node* TitleTest::shown(const std::string& thing)
{
    // Uses the parser of the walk's steps, so names mean the same here as in play(). If several
    // nodes match, the first is returned.
    auto found = walk::StepParser(thing).thing().find();
    return found.nodes.empty() ? nullptr : found.nodes.front();
}

bool TitleTest::isLogged(std::string_view part)
{
    return std::ranges::any_of(recentLog(), [&](auto& line) { return line.find(part) != line.npos; });
}

std::string TitleTest::textOf(const std::string& thing)
{
    auto* node = shown(thing);
    return node ? walk::readingOf(*node) : "(none)";
}
