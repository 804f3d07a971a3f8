// The program that the library runs: here the game. The gallery has its own.

#include "App/GameApplication.h"

engine::Application* engine::createApplication()
{
    return new GameApplication;
}
