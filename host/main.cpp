// The desktop's stand-in for the phone: a window or an offscreen surface, and a Java runtime that loads the game.

#include "host/java_runtime.h"
#include "host/options.h"
#include "walk/entry.h"

#include <algorithm>
#include <cctype>
#include <cerrno>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <dlfcn.h>
#include <fcntl.h>
#include <filesystem>
#include <memory>
#include <SDL2/SDL.h>
#include <stdexcept>
#include <sys/file.h>
#include <unistd.h>
#include <utility>

namespace fs = std::filesystem;

namespace {

// The numbers that `Renderer` expects.
enum Phase { kDown, kMove, kUp };
enum Key { kBack, kErase };

// Notifies the game only of real changes. SDL also calls a window "restored" when it merely stops filling the display.
void setAway(host::JavaRuntime& java, bool away)
{
    static bool isAway = false;
    if (std::exchange(isAway, away) != away)
        java.call("Renderer", away ? "pause" : "resume", "()V");
}

std::string take(char* text)
{
    std::unique_ptr<char, decltype(&SDL_free)> owned(text, SDL_free);
    return owned ? owned.get() : "";
}

void type(host::JavaRuntime& java, const std::string& text)
{
    java.call("Renderer", "text", "(Ljava/lang/String;)V", text);
}

// Pastes letter by letter, so that a field takes as many as fit. Line breaks become spaces, because they would end the
// typing.
void paste(host::JavaRuntime& java)
{
    constexpr size_t kMost = 1000; // bytes; no field holds more
    auto text = take(SDL_GetClipboardText());
    text.erase(text.find_last_not_of(" \t\r\n") + 1);
    auto isWithin = [&](size_t at) { return at < text.size() && (text[at] & 0xC0) == 0x80; };
    for (size_t at = 0, next; at < std::min(text.size(), kMost); at = next) {
        for (next = at + 1; isWithin(next); ++next) { }
        auto letter = text.substr(at, next - at);
        type(java, std::iscntrl(static_cast<unsigned char>(letter[0])) ? " " : letter);
    }
}

// Passes input on to the game. The mouse acts as the finger, and Escape as the back key. Returns false when the window
// is closed.
bool passOn(const SDL_Event& event, const host::Surface& surface, host::JavaRuntime& java)
{
    auto touch = [&](Phase phase, Uint32 id, int x, int y) {
        // The game expects pixels. Mouse events are in the window's own units, which can be larger.
        int width = surface.width(), height = surface.height();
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
    case SDL_TEXTINPUT: type(java, event.text.text); break;
    case SDL_KEYDOWN:
        switch (event.key.keysym.sym) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            if (event.key.repeat)
                break;
            if (java.call<bool>("zqcard", "isTyping", "()Z"))
                type(java, "\n"); // on a phone, the first "back" only closes the keyboard
            else
                java.call("Renderer", "key", "(I)V", int(kBack));
            break;
        case SDLK_BACKSPACE: java.call("Renderer", "key", "(I)V", int(kErase)); break;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: type(java, "\n"); break;
        case SDLK_v:
            if (event.key.keysym.mod & KMOD_CTRL)
                paste(java);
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

// The folder where the game keeps its files, as on a phone's storage. A scripted play-through starts with an empty
// folder, unless --data names a folder. If a second game runs at the same time, it gets a folder of its own inside the
// first game's folder.
class Device {
public:
    explicit Device(const host::Options& options)
        : m_passing(options.walks && options.data.empty())
    {
        std::string name = fs::temp_directory_path() / "walk-XXXXXX";
        if (m_passing && !mkdtemp(name.data()))
            throw std::runtime_error("Can't create the folder " + name);
        const fs::path folder = m_passing ? name
            : options.data.empty()        ? take(SDL_GetPrefPath("", "zqcard"))
                                          : fs::absolute(options.data).string();
        if (folder.empty())
            throw std::runtime_error(
                std::string("Can't find a folder for the game's files (--data can name one): ") + SDL_GetError());
        path = folder;
        for (int next = 2; !hold(); ++next)
            path = folder / std::to_string(next);
    }
    ~Device()
    {
        std::error_code ignored;
        if (m_passing)
            fs::remove_all(path, ignored);
        close(m_held);
    }

    fs::path path;

private:
    // Locks the folder, since only one game at a time can use it. The system releases the lock, however the game ends.
    bool hold()
    {
        fs::create_directories(path);
        m_held = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        // Any error other than EWOULDBLOCK means that the file system has no locks. The game then starts without a
        // lock.
        if (flock(m_held, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
            return true;
        close(m_held);
        return false;
    }

    const bool m_passing;
    int m_held = -1;
};

// Shows the frame, and passes on the input since the last one. Returns false when the window is closed.
bool show(host::Surface& surface, host::JavaRuntime& java)
{
    surface.present();
    for (SDL_Event event; surface.poll(event);)
        if (!passOn(event, surface, java))
            return false;
    return true;
}

volatile std::sig_atomic_t isInterrupted = false;

// Ctrl+C has the same effect as closing the window, so the game can save its data. A second Ctrl+C kills the game.
void closeOnInterrupt()
{
    struct sigaction action { };
    action.sa_handler = [](int) { isInterrupted = true; };
    action.sa_flags = int(SA_RESETHAND | SA_RESTART);
    sigaction(SIGINT, &action, nullptr);
}

bool walkIn(const fs::path& library, const walk::Request& request)
{
    auto* loaded = dlopen(library.c_str(), RTLD_NOW | RTLD_NOLOAD); // the Java runtime has loaded it
    auto* door = loaded ? dlsym(loaded, "playWalk") : nullptr;
    if (!door)
        throw std::runtime_error(library.string() + " can't play walks: it doesn't export playWalk");
    return reinterpret_cast<decltype(&playWalk)>(door)(request);
}

int play(const host::Options& options)
{
    // The game's library and its other files are found by their place relative to this program.
    const fs::path here = take(SDL_GetBasePath());
    const std::string program = options.gallery ? "gallery" : options.walks ? "zqcard_walking" : "zqcard";
    const auto library = here / ("lib" + program + ".so");
    Device device(options);

    int width = options.surface.width, height = options.surface.height;
    host::JavaRuntime java(
        { { "java.class.path", here / "host.jar" }, { "java.library.path", here }, { "game.library", program },
            { "game.data", device.path }, { "game.frame", std::to_string(width) + "x" + std::to_string(height) } });
    // The servers start while the surface opens.
    auto build = here.parent_path().parent_path();
    auto bundle = (build / "bundle").string(), settings = options.settings;
    bool standsIn = settings.empty() && !options.gallery;
    if (standsIn) {
        settings = device.path / "servers.json";
        java.call("StandIn", "start", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V",
            (build / "standin" / "standin_servers").string(), bundle, settings);
    }

    if (options.surface.offscreen)
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy"); // a game that nobody sees needs no sound either
    std::string error;
    auto surface = host::Surface::open(options.surface, &error);
    if (!surface)
        throw std::runtime_error("Can't open a surface: " + error);

    auto request = options.walk;
    if (standsIn) {
        java.call("StandIn", "waitUntilReady", "()V");
        request.askServers = [&](auto& line) {
            return java.call<std::string>("StandIn", "ask", "(Ljava/lang/String;)Ljava/lang/String;", line);
        };
        if (!options.walks) // prepares the servers for a person who plays, not for a script
            java.call("StandIn", "comeAlive", "()V");
    }
    java.call("Renderer", "setFolders", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V",
        device.path.string(), bundle, settings);
    if (!options.walks)
        closeOnInterrupt();
    // The game chooses its layout by the requested size, even if the display shows it smaller.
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
        if (!show(*surface, java) || options.surface.offscreen || isInterrupted)
            exitCode = std::max(exitCode, 0);
    }
    setAway(java, true); // makes the game save its data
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
