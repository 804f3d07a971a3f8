#include "Base/FailedStarts.h"

#include "Base/InstalledResources.h"
#include "engine/base/log.h"
#include "engine/file/files.h"

#include <utility>

using namespace engine;

namespace {

// After this many failed starts in a row, all downloads are deleted. One or two may only mean that the battery was
// empty.
constexpr int kMostFailures = 3;

// The number of this start, counted from 1 after each successful start. Becomes 0 when this start succeeds.
int thisStart = 0;

// Each failed start is marked by an empty file. Such a file can't be damaged, and even a full disk has room for it.
std::string mark(int start)
{
    return Files::getWritablePath() + format("start%d.failed", start);
}

}

void FailedStarts::begin()
{
    thisStart = 1;
    while (thisStart <= kMostFailures && Files::exists(mark(thisStart)))
        ++thisStart;
    if (thisStart > kMostFailures) {
        logError(
            "%d starts in a row have failed: deleting all downloads, in case one of them is the cause", kMostFailures);
        InstalledResources::DeleteAll();
        forget(); // last: if the deletion is interrupted, the next start repeats it
        thisStart = 1;
    }
    resume();
}

void FailedStarts::pause()
{
    if (thisStart > 0)
        Files::remove(mark(thisStart));
}

void FailedStarts::resume()
{
    if (thisStart > 0)
        Files::writeFile(mark(thisStart), "");
}

void FailedStarts::forget()
{
    if (std::exchange(thisStart, 0) == 0)
        return;
    for (int start = kMostFailures; start > 0; --start)
        Files::remove(mark(start));
}
