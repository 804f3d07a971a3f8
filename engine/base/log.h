#pragma once

#include "engine/base/format.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Writes one line to the platform's log, exactly as given and of any length. Any thread.
void logText(std::string_view line, bool error = false);

void logTextOnce(std::string_view line);
void setLogQuiet(bool quiet); // only errors are written out; `recentLog` still has all lines

template <class... Args>
void log(const char* text, const Args&... args)
{
    logText(format(text, args...));
}
template <class... Args>
void logError(const char* text, const Args&... args)
{
    logText(format(text, args...), true);
}
// For what may happen every frame (a refused name, a list that reloads itself): each line is logged only once.
template <class... Args>
void logOnce(const char* text, const Args&... args)
{
    logTextOnce(format(text, args...));
}

// Reports a flaw: something that the game expects is missing or of the wrong kind. The game goes on, but a test or a
// walk fails.
void flawText(std::string_view line);
template <class... Args>
void flaw(const char* text, const Args&... args)
{
    flawText(format(text, args...));
}
std::vector<std::string> takeFlaws(); // those since the last call, without duplicates

// While this exists, its thread's flaws are reported with its file and member: "pet.ccbi, icon: Picture fox.png is
// missing". The innermost scope counts. The texts must outlive it.
class FlawScope {
public:
    explicit FlawScope(std::string_view file, std::string_view member = {});
    ~FlawScope();
    FlawScope(const FlawScope&) = delete;
    FlawScope& operator=(const FlawScope&) = delete;

private:
    friend void flawText(std::string_view line);

    std::string_view m_file, m_member;
    const FlawScope* m_outer;
};

// The last lines, newest last, for tests and the gallery.
std::vector<std::string> recentLog();
void clearRecentLog();

// Logs what went wrong and goes on.
void assertFailed(std::string_view text, const char* file, const char* function, int line);

#define ENGINE_ASSERT(condition, text)                                                                                 \
    ((condition) ? void() : ::engine::assertFailed(text, __FILE__, __func__, __LINE__))

}
