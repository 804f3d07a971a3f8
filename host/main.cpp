// The desktop's stand-in for the phone: a window or an offscreen surface, and a Java runtime that loads the game.

#include "host/java_runtime.h"
#include "host/options.h"
#include "walk/entry.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <dlfcn.h>
#include <filesystem>
#include <memory>
#include <SDL2/SDL.h>
#include <stdexcept>
#include <unistd.h>
#include <utility>

namespace fs = std::filesystem;

namespace {

// What `Renderer` takes as numbers.
enum Phase { kDown, kMove, kUp };
enum Key { kBack, kErase };

// The game hears of each pause and of its end once; a window is also "restored" when it stops filling the display.
void setAway(host::JavaRuntime& java, bool away)
{
    static bool isAway = false;
    if (std::exchange(isAway, away) != away)
        java.call("Renderer", away ? "pause" : "resume", "()V");
}

fs::path take(char* path)
{
    std::unique_ptr<char, decltype(&SDL_free)> text(path, SDL_free);
    return text ? text.get() : "";
}

// Mouse is finger, Escape is the back key, the keyboard types. False once the window is closed.
bool passOn(const SDL_Event& event, const host::Surface& surface, host::JavaRuntime& java)
{
    auto touch = [&](Phase phase, Uint32 id, int x, int y) {
        int width = surface.width(), height = surface.height(); // pixels; the mouse tells the window's own units
        if (auto* window = SDL_GetWindowFromID(id))
            SDL_GetWindowSize(window, &width, &height);
        float scale = float(surface.width()) / float(width);
        java.call("Renderer", "touch", "(IIFF)V", 0, int(phase), float(x) * scale, float(y) * scale);
    };
    switch (event.type) {
    case SDL_QUIT: return false;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            touch(event.button.state ? kDown : kUp, event.button.windowID, event.button.x, event.button.y);
        break;
    case SDL_MOUSEMOTION:
        if (event.motion.state & SDL_BUTTON_LMASK)
            touch(kMove, event.motion.windowID, event.motion.x, event.motion.y);
        break;
    case SDL_TEXTINPUT: java.call("Renderer", "text", "(Ljava/lang/String;)V", std::string(event.text.text)); break;
    case SDL_KEYDOWN:
        switch (event.key.keysym.sym) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            if (!event.key.repeat)
                java.call("Renderer", "key", "(I)V", int(kBack));
            break;
        case SDLK_BACKSPACE: java.call("Renderer", "key", "(I)V", int(kErase)); break;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: java.call("Renderer", "text", "(Ljava/lang/String;)V", std::string("\n")); break;
        case SDLK_v:
            if (event.key.keysym.mod & KMOD_CTRL)
                java.call("Renderer", "text", "(Ljava/lang/String;)V", take(SDL_GetClipboardText()).string());
            break;
        }
        break;
    case SDL_WINDOWEVENT:
        switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            java.call("Renderer", "resize", "(II)V", surface.width(), surface.height());
            break;
        case SDL_WINDOWEVENT_MINIMIZED: setAway(java, true); break;
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_RESTORED: setAway(java, false); break;
        }
        break;
    }
    return true;
}

// Where the game keeps its files. A walk begins on an empty device, unless it's given one.
class Device {
public:
    explicit Device(const host::Options& options)
        : m_passing(options.walks && options.data.empty())
    {
        std::string name = fs::temp_directory_path() / "walk-XXXXXX";
        if (m_passing && !mkdtemp(name.data()))
            throw std::runtime_error("Can't make " + name);
        path = m_passing           ? fs::path(name)
            : options.data.empty() ? take(SDL_GetPrefPath("", "zqcard"))
                                   : fs::absolute(options.data);
        if (path.empty())
            throw std::runtime_error(
                std::string("No folder for the game's files, which --data can name: ") + SDL_GetError());
        fs::create_directories(path);
        servers = fs::temp_directory_path() / ("servers-" + std::to_string(getpid()) + ".json");
    }
    ~Device()
    {
        std::error_code ignored;
        fs::remove(servers, ignored);
        if (m_passing)
            fs::remove_all(path, ignored);
    }

    fs::path path;
    fs::path servers; // leads to this game's own, also while another one is open

private:
    bool m_passing;
};

// Shows the frame, and passes on what has happened since the last one. False once the window is closed.
bool show(host::Surface& surface, host::JavaRuntime& java)
{
    surface.present();
    for (SDL_Event event; surface.poll(event);)
        if (!passOn(event, surface, java))
            return false;
    return true;
}

bool walkIn(const fs::path& library, const walk::Request& request)
{
    auto* loaded = dlopen(library.c_str(), RTLD_NOW | RTLD_NOLOAD); // by the Java runtime
    auto* door = loaded ? dlsym(loaded, "playWalk") : nullptr;
    if (!door)
        throw std::runtime_error(library.string() + " plays no walks");
    return reinterpret_cast<decltype(&playWalk)>(door)(request);
}

int play(const host::Options& options)
{
    // Everything that the build made for us lies around this program.
    auto here = take(SDL_GetBasePath());
    auto library = here / (options.gallery ? "libgallery.so" : options.walks ? "libzqcard_walking.so" : "libzqcard.so");
    Device device(options);

    int width = options.surface.width, height = options.surface.height;
    host::JavaRuntime java({ { "java.class.path", here / "host.jar" }, { "game.library", library },
        { "game.data", device.path }, { "game.frame", std::to_string(width) + "x" + std::to_string(height) } });
    // The servers start while the surface opens.
    auto build = here.parent_path().parent_path();
    auto bundle = (build / "bundle").string(), settings = options.settings;
    bool standsIn = settings.empty() && !options.gallery;
    if (standsIn) {
        settings = device.servers;
        java.call("StandIn", "start", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V",
            (build / "standin" / "standin_servers").string(), bundle, settings);
    }

    if (options.surface.offscreen)
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy"); // nobody listens either
    std::string error;
    auto surface = host::Surface::open(options.surface, &error);
    if (!surface)
        throw std::runtime_error("No surface: " + error);

    auto request = options.walk;
    if (standsIn) {
        java.call("StandIn", "waitUntilReady", "()V");
        request.askServers = [&](auto& line) {
            return java.call<std::string>("StandIn", "ask", "(Ljava/lang/String;)Ljava/lang/String;", line);
        };
        if (!options.walks) // real time has no place in stepped time
            java.call("StandIn", "comeAlive", "()V");
    }
    java.call("Renderer", "setFolders", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V",
        device.path.string(), bundle, settings);
    // The game chooses its layout by the frame that was asked for, also when the display shows it smaller.
    if (!java.call<bool>("Renderer", "start", "(IIZ)Z", width, height, false))
        return 1;
    java.call("Renderer", "resize", "(II)V", surface->width(), surface->height());

    int exitCode = -1;
    if (options.walks) {
        request.loseContext = [&] {
            surface->loseContext();
            java.call<bool>("Renderer", "start", "(IIZ)Z", surface->width(), surface->height(), false);
        };
        if (!options.surface.offscreen)
            request.show = [&] { return show(*surface, java); };
        exitCode = walkIn(library, request) ? 0 : 1;
    }
    while (exitCode < 0) {
        exitCode = java.call<int>("Renderer", "frame", "()I");
        if (!show(*surface, java) || options.surface.offscreen)
            exitCode = std::max(exitCode, 0);
    }
    setAway(java, true); // the game keeps what it must
    return exitCode;
}

}

int main(int count, char** arguments)
{
    try {
        return play(host::readOptions({ arguments + 1, arguments + count }));
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        return 1;
    }
}
