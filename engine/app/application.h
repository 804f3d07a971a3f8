#pragma once

namespace engine {

// Base class of programs. A program creates one instance, and the host runs it.
class Application {
public:
    Application();
    virtual ~Application();
    static Application* get(); // null until the program has made one

    // Calls onLaunch. If that returns false, ends the program and also returns false.
    bool run();

    virtual bool onLaunch() = 0;
    virtual void onEnterBackground() = 0;
    virtual void onEnterForeground() = 0;
};

// Every program defines this function. It creates the program's application, which lives until the process ends.
Application* createApplication();

}
