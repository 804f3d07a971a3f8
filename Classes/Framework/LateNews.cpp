#include "Framework/LateNews.h"

#include "engine/base/clock.h"
#include "Framework/ComingBack.h"

#include <limits>
#include <map>
#include <set>
#include <utility>

namespace {

struct AwaitedNews {
    double since = 0;
    bool mayBeRefused = false;
    bool operator==(const AwaitedNews&) const = default;
};

constexpr double kLongestSilence = 10; // seconds
constexpr double kNotYet = std::numeric_limits<double>::infinity();

}

static std::set<unsigned> heardSince; // the last request
static double answeredAt = 0; // the same
static std::map<unsigned, AwaitedNews> awaited;

void awaitNews(ServerCommand news)
{
    if (!heardSince.contains(news))
        awaited[news] = { engine::Clock::steady(), answeredAt == kNotYet };
}

bool areNewsAwaited(ServerCommand news)
{
    return awaited.contains(news);
}

void expectNothingYet()
{
    heardSince.clear();
    answeredAt = kNotYet;
}

void newsCame(unsigned command, bool isAnswer)
{
    constexpr double kLatestReason = 1; // seconds after the answer
    heardSince.insert(command);
    awaited.erase(command);
    if (isAnswer)
        answeredAt = engine::Clock::steady();
    const bool isReason = command == ZQCMD_SC_SYSTEM_TIP || command == ZQCMD_SC_SYSTEM_DIALOG
        || command == ZQCMD_SC_SYSTEM_SPECIAL_DIALOG;
    if (isReason && engine::Clock::steady() - answeredAt < kLatestReason)
        std::erase_if(awaited, [](auto& news) { return news.second.mayBeRefused; });
}

void showLateNews()
{
    static std::map<unsigned, AwaitedNews> shown;
    std::erase_if(awaited, [now = engine::Clock::steady()](auto& news) {
        return now < news.second.since || now - news.second.since > kLongestSilence;
    });
    if (std::exchange(shown, awaited) != awaited)
        refreshScreens();
}
