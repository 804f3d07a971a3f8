/*
 * Keeps a pointer to the application made last, clears it when that one is destroyed, and ends the
 * director if launching fails.
 */
#include "engine/app/application.h"

#include "engine/app/director.h"

namespace engine {

namespace {
Application* theApplication = nullptr;
}

Application::Application()
{
    theApplication = this;
}

Application::~Application()
{
    if (theApplication == this)
        theApplication = nullptr;
}

Application* Application::get()
{
    return theApplication;
}

bool Application::run()
{
    if (onLaunch())
        return true;
    Director::get().end();
    return false;
}

}
