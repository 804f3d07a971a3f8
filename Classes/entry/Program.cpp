// The game as a program of its own.

#include "App/GameApplication.h"

engine::Application* engine::createApplication()
{
    return new GameApplication;
}
