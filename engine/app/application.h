#pragma once

namespace engine {

// The program derives from this and makes one. The host starts it.
class Application {
public:
    Application();
    virtual ~Application();
    static Application* get(); // null until the program has made one

    // Calls onLaunch; false ends the program.
    bool run();

    virtual bool onLaunch() = 0;
    virtual void onEnterBackground() = 0;
    virtual void onEnterForeground() = 0;
};

// Every program defines this: it makes the one application, which lives until the process ends.
Application* createApplication();

}
