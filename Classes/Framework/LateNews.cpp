#include "Framework/LateNews.h"

#include "engine/base/clock.h"
#include "Framework/ComingBack.h"

#include <map>
#include <set>
#include <utility>

static constexpr double kLongestSilence = 10; // seconds
static std::set<unsigned> heardSince; // the last request
static std::map<unsigned, double> awaited; // since when

void awaitNews(ServerCommand news)
{
    if (!heardSince.contains(news))
        awaited[news] = engine::Clock::seconds();
}

bool areNewsAwaited(ServerCommand news)
{
    return awaited.contains(news);
}

void expectNothingYet()
{
    heardSince.clear();
}

void newsCame(unsigned command)
{
    heardSince.insert(command);
    awaited.erase(command);
}

void showLateNews()
{
    static std::map<unsigned, double> shown;
    const double now = engine::Clock::seconds();
    std::erase_if(awaited, [now](auto& news) { return now < news.second || now - news.second > kLongestSilence; });
    if (std::exchange(shown, awaited) != awaited)
        refreshScreens();
}
