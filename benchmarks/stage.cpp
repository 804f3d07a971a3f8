#include "benchmarks/stage.h"

#include "App/GameApplication.h"
#include "engine/app/director.h"
#include "engine/app/host.h"
#include "engine/file/files.h"
#include "engine/node/layer.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "host/surface/surface.h"
#include "ModelManager/Character.h"
#include "standin/servers.h"
#include "walk/fake_host.h"
#include "walk/walk.h"

#include <filesystem>
#include <stdexcept>

using namespace engine;

namespace {
host::Surface& surface()
{
    // If opening fails, the exception leaves `only` unset, and the next call tries again.
    static auto* only = [] {
        std::string error;
        auto opened = host::Surface::open({ .offscreen = true }, &error);
        if (!opened)
            throw std::runtime_error("No offscreen surface: " + error);
        Files::setSearchPaths({ BUNDLE });
        Director::get().setFrameSize(opened->width(), opened->height());
        return opened.release();
    }();
    return *only;
}
}

Scene* newStage()
{
    surface();
    auto& director = Director::get();
    auto* scene = Scene::create();
    // The first scene is run, and later ones replace it. The frame drawn next keeps this switch
    // out of the time that a case measures afterwards.
    director.getRunningScene() ? director.replaceScene(scene) : director.runScene(scene);
    drawFrame();
    return scene;
}

void drawFrame()
{
    // The step is fixed, so the game advances equally however long a frame really takes.
    Director::get().step(1 / 30.0);
    surface().present();
}

void launchOnStage()
{
    if (Application::get())
        return;
    newStage();
    auto data = std::filesystem::temp_directory_path() / "bench-data";
    std::filesystem::create_directories(data);
    Files::setWritablePath(data);
    new GameApplication; // lives as long as the process
    CGame::Create();
    CGame::Instance()->Init();
    GameApplication::fitToDevice();
    Character::Instance()->setLevel(40);
}

namespace {
struct Game {
    Game()
    {
        launchOnStage();
        auto settings = Files::getWritablePath() + "servers.json";
        Files::writeFile(settings, servers.settings());
        Files::replace("settings.json", settings);
        hostService().setSubstitute(walk::answerAsHost);
        CGame::Instance()->ChangeView(kLoginScene, kTitleScreenView);
    }

    standin::Servers servers { BUNDLE };
    walk::Walk walk { { .server = [this](auto& order) { return servers.order(order); } } };
};
Game& game()
{
    static auto* only = new Game;
    return *only;
}
}

void logInOnStage()
{
    // Before the first launch there may be no game at all; `play` then starts it.
    if (!CGame::Instance() || !CGame::Instance()->isInGame())
        play("login");
}

void play(const char* steps)
{
    if (auto problem = game().walk.play(steps); !problem.empty())
        throw std::runtime_error(problem);
}
