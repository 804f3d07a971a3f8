// Makes the library run the game. The gallery's library has its own version of `createApplication`.

#include "App/GameApplication.h"

engine::Application* engine::createApplication()
{
    return new GameApplication;
}
