/*
 * Keeps the latest log lines and the collected flaws in memory, and writes lines to the system's
 * log or the standard streams. A flaw gets the innermost scope of its thread as a prefix, is
 * collected, and then passes through `logTextOnce` to `logText`. One mutex guards the shared
 * state, and it's released before anything is written out.
 */
#include "engine/base/log.h"

#include <algorithm>
#include <cstdio>
#include <deque>
#include <mutex>
#include <unordered_set>
#include <utility>

#ifdef __ANDROID__
#include <android/log.h>
#endif

namespace engine {

namespace {
constexpr size_t kKeptLines = 1000;

struct Lines {
    std::mutex mutex;
    std::deque<std::string> recent;
    std::unordered_set<std::string> once;
    std::vector<std::string> flaws;
    bool quiet = false;
};
Lines& lines()
{
    static auto* all = new Lines; // never destroyed: the process logs until it ends
    return *all;
}

thread_local const FlawScope* innermostScope = nullptr;

void writeOut(const std::string& line, bool error)
{
#ifdef __ANDROID__
    constexpr size_t kLongest = 4000; // bytes; the system cuts off the rest
    // The test for 0 makes an empty line go out too. A line of 9000 bytes is split into pieces of
    // 4000, 4000 and 1000.
    for (size_t at = 0; at == 0 || at < line.size(); at += kLongest)
        __android_log_write(error ? ANDROID_LOG_ERROR : ANDROID_LOG_INFO, "zqcard", line.substr(at, kLongest).c_str());
#else
    auto* out = error ? stderr : stdout;
    fwrite((line + '\n').data(), 1, line.size() + 1, out);
    fflush(out);
#endif
}
}

void logText(std::string_view line, bool error)
{
    const std::string text(line);
    {
        std::lock_guard lock(lines().mutex);
        auto& recent = lines().recent;
        recent.push_back(text);
        if (recent.size() > kKeptLines)
            recent.pop_front();
        // Even in quiet mode, the line has already been kept for `recentLog`.
        if (lines().quiet && !error)
            return;
    }
    writeOut(text, error);
}

void logTextOnce(std::string_view line)
{
    {
        // This lock must end before `logText` is called, which locks the same mutex and would
        // otherwise deadlock.
        std::lock_guard lock(lines().mutex);
        auto& once = lines().once;
        if (once.size() > 10 * kKeptLines) // texts from the server could make this set grow without limit
            once.clear();
        if (!once.emplace(line).second)
            return;
    }
    logText(line);
}

void setLogQuiet(bool quiet)
{
    std::lock_guard lock(lines().mutex);
    lines().quiet = quiet;
}

// Scopes form a chain through `m_outer`, so they must end in reverse order, on the thread that
// began them.
FlawScope::FlawScope(std::string_view file, std::string_view member)
    : m_file(file)
    , m_member(member)
    , m_outer(std::exchange(innermostScope, this))
{
}

FlawScope::~FlawScope()
{
    innermostScope = m_outer;
}

void flawText(std::string_view what)
{
    std::string line(what);
    if (auto* scope = innermostScope; scope && !what.starts_with(scope->m_file))
        line = format("%s%s%s: %s", scope->m_file, scope->m_member.empty() ? "" : ", ", scope->m_member, what);
    {
        std::lock_guard lock(lines().mutex);
        auto& flaws = lines().flaws;
        if (flaws.size() < kKeptLines && std::ranges::find(flaws, line) == flaws.end())
            flaws.emplace_back(line);
    }
    logTextOnce("Flaw: " + line);
}

std::vector<std::string> takeFlaws()
{
    std::lock_guard lock(lines().mutex);
    // A flaw that occurs again later is collected again, but `logTextOnce` doesn't log it while it
    // remembers the line.
    return std::exchange(lines().flaws, {});
}

std::vector<std::string> recentLog()
{
    std::lock_guard lock(lines().mutex);
    return { lines().recent.begin(), lines().recent.end() };
}

void clearRecentLog()
{
    std::lock_guard lock(lines().mutex);
    lines().recent.clear();
    // Without this, lines that were logged once before would stay missing from the emptied log.
    lines().once.clear();
}

void assertFailed(std::string_view text, const char* file, const char* function, int line)
{
    log("Assert failed: %s", text);
    logError("%s function:%s line:%d", file, function, line);
}

}
