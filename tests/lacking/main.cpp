// Plays the game with scene files that lack something, as a download may: each with each of its members missing, one at
// a time, on the screens to which the walks and the cases of lost answers lead. Only crashes, hangs and what the
// sanitizers report count.
//
//     ninja -C build/test lacking && build/test/tests/lacking PROCESSES [PART OF A WAY'S NAME]
//
// It prints what has killed the game, with the steps that led there, and at the end the files that nobody has read.

#include "engine/base/log.h"
#include "engine/file/files.h"
#include "tests/lacking/scene_file.h"
#include "tests/paths.h"
#include "tests/support/play.h"
#include "tests/support/test_folder.h"
#include "walk/script.h"

#include <algorithm>
#include <atomic>
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <iostream>
#include <map>
#include <sanitizer/common_interface_defs.h>
#include <set>
#include <sstream>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr unsigned kLongestWay = 600, kLongestTry = 120; // seconds until it counts as a hang
constexpr size_t kMostFiles = 1000, kMostRoutes = 1000, kMostProcesses = 64, kStepsAfter = 4;

// A way through the game, as a walk takes it.
struct Route {
    std::string name;
    std::vector<std::string> steps;
};

struct Attempt {
    std::string file, member;
    size_t steps = 0; // of the route, until the file has been read
};

// What the processes know of one another.
struct Common {
    std::atomic<size_t> nextRoute;
    std::atomic<bool> isScouting[kMostProcesses];
    std::atomic<bool> isTaken[kMostFiles]; // by the first route that reads the file
    struct {
        std::atomic<size_t> found, begun; // attempts
    } routes[kMostRoutes];
    char doing[kMostProcesses][500];
};

struct Play : TitleTest {
    Play()
        : TitleTest(64, 96)
    {
    }
    using TitleTest::play;
    void TestBody() override { }
};

std::string read(const fs::path& path)
{
    std::ifstream file(path, std::ios::binary);
    return { std::istreambuf_iterator(file), {} };
}

// Without what only looks.
std::vector<std::string> stepsOf(const std::string& script)
{
    std::vector<std::string> steps;
    for (auto& step : walk::splitSteps(script))
        if (!step.text.starts_with("shot ") && !step.text.starts_with("expect ") && !step.text.starts_with("not "))
            steps.push_back(step.text);
    return steps;
}

std::vector<Route> findRoutes(const std::string& part)
{
    std::vector<Route> routes;
    for (auto& entry : fs::directory_iterator(sourcePath("tests/reconnect")))
        if (entry.path().extension() == ".cases") {
            std::istringstream lines(read(entry.path()));
            for (std::string line; std::getline(lines, line);)
                if (auto colon = line.find(": "); line.find('|') != line.npos && isdigit(line[0])) {
                    std::ranges::replace(line, '|', ';');
                    routes.push_back({ entry.path().stem().string() + ' ' + line.substr(0, colon),
                        stepsOf("login; " + line.substr(colon + 2)) });
                }
        }
    for (auto& entry : fs::directory_iterator(sourcePath("tests/walks")))
        if (auto script = entry.is_regular_file() ? read(entry.path()) : "";
            !script.starts_with("#! gallery") && script.find("monkey ") == script.npos)
            routes.push_back({ entry.path().stem(), stepsOf(script) });
    std::erase_if(routes, [&](auto& route) { return route.name.find(part) == route.name.npos; });
    std::ranges::stable_sort(routes, {}, [](auto& route) { return route.steps.size(); });
    return routes;
}

class Trial {
public:
    Trial(int processes, const std::string& part)
        : m_routes(findRoutes(part))
        , m_common(
              *new (mmap(nullptr, sizeof(Common), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Common {})
        , m_workers(size_t(processes))
    {
        setenv("TMPDIR", m_folder.path().c_str(), 1); // what those who die leave behind goes with it
        const fs::path bundle = bundlePath();
        for (auto& entry : fs::recursive_directory_iterator(bundle))
            if (entry.path().extension() == ".ccbi")
                m_files.push_back(fs::relative(entry.path(), bundle));
        std::ranges::sort(m_files);
        for (auto& file : m_files)
            replace(file, "");
    }

    bool run()
    {
        for (size_t self = 0; self < m_workers.size(); ++self)
            start(self);
        size_t deaths = 0;
        for (size_t running = m_workers.size(); running > 0;) {
            int status = 0;
            const pid_t ended = wait(&status);
            const auto self = size_t(std::ranges::find(m_workers, ended) - m_workers.begin());
            if (status == 0) {
                --running;
                continue;
            }
            ++deaths;
            m_common.isScouting[self] = false;
            report(self);
            start(self);
        }
        size_t members = 0, unread = 0;
        for (size_t i = 0; i < m_files.size(); ++i)
            if (m_common.isTaken[i])
                members += membersOf(fs::path(bundlePath()) / m_files[i]).size();
            else
                std::cout << "never read: " << m_files[i] << (++unread ? "\n" : "");
        std::cout << m_files.size() - unread << " files with " << members << " members, " << deaths << " deaths"
                  << std::endl;
        return deaths == 0;
    }

private:
    void start(size_t self)
    {
        if ((m_workers[self] = fork()) == 0)
            work(self);
    }

    // What the process was doing, and where in our own code it died.
    void report(size_t self) const
    {
        constexpr int kMostLines = 14;
        const auto log = read(m_folder.path() / std::to_string(self));
        std::cout << "DIED: " << m_common.doing[self] << '\n';
        std::istringstream lines(log.substr(std::min(log.size(), log.find("ERROR"))));
        int shown = 0;
        for (std::string line; shown < kMostLines && std::getline(lines, line);)
            if (line.find("/usr/") == line.npos && line.find("libsanitizer") == line.npos && ++shown)
                std::cout << "    " << line << '\n';
        std::cout << std::endl;
    }

    // Each process has a game of its own. It does what another has found, or finds more.
    [[noreturn]] void work(size_t self)
    {
        std::signal(SIGALRM, [](int) {
            std::fputs("ERROR: it hangs\n", stderr);
            __sanitizer_print_stack_trace();
            _exit(1);
        });
        auto begin = [&](const std::string& what, unsigned patience) {
            std::strncpy(m_common.doing[self], what.c_str(), sizeof m_common.doing[self] - 1);
            int log = open((m_folder.path() / std::to_string(self)).c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
            dup2(log, STDOUT_FILENO);
            dup2(log, STDERR_FILENO);
            close(log);
            alarm(patience);
        };
        for (;;) {
            auto open = std::ranges::find_if(m_common.routes, [](auto& route) { return route.begun < route.found; });
            if (open != std::end(m_common.routes)) {
                const auto route = size_t(open - m_common.routes), next = open->begun++;
                if (const auto attempts = attemptsOf(route); next < attempts.size()) {
                    auto& it = attempts[next];
                    begin(it.file + " without " + it.member + ", " + m_routes[route].name, kLongestTry);
                    tryOut(m_routes[route], it);
                }
            } else if (const size_t route = m_common.nextRoute++; route < m_routes.size()) {
                begin(m_routes[route].name + " with all that there is", kLongestWay);
                m_common.isScouting[self] = true;
                scout(route);
                m_common.routes[route].found = attemptsOf(route).size();
                m_common.isScouting[self] = false;
            } else if (std::ranges::none_of(m_common.isScouting, [](auto& busy) { return busy.load(); })) {
                _exit(0);
            } else {
                usleep(100000);
            }
        }
    }

    // Finds the files that this route is the first to read, and the step at which it does.
    void scout(size_t route)
    {
        std::ofstream found(m_folder.path() / ("route" + std::to_string(route)));
        engine::clearRecentLog();
        Play game;
        for (size_t step = 0; step < m_routes[route].steps.size(); ++step) {
            (void)game.play("within 20 " + m_routes[route].steps[step]);
            for (auto& line : engine::recentLog())
                if (auto end = line.find(kMark); end != line.npos) {
                    auto file = std::ranges::lower_bound(m_files, line.substr(6, end - 6));
                    if (file != m_files.end() && *file == line.substr(6, end - 6)
                        && !m_common.isTaken[file - m_files.begin()].exchange(true))
                        found << *file << ' ' << step + 1 << std::endl;
                }
        }
    }

    std::vector<Attempt> attemptsOf(size_t route) const
    {
        std::vector<Attempt> attempts;
        std::istringstream found(read(m_folder.path() / ("route" + std::to_string(route))));
        std::string file;
        for (size_t steps; found >> file >> steps;)
            for (auto& member : membersOf(fs::path(bundlePath()) / file))
                attempts.push_back({ file, member, steps });
        return attempts;
    }

    // What can't be done any more is left out. Then the player goes home.
    void tryOut(const Route& route, const Attempt& attempt)
    {
        replace(attempt.file, attempt.member);
        {
            Play game;
            for (size_t step = 0; step < std::min(attempt.steps + kStepsAfter, route.steps.size()); ++step)
                (void)game.play(
                    (route.steps[step].starts_with("tap ") ? "within 2 " : "within 10 ") + route.steps[step]);
            (void)game.play("wait 0.5; back; wait 0.3; goto Home; wait 0.3");
        }
        replace(attempt.file, "");
    }

    void replace(const std::string& file, const std::string& missing)
    {
        const auto copy = m_folder.path() / "files" / (missing.empty() ? "" : std::to_string(getpid())) / file;
        fs::create_directories(copy.parent_path());
        if (!missing.empty() || !fs::exists(copy))
            writeMarked(fs::path(bundlePath()) / file, copy, missing);
        engine::Files::replace(file, copy);
    }

    TestFolder m_folder;
    std::vector<Route> m_routes;
    std::vector<std::string> m_files;
    Common& m_common;
    std::vector<pid_t> m_workers;
};

}

int main(int count, char** arguments)
{
    testing::InitGoogleTest(&count, arguments);
    engine::setLogQuiet(true);
    overlookFlaws();
    return Trial(count > 1 ? std::stoi(arguments[1]) : 1, count > 2 ? arguments[2] : "").run() ? 0 : 1;
}
