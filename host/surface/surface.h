#pragma once

#include <memory>
#include <string>

struct SDL_Window;
union SDL_Event;

namespace host {

// A window, or a surface without a display. Its OpenGL ES 2 context is current as long as the surface exists. A process
// can have only one surface.
class Surface {
public:
    struct Options {
        int width = 640, height = 960; // pixels; a window larger than the display is shown smaller
        bool offscreen = false;
        std::string title;
    };

    static std::unique_ptr<Surface> open(const Options& options, std::string* error = nullptr); // null on failure
    ~Surface();
    Surface(const Surface&) = delete;
    Surface& operator=(const Surface&) = delete;

    int width() const { return m_width; } // size of the drawing in pixels
    int height() const { return m_height; }
    void resize(int width, int height); // keeps the context and all that is in it

    bool poll(SDL_Event& event); // the next event as SDL reports it; false when there is none
    void present();

    // For tests: destroys the GL context with everything in it, as a phone may do.
    void loseContext();

private:
    explicit Surface(const Options& options);
    void fitToDisplay(int& width, int& height) const;
    void leaveRoomForTitle();
    bool makeWindow();
    bool makeContext();
    void measure();

    Options m_options;
    SDL_Window* m_window = nullptr;
    void* m_context = nullptr;
    int m_width = 0, m_height = 0;
    bool m_hasTitle = false;
};

}
