#include "host/surface/surface.h"

#include <algorithm>
#include <GLES2/gl2.h>
#include <malloc.h>
#include <SDL2/SDL.h>
#include <string_view>

namespace host {

namespace {
// The software rasteriser allocates and frees megabytes in every frame. Returning them to the system each time would
// cost more than drawing 10,000 sprites.
void keepFreedMemory()
{
    mallopt(M_MMAP_THRESHOLD, 4 << 20);
    mallopt(M_TRIM_THRESHOLD, 8 << 20);
}

// Returns false if there's no display for a window. SDL would then use its offscreen driver, and the game would run
// unseen forever.
bool startVideo(bool offscreen)
{
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return false;
    if (offscreen || std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen")
        return true;
    SDL_SetError("there is no display; --offscreen needs none");
    return false;
}
}

Surface::Surface(const Options& options)
    : m_options(options)
{
}

std::unique_ptr<Surface> Surface::open(const Options& options, std::string* error)
{
    keepFreedMemory();
    std::unique_ptr<Surface> surface(new Surface(options));
    if (options.offscreen)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // The host program handles Ctrl+C itself.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    // Lets the desktop keep its screen lock and its compositor while the game runs.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    if (startVideo(options.offscreen) && surface->makeWindow() && surface->makeContext())
        return surface;
    if (error)
        *error = SDL_GetError();
    return nullptr;
}

Surface::~Surface()
{
    if (m_context)
        SDL_GL_DeleteContext(m_context);
    if (m_window)
        SDL_DestroyWindow(m_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// Calculates the window's size: the requested one, or a smaller one if the display has no room for it.
void Surface::fitToDisplay(int& width, int& height) const
{
    width = m_options.width;
    height = m_options.height;
    SDL_Rect desk;
    if (m_options.offscreen || SDL_GetDisplayUsableBounds(0, &desk) != 0)
        return;
    int top = 0, left = 0, bottom = 0, right = 0;
    if (m_window)
        SDL_GetWindowBordersSize(m_window, &top, &left, &bottom, &right);
    const float scale = std::min({ 1.0f, float(desk.w - left - right) / width, float(desk.h - top - bottom) / height });
    width = int(width * scale);
    height = int(height * scale);
}

// Makes room for the window's title bar, whose height is unknown before the window is open.
void Surface::leaveRoomForTitle()
{
    int top = 0, width, height, before;
    if (m_hasTitle || SDL_GetWindowBordersSize(m_window, &top, nullptr, nullptr, nullptr) != 0 || top == 0)
        return;
    m_hasTitle = true;
    fitToDisplay(width, height);
    SDL_GetWindowSize(m_window, nullptr, &before);
    if (height >= before)
        return;
    SDL_Rect desk {};
    SDL_GetDisplayUsableBounds(0, &desk);
    SDL_SetWindowSize(m_window, width, height);
    SDL_SetWindowPosition(m_window, SDL_WINDOWPOS_CENTERED, desk.y + top);
}

bool Surface::makeWindow()
{
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);

    int width, height;
    fitToDisplay(width, height);
    Uint32 flags = SDL_WINDOW_OPENGL;
    if (!m_options.offscreen)
        flags |= SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    m_window =
        SDL_CreateWindow(m_options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    return m_window;
}

bool Surface::makeContext()
{
    m_context = SDL_GL_CreateContext(m_window);
    measure();
    return m_context;
}

void Surface::measure()
{
    SDL_GL_GetDrawableSize(m_window, &m_width, &m_height);
}

void Surface::resize(int width, int height)
{
    if (width == m_width && height == m_height)
        return;
    m_options.width = width;
    m_options.height = height;
    if (!m_options.offscreen)
        SDL_SetWindowSize(m_window, width, height);
    else {
        // An offscreen surface can't change its size, so the context moves to a new surface.
        auto* old = m_window;
        if (!makeWindow()) {
            m_window = old;
            return;
        }
        SDL_GL_MakeCurrent(m_window, m_context);
        SDL_DestroyWindow(old);
    }
    measure();
}

bool Surface::poll(SDL_Event& event)
{
    if (!SDL_PollEvent(&event))
        return false;
    if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
        measure();
    else if (event.type == SDL_WINDOWEVENT && !m_options.offscreen)
        leaveRoomForTitle();
    return true;
}

void Surface::present()
{
    // Waits until the frame is drawn. An offscreen surface has no display to limit its frame rate, so frames that wait
    // for the rasteriser would pile up, and each holds megabytes.
    if (m_options.offscreen)
        glFinish();
    SDL_GL_SwapWindow(m_window);
}

void Surface::loseContext()
{
    SDL_GL_DeleteContext(m_context);
    makeContext();
}

}
