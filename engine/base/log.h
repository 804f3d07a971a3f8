#pragma once

#include "engine/base/format.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Writes one line to the platform's log, exactly as given and of any length. Thread-safe.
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
// Logs each line only once. For messages that could otherwise repeat every frame.
template <class... Args>
void logOnce(const char* text, const Args&... args)
{
    logTextOnce(format(text, args...));
}

// Reports a flaw: something that the game expects is missing or of the wrong kind. The game goes on, but tests and
// scripted play-throughs fail.
void flawText(std::string_view line);
template <class... Args>
void flaw(const char* text, const Args&... args)
{
    flawText(format(text, args...));
}
std::vector<std::string> takeFlaws(); // all flaws since the last call, without duplicates

// While this object exists, flaws reported on its thread name the file and the member concerned: "pet.ccbi, icon:
// Picture fox.png is missing". If scopes are nested, the innermost one counts. The texts must outlive the scope.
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

// The latest log lines, newest last. For tests and the gallery.
std::vector<std::string> recentLog();
void clearRecentLog();

// Logs a failed ENGINE_ASSERT. The program continues.
void assertFailed(std::string_view text, const char* file, const char* function, int line);

#define ENGINE_ASSERT(condition, text)                                                                                 \
    ((condition) ? void() : ::engine::assertFailed(text, __FILE__, __func__, __LINE__))

}
