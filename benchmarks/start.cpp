#include "benchmarks/bench.h"

#include <fcntl.h>
#include <filesystem>
#include <spawn.h>
#include <stdexcept>
#include <sys/resource.h>
#include <sys/wait.h>
#include <vector>

namespace {

// Runs a program until it ends. Returns its peak memory use in megabytes.
double run(std::vector<std::string> arguments)
{
    std::vector<char*> texts;
    for (auto& argument : arguments)
        texts.push_back(argument.data());
    texts.push_back(nullptr);
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addopen(&files, 2, "/dev/null", O_WRONLY, 0);
    pid_t child = 0;
    int status = posix_spawn(&child, texts[0], &files, nullptr, texts.data(), environ);
    posix_spawn_file_actions_destroy(&files);
    rusage used {};
    if (status != 0 || wait4(child, &status, 0, &used) != child || status != 0)
        throw std::runtime_error("Failed: " + arguments[0]);
    return double(used.ru_maxrss) / 1024;
}

double play(const char* steps, std::vector<std::string> program = { PLAY })
{
    auto data = std::filesystem::temp_directory_path() / "bench-data";
    program.insert(program.end(), { "--offscreen", "--data", data, "--do", steps });
    return run(program);
}

double playGallery()
{
    return play("until member btn_ok", { PLAY, "gallery" });
}

}

// Compares the game, and the gallery that shows its widgets, with a program that only starts the same host. Each
// program is measured from start to end. The gallery ends after it has drawn its first frame.
void addStartCases(Bench& bench)
{
    bench.add("engine.start", [] {
        return compare(
            playGallery, [] { run({ EMPTY_HOST }); }, 5);
    });
    bench.add("shell.start.frame", [] { // the time until the first frame is drawn
        return compare([] { play(""); }, [] { run({ EMPTY_HOST }); }, 5);
    });
    // The time until the title screen opens. The first run also installs an update, but that run isn't counted.
    bench.add("shell.start", [] {
        auto measure = compare([] { play("until view TitleScreen"); }, [] { run({ EMPTY_HOST }); }, 5);
        measure.ours += 500; // `play` skips the opening, which takes up to half a second
        return measure;
    });
    bench.add("engine.memory", [] { return Measure { playGallery(), run({ EMPTY_HOST }), "MB" }; });
}
