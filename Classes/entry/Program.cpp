// What the library runs: here the game. The gallery brings its own.

#include "App/GameApplication.h"

engine::Application* engine::createApplication()
{
    return new GameApplication;
}
