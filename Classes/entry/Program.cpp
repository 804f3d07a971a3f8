// The game as a program of its own, with the steps that only it knows.

#include "App/GameApplication.h"
#include "engine/app/steps.h"
#include "Framework/CGame.h"

#include <cstdlib>

using engine::Steps;

engine::Application* engine::createApplication()
{
    Steps::define("until view", [](const std::string& number) {
        auto* game = CGame::Instance();
        return game && game->CurViewID() == unsigned(std::atoi(number.c_str())) ? Steps::State::Done
                                                                                : Steps::State::Playing;
    });
    return new GameApplication;
}
