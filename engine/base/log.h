#pragma once

#include "engine/base/format.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// One line to the platform's log, exactly as given, any length. Any thread.
void logText(std::string_view line, bool error = false);

void logTextOnce(std::string_view line);
void setLogQuiet(bool quiet); // only errors are written out; `recentLog` has all lines still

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
// For what may happen each frame (a refused name, a list that reloads itself): the same line is logged once.
template <class... Args>
void logOnce(const char* text, const Args&... args)
{
    logTextOnce(format(text, args...));
}

// Something that the game expects isn't there, or is of the wrong kind. The player plays on; a test or a walk fails.
void flawText(std::string_view line);
template <class... Args>
void flaw(const char* text, const Args&... args)
{
    flawText(format(text, args...));
}
std::vector<std::string> takeFlaws(); // the different ones since the last call

// Says where the flaws of this thread are for as long as it lives: "pet.ccbi, icon: Picture fox.png is missing". The
// innermost one counts. The texts must outlive it.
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
