// Plays the game with scene files that lack members (named nodes), because downloaded files may be incomplete. Removes
// each member of each file once, and plays a walk or a test of lost replies that uses the file. Only crashes, hangs and
// sanitizer reports count as failures.
//
// To save time, members are removed from several files at once. If the game then crashes, these files are tried again
// one by one. The same happens to files that the game no longer reaches because a member of another file is missing.
//
//     ninja -C build/test missing_members && build/test/tests/missing_members PROCESSES NOTES
//
// Prints the steps that have killed the game, and at the end the files that were never read. A full run takes hours of
// processor time. The progress is saved in the file NOTES. To continue a run, start the program with the same file
// again.

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/file/files.h"
#include "tests/missing_members/scene_file.h"
#include "tests/paths.h"
#include "tests/support/play.h"
#include "tests/support/test_folder.h"
#include "walk/script.h"

#include <algorithm>
#include <atomic>
#include <csignal>
#include <cstring>
#include <ctime>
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

constexpr unsigned kLongestWay = 600, kLongestTry = 200; // in seconds; a route or an attempt that takes longer has hung
constexpr size_t kMostFiles = 1000, kMostRoutes = 1000, kMostMembers = 20000, kMostProcesses = 64, kStepsAfter = 4;

// Steps that lead through the game, from a walk or from a test of lost replies.
struct Route {
    std::string name;
    std::vector<std::string> steps;
};

// A route on which the game reads a certain file, and the time until then.
struct Way {
    unsigned milliseconds = ~0u, route = 0;
};

// An attempt to play the game while this file lacks this member.
struct Attempt {
    size_t file;
    std::string member;
};

enum State { kOpen, kDone, kTaken }; // kTaken + n: process n has taken the attempt

// The memory that all processes share.
struct Common {
    std::atomic<size_t> nextRoute;
    bool isScouted[kMostRoutes]; // whether an earlier run has explored the route
    std::atomic<bool> isScouting[kMostProcesses];
    std::atomic<Way> ways[kMostFiles]; // the fastest known route to each file
    std::atomic<size_t> attempts[kMostMembers]; // the state of each attempt
    std::atomic<bool> isAlone[kMostMembers]; // whether the attempt must be tried alone
    char doing[kMostProcesses][4000];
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

// Returns a script's steps, except those that only check something.
std::vector<std::string> stepsOf(const std::string& script)
{
    std::vector<std::string> steps;
    for (auto& step : walk::splitSteps(script))
        if (!step.text.starts_with("shot ") && !step.text.starts_with("expect ") && !step.text.starts_with("not "))
            steps.push_back(step.text);
    return steps;
}

std::vector<Route> findRoutes()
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
            !script.empty() && !script.starts_with("#! gallery") && script.find("monkey ") == script.npos)
            routes.push_back({ entry.path().stem(), stepsOf(script) });
    std::ranges::stable_sort(routes, {}, [](auto& route) { return route.steps.size(); });
    return routes;
}

unsigned millisecondsSince(std::clock_t start) // in processor time
{
    return unsigned((std::clock() - start) / (CLOCKS_PER_SEC / 1000));
}

class Trial {
public:
    Trial(int processes, const std::string& notes)
        : m_routes(findRoutes())
        , m_notes(notes)
        , m_common(
              *new (mmap(nullptr, sizeof(Common), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Common {})
        , m_workers(size_t(processes))
    {
        // A killed process leaves its temporary files behind. They are deleted with this folder.
        setenv("TMPDIR", m_folder.path().c_str(), 1);
        const fs::path bundle = bundlePath();
        for (auto& entry : fs::recursive_directory_iterator(bundle))
            if (entry.path().extension() == ".ccbi")
                m_files.push_back(fs::relative(entry.path(), bundle));
        std::ranges::sort(m_files);
        for (size_t file = 0; file < m_files.size(); ++file) {
            replace(m_files[file], "");
            for (auto& member : membersOf(bundle / m_files[file]))
                m_attempts.push_back({ file, member });
        }
        readNotes();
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
            std::vector<size_t> taken;
            for (size_t i = 0; i < m_attempts.size(); ++i)
                if (m_common.attempts[i] == kTaken + self)
                    taken.push_back(i);
            for (size_t i : taken)
                finish(i, taken.size() == 1, "death");
            start(self);
        }
        for (size_t file = 0; file < m_files.size(); ++file)
            if (!isRead(file))
                std::cout << "never read: " << m_files[file] << '\n';
        std::cout << std::ranges::count_if(m_attempts, [&](auto& it) { return isRead(it.file); }) << " members of "
                  << m_attempts.size() << " tried, " << deaths << " deaths" << std::endl;
        return deaths == 0;
    }

private:
    bool isRead(size_t file) const { return m_common.ways[file].load().milliseconds < ~0u; }

    void note(const std::string& line) const { std::ofstream(m_notes, std::ios::app) << line + '\n' << std::flush; }

    // Reads the progress of earlier runs. Each line begins with the name of a route or an attempt. A route's name is
    // followed by the files that the game reads on this route, and by the milliseconds until it reads each file.
    void readNotes()
    {
        std::map<std::string, std::string> notes;
        std::ifstream file(m_notes);
        for (std::string line; std::getline(file, line);) {
            const auto end = std::min(line.find('\t'), line.size());
            notes[line.substr(0, end)] = line.substr(end);
        }
        for (size_t i = 0; i < m_attempts.size(); ++i)
            m_common.attempts[i] = notes.contains(nameOf(m_attempts[i])) ? kDone : kOpen;
        for (size_t i = 0; i < m_routes.size(); ++i)
            if (auto found = notes.find(m_routes[i].name); found != notes.end()) {
                m_common.isScouted[i] = true;
                std::istringstream words(found->second);
                words.ignore();
                for (std::string name, time; std::getline(words, name, '\t') && std::getline(words, time, '\t');)
                    learn(name, { unsigned(std::stoul(time)), unsigned(i) });
            }
    }

    void learn(const std::string& name, Way way)
    {
        auto file = std::ranges::lower_bound(m_files, name);
        if (file == m_files.end() || *file != name)
            return;
        auto& shortest = m_common.ways[file - m_files.begin()];
        for (auto old = shortest.load(); way.milliseconds < old.milliseconds;)
            if (shortest.compare_exchange_weak(old, way))
                break;
    }

    std::string nameOf(const Attempt& attempt) const { return m_files[attempt.file] + " without " + attempt.member; }

    void start(size_t self)
    {
        if ((m_workers[self] = fork()) == 0)
            work(self);
    }

    // Prints what the process was doing, and the part of the call stack that is in our own code.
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

    // The work of one process. First plays routes with complete files, to learn which files the game reads there. Then
    // plays them with files that lack members.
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
            if (const size_t next = m_common.nextRoute++; next < m_routes.size()) {
                if (m_common.isScouted[next])
                    continue;
                begin(m_routes[next].name + " with all that there is", kLongestWay);
                m_common.isScouting[self] = true;
                scout(next);
                m_common.isScouting[self] = false;
            } else if (const auto attempts = takeAttempts(self); !attempts.empty()) {
                auto& route = routeTo(attempts.front());
                std::string names = route.name;
                for (size_t attempt : attempts)
                    names += ", " + nameOf(m_attempts[attempt]);
                begin(names, kLongestTry);
                tryOut(attempts, route);
            } else if (std::ranges::none_of(m_common.isScouting, [](auto& busy) { return busy.load(); })) {
                _exit(0);
            } else {
                usleep(100000);
            }
        }
    }

    const Route& routeTo(size_t attempt) const
    {
        return m_routes[m_common.ways[m_attempts[attempt].file].load().route];
    }

    // Reserves attempts for this process, and returns their indexes. All of them are on the same route, and each one
    // removes a member from a different file.
    std::vector<size_t> takeAttempts(size_t self)
    {
        std::vector<size_t> taken;
        std::set<size_t> files;
        for (size_t i = 0; i < m_attempts.size(); ++i) {
            auto& [file, member] = m_attempts[i];
            if (m_common.attempts[i] != kOpen || !isRead(file) || files.contains(file))
                continue;
            auto& route = routeTo(i);
            const bool isAlone = m_common.isAlone[i]
                || std::ranges::any_of(route.steps, [&](auto& step) { return step.find(member) != step.npos; });
            if (!taken.empty() && (isAlone || &route != &routeTo(taken.front())))
                continue;
            if (size_t open = kOpen; !m_common.attempts[i].compare_exchange_strong(open, kTaken + self))
                continue;
            taken.push_back(i);
            files.insert(file);
            if (isAlone)
                break;
        }
        return taken;
    }

    void finish(size_t attempt, bool isTried, const std::string& how)
    {
        m_common.isAlone[attempt] = true;
        m_common.attempts[attempt] = isTried ? kDone : kOpen;
        if (isTried)
            note(nameOf(m_attempts[attempt]) + '\t' + how);
    }

    // Returns the files that the game has read since the last call.
    static std::set<std::string> takeRead()
    {
        std::set<std::string> files;
        for (auto& line : engine::recentLog())
            if (auto end = line.find(kMark); end != line.npos)
                files.insert(line.substr(strlen("Flaw: "), end - strlen("Flaw: ")));
        engine::clearRecentLog();
        return files;
    }

    void scout(size_t route)
    {
        std::map<std::string, unsigned> found;
        const auto start = std::clock();
        Play game;
        for (auto& step : m_routes[route].steps) {
            (void)game.play("within 20 " + step);
            for (auto& file : takeRead())
                found.emplace(file, millisecondsSince(start));
        }
        std::string all;
        for (auto& [file, milliseconds] : found) {
            learn(file, { milliseconds, unsigned(route) });
            all += engine::format("\t%s\t%d", file, milliseconds);
        }
        note(m_routes[route].name + all);
    }

    // Plays a route while one member is missing from each of the attempts' files. Steps that have become impossible are
    // skipped. The route ends early, a few steps after the game has read all of these files.
    void tryOut(const std::vector<size_t>& attempts, const Route& route)
    {
        const auto start = std::clock();
        std::set<std::string> unread;
        for (size_t i : attempts) {
            replace(m_files[m_attempts[i].file], m_attempts[i].member);
            unread.insert(m_files[m_attempts[i].file]);
        }
        const auto files = unread;
        std::string undone;
        {
            Play game;
            for (size_t step = 0, last = route.steps.size(); step < last; ++step) {
                const auto& text = route.steps[step];
                if (!game.play("within 10 " + text)) // 10 seconds, because the results of a battle take a while
                    undone += "; " + text;
                for (auto& file : takeRead())
                    if (unread.erase(file) && unread.empty())
                        last = std::min(last, step + 1 + kStepsAfter);
            }
            if (!game.play("wait 0.5; within 10 repeat back until view Home"))
                undone += "; back";
            (void)game.play("goto Home; wait 0.3");
        }
        for (auto& file : files)
            replace(file, "");
        for (size_t i : attempts)
            finish(i, attempts.size() == 1 || !unread.contains(m_files[m_attempts[i].file]),
                engine::format("%d ms, %s%s", millisecondsSince(start), route.name, undone));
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
    std::string m_notes;
    std::vector<std::string> m_files;
    std::vector<Attempt> m_attempts;
    Common& m_common;
    std::vector<pid_t> m_workers;
};

}

int main(int count, char** arguments)
{
    testing::InitGoogleTest(&count, arguments);
    if (count != 3) {
        std::cerr << "missing_members PROCESSES NOTES\n";
        return 1;
    }
    engine::setLogQuiet(true);
    overlookFlaws();
    return Trial(std::stoi(arguments[1]), arguments[2]).run() ? 0 : 1;
}
