// Creates the game for the engine. Another program, such as the widget gallery (tools/gallery), defines its own
// `createApplication`.

#include "App/GameApplication.h"

engine::Application* engine::createApplication()
{
    return new GameApplication;
}
