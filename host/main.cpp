// The desktop's stand-in for the phone: a window or an offscreen surface, and a Java runtime that loads the game.

#include "host/java_runtime.h"
#include "host/surface/surface.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <SDL2/SDL.h>
#include <stdexcept>
#include <utility>

namespace fs = std::filesystem;

namespace {

const char* const kUsage = R"(play [gallery] [options]
  --frame WIDTHxHEIGHT   size of the surface in pixels (640x960)
  --offscreen            needs no display; ends after the last step
  --do "STEP; STEP; ..."  plays by itself, in stepped time:
      tap NAME | tap X,Y   type TEXT   back   wait SECONDS   shot FILE.png   quit
      until member NAME    until view NUMBER         server ORDER
  --data FOLDER          where the game keeps its files
  --settings FILE        names the servers; without it the game gets servers of its own
)";

struct Options {
    host::Surface::Options surface;
    std::string program = "zqcard";
    std::string steps, data, settings;
};

[[noreturn]] void refuse(const std::string& argument)
{
    std::fprintf(stderr, "Can't use \"%s\".\n%s", argument.c_str(), kUsage);
    std::exit(2);
}

Options read(int count, char** arguments)
{
    Options options;
    options.surface.title = "ZQ Card";
    for (int i = 1; i < count; ++i) {
        std::string argument = arguments[i];
        auto value = [&]() -> std::string {
            if (++i == count)
                refuse(argument);
            return arguments[i];
        };
        if (argument == "gallery")
            options.program = argument;
        else if (argument == "--offscreen")
            options.surface.offscreen = true;
        else if (argument == "--do")
            options.steps = value();
        else if (argument == "--data")
            options.data = value();
        else if (argument == "--settings")
            options.settings = fs::canonical(value()); // throws when it's missing
        else if (argument == "--frame") {
            auto size = value();
            int& width = options.surface.width;
            int& height = options.surface.height;
            if (std::sscanf(size.c_str(), "%dx%d", &width, &height) != 2 || width < 1 || height < 1)
                refuse(size);
        } else if (argument == "--help") {
            std::printf("%s", kUsage);
            std::exit(0);
        } else
            refuse(argument);
    }
    return options;
}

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

fs::path take(char* path)
{
    std::unique_ptr<char, decltype(&SDL_free)> text(path, SDL_free);
    return text ? text.get() : "";
}

int play(const Options& options)
{
    // Everything that the build made for us lies around this program.
    auto here = take(SDL_GetBasePath());
    auto data = options.data.empty() ? take(SDL_GetPrefPath("", "zqcard")) : fs::absolute(options.data);
    fs::create_directories(data);

    int width = options.surface.width, height = options.surface.height;
    host::JavaRuntime java(
        { { "java.class.path", here / "host.jar" }, { "game.library", here / ("lib" + options.program + ".so") },
            { "game.data", data }, { "game.frame", std::to_string(width) + "x" + std::to_string(height) } });
    if (options.surface.offscreen)
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy"); // nobody listens either
    std::string error;
    auto surface = host::Surface::open(options.surface, &error);
    if (!surface)
        throw std::runtime_error("No surface: " + error);

    auto build = here.parent_path().parent_path();
    auto bundle = (build / "bundle").string(), settings = options.settings;
    if (settings.empty() && options.program == "zqcard") {
        settings = data / "servers.json";
        java.call("StandIn", "start", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V",
            (build / "standin" / "standin_servers").string(), bundle, settings);
        if (options.steps.empty()) // real time has no place in stepped time
            java.call("StandIn", "comeAlive", "()V");
    }
    java.call("Renderer", "setFolders", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V", data.string(),
        bundle, settings);
    // The game chooses its layout by the frame that was asked for, also when the display shows it smaller.
    if (!java.call<bool>("Renderer", "start", "(IIZ)Z", width, height, false))
        return 1;
    java.call("Renderer", "resize", "(II)V", surface->width(), surface->height());
    if (!options.steps.empty() || options.surface.offscreen)
        java.call(
            "Renderer", "play", "(Ljava/lang/String;)V", options.steps + (options.surface.offscreen ? ";quit" : ""));

    int exitCode = -1;
    while (exitCode < 0) {
        SDL_Event event;
        while (exitCode < 0 && surface->poll(event))
            if (!passOn(event, *surface, java))
                exitCode = 0;
        if (exitCode < 0)
            exitCode = java.call<int>("Renderer", "frame", "()I");
        surface->present();
    }
    setAway(java, true); // the game keeps what it must
    return exitCode;
}

}

int main(int count, char** arguments)
{
    try {
        return play(read(count, arguments));
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        return 1;
    }
}
